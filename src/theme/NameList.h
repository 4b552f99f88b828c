#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

// Words at the end of names, and what a list says of such names: which drawing shows them, for
// example.
using NameList = std::map<std::string, std::vector<std::string>, std::less<>>;

// Reads lines like "剑 jian jian-broad", the first of which is the word. "#" begins a comment.
NameList ReadNameList(const std::string& text);

// Returns the list in assets/drawings/NAME.txt, such as "foes". Each is read when it is first
// needed.
const NameList& ListNamed(std::string_view name);

// Returns what the list says of a name, or nullptr. The longest word at the end of the name
// decides: 黑风狼王 gets what is said of 狼王, not of 王.
const std::vector<std::string>* FindName(const NameList& list, std::string_view name);

// Returns a hash of a name, which is always the same. So chance gives each name its own look.
unsigned HashOf(std::string_view name);
