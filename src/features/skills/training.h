#pragma once

struct SkillPosTypeData;

// Opens the panel where the player trains an immortal art, a skill that levels up with experience.
void ShowTraining(int skillPosTypeId);

// Returns which part of its immortal essence a skill uses when it is cast, from 0 to 1. The player
// can set this. In the server's data it is a number from 1, which means no essence, to
// lastEssenceRate.
float EssenceShare(const SkillPosTypeData* learned);
