#pragma once

#include <cstdint>
#include <string>

#include "rules/partneraptitudes.h"
#include "ui/Ladder.h"

class CharacterData;
struct PassiveSkillData;

// The sum of a partner's bonuses decides his quality. The first table has the long names of the
// qualities, and the second table has the short names.
inline constexpr Rung daoxinNames[] = {
    {0, "凝气聚灵初元境", ColorMySelf::Dark},       {3000, "筑基培元虚实境", ColorMySelf::White},
    {10000, "炼罡化神金丹境", ColorMySelf::Blue},   {27000, "三花聚顶生死境", ColorMySelf::Green},
    {40000, "五气朝元造化境", ColorMySelf::Violet}, {56000, "洞冥归墟神通境", ColorMySelf::Orange},
    {74000, "无上真武至尊境", ColorMySelf::Red}};
inline constexpr Rung daoxinQualities[] = {
    {0, "初元", ColorMySelf::Dark},       {3000, "培元", ColorMySelf::White},
    {10000, "化神", ColorMySelf::Blue},   {27000, "聚顶", ColorMySelf::Green},
    {40000, "朝元", ColorMySelf::Violet}, {56000, "神通", ColorMySelf::Orange},
    {74000, "真武", ColorMySelf::Red}};

// The player can draw new random bonuses (aptitudes) for a partner. The more often he has done so,
// the higher is their grade. These are the names of the grades.
inline constexpr Rung guijieNames[] = {
    {1, "一寸丹心", ColorMySelf::Dark},   {2, "二气元灵", ColorMySelf::White},
    {3, "三才命魄", ColorMySelf::Blue},   {4, "四象宝光", ColorMySelf::Green},
    {5, "五行精魄", ColorMySelf::Violet}, {6, "六道法圣", ColorMySelf::Orange},
    {7, "霜岚问月", ColorMySelf::Red},    {8, "八极游龙", ColorMySelf::Red}};

// Returns after how many more draws the partner's bonuses get a higher grade, or 0 if never.
int GuijieLeft(const CharacterData& partner);
std::string GuijieProgress(const CharacterData& partner, int topGrade = Aptitudes::topGrade);

// Returns the value of an aptitude as text, such as 120, 0.450 or 3.000%.
std::string AptitudeText(const PassiveSkillData& kind, int64_t value);
// Returns the number by which AptitudeText divides a value, such as 1000 if it shows 450 as 0.450.
double AptitudeUnit(const PassiveSkillData& kind);
