#include "http/AssetCfg.h"

#include <charconv>
#include <optional>
#include <set>

#include "engine/Files.h"
#include "engine/Log.h"

namespace {

std::string_view TakeUntil(std::string_view& text, char end) {
  const size_t at = std::min(text.find(end), text.size());
  const std::string_view part = text.substr(0, at);
  text.remove_prefix(std::min(at + 1, text.size()));
  return part;
}

// Returns whether a path from the server stays inside the resource folder.
bool IsInside(std::string_view key) {
  if (key.empty() || key.starts_with('/') || key.find('\\') != key.npos) return false;
  while (!key.empty())
    if (const auto part = TakeUntil(key, '/'); part == ".." || part == ".") return false;
  return true;
}

std::string_view TakeLine(std::string_view& text) {
  std::string_view line = TakeUntil(text, '\n');
  if (line.ends_with('\r')) line.remove_suffix(1);
  return line;
}

// Reads a line such as "ui/home.png|MD5|1024|1". Returns nothing if its size or path is invalid.
std::optional<AssetCfg> ParseEntry(std::string_view line) {
  std::string_view key = TakeUntil(line, '|');
  const std::string_view hash = TakeUntil(line, '|'), size = TakeUntil(line, '|'), preload = line;
  if (key.starts_with('/')) key.remove_prefix(1);
  AssetCfg file{std::string(key), std::string(hash), 0, preload == "1"};
  const char* const end = size.data() + size.size();
  const bool hasSize = !size.empty() && std::from_chars(size.data(), end, file.size).ptr == end;
  if (!hasSize || !IsInside(key)) return {};
  return file;
}

}  // namespace

// Reads a list of resources. The first line is its version, and each other line names a file.
AssetList AssetList::Read(std::string_view text) {
  AssetList list;
  std::set<std::string> known;
  list.version = TakeLine(text);
  while (!text.empty()) {
    const std::string_view line = TakeLine(text);
    if (line.empty()) continue;
    std::optional<AssetCfg> file = ParseEntry(line);
    if (file && known.insert(file->key).second)
      list.files.push_back(*std::move(file));
    else
      Log::Error("no resource: {}", line);  // the line is invalid, or repeats another one
  }
  return list;
}

std::string AssetList::Text() const {
  std::string text = version + "\n";
  for (const AssetCfg& file : files)
    text += fmt::format("{}|{}|{}|{}\n", file.key, file.hash, file.size, int(file.preload));
  return text;
}

std::string RawFolder() {
  return Files::DataFolder() + "raw/";
}
