#pragma once

// Registers the panels for tasks, stories and books.
void RegisterQuests();

void RegisterTasks();
void RegisterStories();
void RegisterReading();

void HideTasks();  // closes the page of all tasks
