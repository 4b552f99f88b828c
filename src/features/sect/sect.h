#pragma once

void RegisterSect();       // calls the functions below
void RegisterSectList();   // the sects that the player can join
void RegisterSectScene();  // the sect's scene with its buildings, and the menu
void RegisterSectGate();   // the gate, the notice and the chronicle
void RegisterSectHall();   // the sect's development and its members
void RegisterSectPosts();
void RegisterSectRewards();  // the salary and the treasury
void RegisterSectTasks();
void RegisterSectPavilion();
void RegisterSectForge();
void RegisterSectAffairs();
void RegisterForbiddenGround();
void RegisterOlderSectHub();

void JoinSect(int id, bool isShowDialogue);
std::string WhyNotJoin(int id);  // returns an empty text if he can
// Opens the scene of the player's sect, or a list of sects if he has none.
void OpenSect();
void LeaveSect();  // first asks the player four times whether he is sure
void ShowSectHelp();
