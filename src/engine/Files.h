#pragma once

#include <optional>
#include <string>
#include <string_view>

// Reads and writes the files that the client saves on this device.
namespace Files {

// The folder of these files, with a "/" at its end: $LANXIJI_DATA if that is set, otherwise a
// folder in the user's home.
const std::string& DataFolder();
// Changes the folder, for tests and for a second client on the same device.
void SetDataFolder(std::string folder);

// Returns the content, or nothing when the file is missing or can't be read.
std::optional<std::string> Read(const std::string& path);
// Writes a temporary file and renames it, so that a crash can't leave a half-written file. Creates
// missing folders. Returns false when it failed; the reason is in the log.
bool Write(const std::string& path, std::string_view content);
// Deletes the temporary files of clients that were killed while writing. Files of the last minute
// stay, because another client may be writing them.
void RemoveUnfinished();
// Renames a damaged file to <path>.damaged, so that it isn't overwritten, and writes the reason to
// the log.
void SetAside(const std::string& path, std::string_view reason);

}  // namespace Files
