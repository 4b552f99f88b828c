#pragma once

#include <string>

struct ChenghaoData;

// Returns what a title gives the player, even while he doesn't wear it.
std::string TitleEffect(const ChenghaoData& title);
// Returns what a worn title does. A title without skills gives `none`, an unknown skill `zero`.
std::string TitleSkills(const ChenghaoData& title, const std::string& zero,
                        const std::string& none);
