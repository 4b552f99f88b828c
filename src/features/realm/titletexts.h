#pragma once

#include <string>

struct ChenghaoData;

// Returns what a title gives the player, even while he doesn't wear it.
std::string TitleEffect(const ChenghaoData& title);
// Returns what a title gives the player only while he wears it. If it gives nothing, the result is
// `none`, or `zero` if the title's list of skills contains only the id 0.
std::string TitleSkills(const ChenghaoData& title, const std::string& zero,
                        const std::string& none);
