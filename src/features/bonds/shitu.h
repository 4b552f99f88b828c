#pragma once

namespace GameServerMessage {
struct TocUpdateShiTuInfo;
}

// Returns the player's master and pupils, or nullptr until the server has sent them.
const GameServerMessage::TocUpdateShiTuInfo* SchoolOfPlayer();
bool HasMaster();
int MasterID();  // 0 if the player has no master

// Summons the next boss for a pupil, or with isGraduation the last one before he graduates.
void RaiseShiTuBoss(bool isGraduation);
void ShowBossesOfPupils();
