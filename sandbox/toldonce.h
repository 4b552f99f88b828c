#pragma once

#include <cstdint>
#include <optional>
#include <string>

// Returns what the server sends again if the connection breaks before this message arrives: all of
// it, only the result of a fight, or nothing.
std::optional<std::string> RepetitionOf(uint16_t sub, const std::string& body);
