#pragma once

struct SkillPosTypeData;

// Opens the panel where the player trains an immortal art (xianfa), a kind of skill.
void ShowTraining(int skillPosTypeId);

// The player sets how much immortal essence a skill uses. Returns this as a share of the most that
// the skill can use, from 0 to 1.
float EssenceShare(const SkillPosTypeData* learned);
