#pragma once

// Tasks, stories and help.
void RegisterQuests();

void RegisterTasks();
void RegisterStories();
void RegisterReading();

void HideTasks();  // the page with all of them
