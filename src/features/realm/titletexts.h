#pragma once

#include <string>

struct ChenghaoData;

std::string TitleEffect(const ChenghaoData& title);
// Describes the skills that a player gets while he wears the title. If the title's list of skills
// is empty, returns the text `none`. If the list only contains a 0, returns the text `zero`.
std::string TitleSkills(const ChenghaoData& title, const std::string& zero,
                        const std::string& none);
