#pragma once

#include <string>

struct ChenghaoData;

// Returns what a title gives the player, even while he doesn't wear it.
std::string TitleEffect(const ChenghaoData& title);
// Returns a worn title's effect, `none` without an effect, or `zero` for an unknown skill.
std::string TitleSkills(const ChenghaoData& title, const std::string& zero,
                        const std::string& none);
