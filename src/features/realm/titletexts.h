#pragma once

#include <string>

struct ChenghaoData;

// What a title is good for, whether it is worn or not.
std::string TitleEffect(const ChenghaoData& title);
// What it does for its wearer. The words for nothing differ from place to place.
std::string TitleSkills(const ChenghaoData& title, const std::string& zero,
                        const std::string& none);
