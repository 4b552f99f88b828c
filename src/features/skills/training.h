#pragma once

struct SkillPosTypeData;

// Opens the panel where the player trains an immortal art (xianfa), a kind of skill.
void ShowTraining(int skillPosTypeId);

// Returns how much immortal essence the skill uses, as a share from 0 to 1.
float EssenceShare(const SkillPosTypeData* learned);
