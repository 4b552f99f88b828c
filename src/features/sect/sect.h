#pragma once

// The sects that find the player, and life in his own.
void RegisterSect();

// Its parts.
void RegisterSectList();   // those that would take him
void RegisterSectScene();  // the mountain with its buildings, and the menu that leaves it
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

// Whether a sect will have him, step by step; asks before he joins unless it is sure.
void JoinSect(int id, bool isShowDialogue);
std::string WhyNotJoin(int id);  // empty for whoever may
// The scene of his sect or, without one, the list.
void OpenSect();
// Asks four times, then leaves.
void LeaveSect();
void ShowSectHelp();
