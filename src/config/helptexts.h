#pragma once

#include <string>

// Returns a text from the folder HelpText, which ships with the client. Each file is only read
// once. If there is no such file, the text is empty and the log says so.
const std::string& GetHelpTextExist(const std::string& key);
