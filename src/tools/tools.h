#pragma once

// Registers the tools of game masters and developers.
void RegisterTools();

void RegisterGameMaster();
void RegisterErrorBox();
void RegisterTestScene();
