#pragma once

// Registers the panels and scenes in this folder, which are for game masters and developers.
void RegisterTools();

void RegisterGameMaster();
void RegisterErrorBox();
void RegisterTestScene();
