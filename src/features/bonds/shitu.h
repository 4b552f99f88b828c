#pragma once

namespace GameServerMessage {
struct TocUpdateShiTuInfo;
}

// Returns the player's master and pupils, or nullptr until the server has sent them.
const GameServerMessage::TocUpdateShiTuInfo* SchoolOfPlayer();
bool HasMaster();
int MasterID();  // 0 if the player has no master

void RaiseNextBoss();        // summons the next boss that the pupil fights
void RaiseGraduationBoss();  // summons the one that he must defeat to graduate
void ShowBossesOfPupils();
