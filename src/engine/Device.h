#pragma once

#include <cstdint>
#include <string>

namespace Device {

void CopyText(const std::string& text);
std::string CopiedText();

// Opens an http or https address in the browser. Returns false if that fails.
bool OpenBrowser(const std::string& address);

// Returns milliseconds for measuring durations. The value restarts at 0 after 49 days.
uint32_t Ticks();

}  // namespace Device
