#pragma once

struct SkillPosTypeData;

// Opens the panel where the player trains an immortal art (xianfa), a kind of skill.
void ShowTraining(int skillPosTypeId);

// Returns how much immortal essence the player lets a skill use, from 0 (none) to 1 (the most).
float EssenceShare(const SkillPosTypeData* learned);
