#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/Geometry.h"

// What the device offers besides the screen.
namespace Device {

void CopyText(const std::string& text);
std::string CopiedText();

// In the system's browser; only web addresses.
bool OpenBrowser(const std::string& address);

// The sizes that the screen can take, in pixels, the smallest first. There may be none.
std::vector<Vec2> Resolutions();

// Milliseconds since some time in the past. They begin anew after 49 days.
uint32_t Ticks();

}  // namespace Device
