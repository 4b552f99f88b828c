#pragma once

#include <cstdint>
#include <optional>
#include <string>

// Some messages tell what no page shows, and may be lost with the connection. Returns what the
// player is sent in place of this one after his next login, if it is such a message.
std::optional<std::string> ToldAgain(uint16_t sub, const std::string& body);
