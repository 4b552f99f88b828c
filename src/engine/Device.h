#pragma once

#include <cstdint>
#include <string>

namespace Device {

void CopyText(const std::string& text);
std::string CopiedText();

bool OpenBrowser(const std::string& address);  // returns false if that fails

uint32_t Ticks();  // milliseconds, to measure durations; they restart at 0 after 49 days

}  // namespace Device
