#pragma once

#include <string>

// Returns a text that ships with the client, from the folder HelpText. Each is read once. A missing
// one is empty and logged.
const std::string& GetHelpTextExist(const std::string& key);
