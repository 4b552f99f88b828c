#pragma once

namespace GameServerMessage {
struct TocUpdateShiTuInfo;
}

// Returns the player's master and pupils, or nullptr until the server has sent them.
const GameServerMessage::TocUpdateShiTuInfo* SchoolOfPlayer();
bool HasMaster();
int MasterID();  // 0 if the player has no master

// Summons a boss for the player, who is a pupil, and shows its panel. It is his next boss or, with
// isGraduation, the one that he has to defeat to graduate.
void RaiseShiTuBoss(bool isGraduation);
void ShowBossesOfPupils();
