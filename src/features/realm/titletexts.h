#pragma once

#include <string>

struct ChenghaoData;

// Returns what a title gives the player, even while he doesn't wear it.
std::string TitleEffect(const ChenghaoData& title);
// Returns a title's effect while the player wears it. Without an effect, returns `none` or `zero`.
std::string TitleSkills(const ChenghaoData& title, const std::string& zero,
                        const std::string& none);
