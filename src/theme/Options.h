#pragma once

#include <map>
#include <string>
#include <string_view>

#include "engine/Color.h"

// What whoever uses a drawing can choose: colours (robe=red), parts (cut=loose), how the figure
// bends (bend=-12), and whether something is shown (won=yes).
using Options = std::map<std::string, std::string, std::less<>>;
// The value of an option that only shows a part of the drawing, such as the light of "won".
inline constexpr const char* switchedOn = "yes";

// Returns the value of an option, or nullptr if it isn't set.
const std::string* ValueOf(const Options& options, std::string_view name);
std::string HexOf(Color color);  // as drawings write it
// Reads options such as "robe=#7a3b38 belt=cloth". A value can be the name of one that is `known`.
Options ReadOptions(std::string_view text, const Options& known = {});
// Puts options into the name of a drawing: people/hair/{cut} becomes people/hair/loose.
std::string Filled(std::string name, const Options& options);
