#pragma once

#include <string>

struct ChenghaoData;

// Returns what a title gives the player, even while he doesn't wear it.
std::string TitleEffect(const ChenghaoData& title);
// Returns what a title gives the player only while he wears it. For a title without such effects it
// returns `none` if the row lists no skills, and `zero` if it lists the id 0.
std::string TitleSkills(const ChenghaoData& title, const std::string& zero,
                        const std::string& none);
