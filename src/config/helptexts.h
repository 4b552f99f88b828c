#pragma once

#include <string>

// Returns a text from the folder HelpText, or an empty one if the file is missing.
const std::string& GetHelpTextExist(const std::string& key);
