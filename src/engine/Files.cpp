#include "engine/Files.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>
#include <chrono>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <vector>

#include "engine/Log.h"

namespace fs = std::filesystem;

namespace {

// Returns the folder for the player's files. LANXIJI_DATA can name another one than usual.
std::string DefaultFolder() {
  const auto variable = [](const char* name) {
    const char* value = std::getenv(name);
    return std::string(value ? value : "");
  };
  if (std::string own = variable("LANXIJI_DATA"); !own.empty()) return own + "/";
  if (std::string data = variable("XDG_DATA_HOME"); !data.empty()) return data + "/lanxiji/";
  return variable("HOME") + "/.local/share/lanxiji/";
}

constexpr const char* unfinished = ".unfinished-";

std::string& Folder() {
  static std::string folder = DefaultFolder();
  return folder;
}

// Writes all, and waits until it is on the disk. A signal (EINTR) can stop `write` before the end.
bool WriteAll(int file, std::string_view content) {
  while (!content.empty()) {
    const ssize_t written = write(file, content.data(), content.size());
    if (written < 0 && errno != EINTR) return false;
    if (written > 0) content.remove_prefix(written);
  }
  return fsync(file) == 0;
}

}  // namespace

const std::string& Files::DataFolder() {
  return Folder();
}

void Files::SetDataFolder(std::string folder) {
  if (!folder.ends_with('/')) folder += '/';
  Folder() = std::move(folder);
}

std::optional<std::string> Files::Read(const std::string& path) {
  std::error_code fault;
  if (!fs::is_regular_file(path, fault)) return {};
  std::ifstream file(path, std::ios::binary | std::ios::ate);
  if (!file) return {};
  std::string content(static_cast<size_t>(file.tellg()), '\0');
  if (!file.seekg(0).read(content.data(), static_cast<std::streamsize>(content.size()))) return {};
  return content;
}

void Files::SetAside(const std::string& path, std::string_view reason) {
  std::error_code fault;
  fs::rename(path, path + ".damaged", fault);
  Log::Error("{} is damaged and was set aside: {}", path, reason);
}

// Writes a new file beside the old one, and then puts it in its place. So no file is half done.
bool Files::Write(const std::string& path, std::string_view content) {
  std::error_code fault;
  fs::create_directories(fs::path(path).parent_path(), fault);
  // mkostemp gives the file a unique name and hides it from other users.
  std::string beside = path + unfinished + "XXXXXX";
  const int file = mkostemp(beside.data(), O_CLOEXEC);
  bool isDone = file >= 0 && WriteAll(file, content);
  if (file >= 0) isDone = close(file) == 0 && isDone;
  isDone = isDone && std::rename(beside.c_str(), path.c_str()) == 0;
  if (!isDone) {
    Log::Error("can't write {}: {}", path, std::strerror(errno));
    unlink(beside.c_str());
  }
  return isDone;
}

// Removes files that were never finished, for example because the program has crashed.
void Files::RemoveUnfinished() {
  using namespace std::chrono_literals;
  const auto aWhileAgo = fs::file_time_type::clock::now() - 1min;
  std::error_code fault;
  std::vector<fs::path> left;
  for (fs::recursive_directory_iterator at(DataFolder(), fault), end; !fault && at != end;
       at.increment(fault)) {
    std::error_code isGone;  // another client has finished this file meanwhile
    if (at->path().filename().string().find(unfinished) != std::string::npos &&
        fs::last_write_time(*at, isGone) < aWhileAgo && !isGone)
      left.push_back(*at);
  }
  for (const fs::path& file : left) fs::remove(file, fault);
}
