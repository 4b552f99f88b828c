#pragma once

namespace GameServerMessage {
struct TocUpdateShiTuInfo;
}

// Returns the player's master and pupils, or nullptr until the server has sent them.
const GameServerMessage::TocUpdateShiTuInfo* SchoolOfPlayer();
bool HasMaster();
int MasterID();  // 0 if the player has no master

// Summons a boss for a pupil. With isGraduation, it is the one that he must defeat to graduate.
void RaiseShiTuBoss(bool isGraduation);
void ShowBossesOfPupils();
