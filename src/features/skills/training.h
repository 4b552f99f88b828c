#pragma once

struct SkillPosTypeData;

// Opens the panel where the player trains an immortal art (xianfa), a kind of skill.
void ShowTraining(int skillPosTypeId);

// Returns the share of the player's immortal essence that the skill uses, from 0 to 1.
float EssenceShare(const SkillPosTypeData* learned);
