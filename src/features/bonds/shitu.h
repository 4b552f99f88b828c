#pragma once

namespace GameServerMessage {
struct TocUpdateShiTuInfo;
}

// The player's master and pupils. None until the server has told of them.
const GameServerMessage::TocUpdateShiTuInfo* SchoolOfPlayer();
bool HasMaster();
int MasterID();  // 0 without one

// Raises the boss that a pupil meets next, or the last one before he graduates, and shows it.
void RaiseShiTuBoss(bool isGraduation);
void ShowBossesOfPupils();
