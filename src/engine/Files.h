#pragma once

#include <optional>
#include <string>
#include <string_view>

// The writable files of this player on this device.
namespace Files {

// Where they are, with a "/" at its end: $LANXIJI_DATA, else the user's data folder.
const std::string& DataFolder();
// For tests, and for a second client on one device.
void SetDataFolder(std::string folder);

// Nothing when there is no such file.
std::optional<std::string> Read(const std::string& path);
// Written beside and renamed, so a crash leaves the old file or the new one. Makes the folders.
// False when it failed; the reason is in the log.
bool Write(const std::string& path, std::string_view content);
// What a client that was killed had begun to write, a minute ago or more.
void RemoveUnfinished();
// Keeps a damaged file as <path>.damaged, and says so in the log.
void SetAside(const std::string& path, std::string_view reason);

}  // namespace Files
