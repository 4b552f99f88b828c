#pragma once

#include <cstdint>
#include <optional>
#include <string>

// Returns what to send again if this message was lost with the connection, or nothing.
std::optional<std::string> ToldAgain(uint16_t sub, const std::string& body);
