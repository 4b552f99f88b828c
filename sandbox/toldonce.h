#pragma once

#include <cstdint>
#include <optional>
#include <string>

// Some messages report what no page shows later, such as the contents of a chest. If such a message
// is lost with the connection, the player gets it again after his next login. Returns the body with
// which it is sent then, or nothing if it isn't sent again.
std::optional<std::string> ToldAgain(uint16_t sub, const std::string& body);
