#pragma once

// Registers the panels and scenes for game masters and developers.
void RegisterTools();

void RegisterGameMaster();
void RegisterErrorBox();
void RegisterTestScene();
