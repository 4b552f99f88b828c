#pragma once

#include <cstdint>
#include <optional>
#include <string>

// If the connection breaks before a message arrives, the server may have to send it again later.
// Returns what it then sends: the whole message or, after a fight, only the result. Returns nothing
// if the message needn't be sent again.
std::optional<std::string> RepetitionOf(uint16_t sub, const std::string& body);
