#pragma once

// What game masters and developers have beside the game.
void RegisterTools();

void RegisterGameMaster();
void RegisterErrorBox();
void RegisterTestScene();
