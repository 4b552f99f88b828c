#pragma once

#include <string>

struct ChenghaoData;

// What a title does for the player, whether he wears it or not.
std::string TitleEffect(const ChenghaoData& title);
// What a title does only while it is worn. The texts for nothing are different on each page.
std::string TitleSkills(const ChenghaoData& title, const std::string& zero,
                        const std::string& none);
