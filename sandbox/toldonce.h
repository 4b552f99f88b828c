#pragma once

#include <cstdint>
#include <string>

// Whether a message tells what nothing else shows. It comes again after the player's next login
// when it may have been lost with the connection.
bool IsToldOnce(uint16_t sub, const std::string& body);
