#pragma once

void RegisterQuests();

void RegisterTasks();
void RegisterStories();
void RegisterReading();

void HideTasks();  // closes the page of all tasks
