#pragma once

#include <cstdint>
#include <optional>
#include <string>

// Some messages report what no page shows later, such as the contents of a chest. If such a message
// is lost with the connection, the player gets it again after his next login. Returns what is sent
// then, or nothing for all other messages.
std::optional<std::string> ToldAgain(uint16_t sub, const std::string& body);
