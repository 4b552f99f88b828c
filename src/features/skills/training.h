#pragma once

struct SkillPosTypeData;

// Opens the training of an immortal art.
void ShowTraining(int skillPosTypeId);

// Returns how much of its immortal essence a cast releases, from 0 to 1. The server keeps it as a
// rate from 1, which releases nothing.
float EssenceShare(const SkillPosTypeData* learned);
