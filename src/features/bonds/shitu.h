#pragma once

namespace GameServerMessage {
struct TocUpdateShiTuInfo;
}

// Returns the player's master and pupils, or nullptr until the server has sent them.
const GameServerMessage::TocUpdateShiTuInfo* SchoolOfPlayer();
bool HasMaster();
int MasterID();  // 0 if the player has no master

// Summons a boss for a pupil to fight. isGraduation chooses the final one.
void RaiseShiTuBoss(bool isGraduation);
void ShowBossesOfPupils();
