#pragma once

#include <cstdint>
#include <string>

// What the device offers besides the screen.
namespace Device {

void CopyText(const std::string& text);
std::string CopiedText();

// In the system's browser; only web addresses.
bool OpenBrowser(const std::string& address);

// Milliseconds since some time in the past. They begin anew after 49 days.
uint32_t Ticks();

}  // namespace Device
