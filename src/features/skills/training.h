#pragma once

struct SkillPosTypeData;

// Opens the panel where the player trains an immortal art (xianfa), a skill that levels up with
// training and not with skill points.
void ShowTraining(int skillPosTypeId);

// The player can set how much immortal essence a skill uses when it is cast. Returns this as a
// share of the maximum, from 0 to 1. The server sends it as a step from 1, for nothing, to
// lastEssenceRate, for everything.
float EssenceShare(const SkillPosTypeData* learned);
