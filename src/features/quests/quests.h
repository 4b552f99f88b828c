#pragma once

// Tasks, stories and help.
void RegisterQuests();

void RegisterTasks();
void RegisterStories();
void RegisterReading();

void HideTasks();  // closes the page of all tasks
