#pragma once

namespace GameServerMessage {
struct TocUpdateShiTuInfo;
}

// The player's master and pupils; nullptr until the server has told of them.
const GameServerMessage::TocUpdateShiTuInfo* SchoolOfPlayer();
bool HasMaster();
int MasterID();  // 0 without one

// Has the server create the next boss of the pupil, or the one that he must beat to graduate, and
// shows it.
void RaiseShiTuBoss(bool isGraduation);
void ShowBossesOfPupils();
