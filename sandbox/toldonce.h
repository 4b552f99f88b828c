#pragma once

#include <cstdint>
#include <optional>
#include <string>

// A message that tells what nothing else shows comes again after the player's next login when it
// may have been lost with the connection. This is what he hears then.
std::optional<std::string> ToldAgain(uint16_t sub, const std::string& body);
