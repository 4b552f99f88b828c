#pragma once

#include <cstdint>
#include <string>

// Access to the device's clipboard, web browser and clock. Copying and pasting also work without a
// window, as in tests.
namespace Device {

void CopyText(const std::string& text);
std::string CopiedText();

// Opens a web page in the system's browser. Returns false when that fails, and for addresses that
// don't begin with http:// or https://.
bool OpenBrowser(const std::string& address);

// Returns a time in milliseconds, to measure durations. It starts again at 0 after 49 days.
uint32_t Ticks();

}  // namespace Device
