#pragma once

#include <optional>
#include <string>
#include <string_view>

// Reads and writes the files that the client saves on this device.
namespace Files {

// Returns $LANXIJI_DATA or a folder in the user's home, with a "/" at its end.
const std::string& DataFolder();
void SetDataFolder(std::string folder);

std::optional<std::string> Read(const std::string& path);
// Writes the whole file or nothing, even in a crash. Returns false on failure.
bool Write(const std::string& path, std::string_view content);
void RemoveUnfinished();  // deletes old temporary files, which crashed clients have left
// Renames a damaged file to <path>.damaged, so that it isn't overwritten.
void SetAside(const std::string& path, std::string_view reason);

}  // namespace Files
