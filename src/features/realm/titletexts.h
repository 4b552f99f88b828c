#pragma once

#include <string>

struct ChenghaoData;

// Returns what a title gives the player, even while he doesn't wear it.
std::string TitleEffect(const ChenghaoData& title);
// Returns what a title gives the player only while he wears it. If there is nothing, the text is
// `none` for a title without a list of skills, and `zero` for a title whose list contains only the
// id 0.
std::string TitleSkills(const ChenghaoData& title, const std::string& zero,
                        const std::string& none);
