#pragma once

#include <string>

struct ChenghaoData;

// Returns what a title gives the player, even while he doesn't wear it.
std::string TitleEffect(const ChenghaoData& title);
// Returns the effect of wearing a title, or `none` if it has none. For an unknown skill, returns
// `zero`.
std::string TitleSkills(const ChenghaoData& title, const std::string& zero,
                        const std::string& none);
