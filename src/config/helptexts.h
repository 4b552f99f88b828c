#pragma once

#include <string>

// A shipped page of text from the folder HelpText, as it is written there. It is read once. Empty,
// with a line in the log, when there is none.
const std::string& GetHelpTextExist(const std::string& key);
