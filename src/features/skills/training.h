#pragma once

struct SkillPosTypeData;

// Opens the training of an immortal art.
void ShowTraining(int skillPosTypeId);

// How much of its immortal essence a cast releases, from 0 to 1. The rate that the server keeps
// counts from 1, which releases nothing.
float EssenceShare(const SkillPosTypeData* learned);
