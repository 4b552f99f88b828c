#pragma once

// The sects that would take the player, and life in his own.
void RegisterSect();

// RegisterSect calls these.
void RegisterSectList();   // the sects that would take the player
void RegisterSectScene();  // the mountain with its buildings, and the menu
void RegisterSectGate();   // notice and chronicle
void RegisterSectHall();   // development and members
void RegisterSectPosts();
void RegisterSectRewards();  // salary and treasury
void RegisterSectTasks();
void RegisterSectPavilion();
void RegisterSectForge();
void RegisterSectAffairs();
void RegisterForbiddenGround();
void RegisterOlderSectHub();

// Joins a sect, or says why that isn't possible. Asks first when isShowDialogue is set.
void JoinSect(int id, bool isShowDialogue);
std::string WhyNotJoin(int id);  // empty when the player can join
// Opens the scene of the player's sect or, when he has none, the list of sects.
void OpenSect();
// Leaves the sect after four questions.
void LeaveSect();
void ShowSectHelp();
