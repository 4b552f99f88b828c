#include <fmt/format.h>

#include <algorithm>
#include <filesystem>
#include <iostream>
#include <map>
#include <set>
#include <sstream>
#include <vector>

#include "config/encrypter.h"
#include "core/digests.h"
#include "engine/Files.h"

namespace fs = std::filesystem;

namespace {

using Cells = std::vector<std::string>;

Cells Split(const std::string& line) {
  Cells cells(1);
  for (const char letter : line)
    if (letter == '\t')
      cells.emplace_back();
    else
      cells.back() += letter;
  return cells;
}

// The offline version of the game (src/spare/localdb) knows fewer kinds of items and fewer uses of
// cards. There, players can own the other items, but not use them.
bool IsOldItem(const std::string& kind, const std::string& use) {
  static const std::set<std::string> unknown{"lingpo", "gubao", "gubaoLingChen", "qingyuanSource",
                                             "skillStone"};
  if (kind != "card") return !unknown.contains(kind);
  const int code = std::atoi(use.c_str());
  return code >= 1 && code <= 27 && code != 4 && code != 5 && code != 7 && code != 8;
}

// In the offline version, the master of each floor of the golden-core gate has two masters from the
// floor below beside him. In today's game, he is alone.
void AddGuards(Cells& fight, size_t id, size_t places, size_t enemies) {
  constexpr int first = 3201001, last = 3201099;
  const int floor = std::atoi(fight[id].c_str());
  if (floor < first || floor > last) return;
  const int master = std::atoi(fight[enemies].c_str()), guard = master - (floor > first);
  fight[enemies] = fmt::format("{}#{}#{}", master, guard, guard);
  fight[places] = "2#1#3";
}

// Returns a table as the offline version reads it.
std::string OlderTable(const std::string& name, const std::string& text) {
  if (name != "inventory.txt" && name != "skillData.txt" && name != "combatPoint.txt") return text;
  std::istringstream lines(text);
  std::string line, older;
  std::getline(lines, line);
  Cells header = Split(line);
  const auto place = [&](const char* column) {
    return size_t(std::ranges::find(header, column) - header.begin());
  };
  if (name == "skillData.txt") {
    older = line + "\tsanXianLv\n";
    while (std::getline(lines, line)) older += line + "\t0\n";
    return older;
  }
  if (name == "combatPoint.txt") {
    older = line + '\n';
    while (std::getline(lines, line)) {
      Cells cells = Split(line);
      if (cells.size() >= header.size())
        AddGuards(cells, place("id"), place("posArray"), place("monsteridArray"));
      older += fmt::format("{}\n", fmt::join(cells, "\t"));
    }
    return older;
  }
  const size_t kind = place("inventoryType"), use = place("infoTypes"), level = place("lv");
  header.at(place("desc02")) = "des02";
  older = fmt::format("{}\n", fmt::join(header, "\t"));
  while (std::getline(lines, line)) {
    Cells cells = Split(line);
    if (cells.size() < header.size()) continue;
    if (!IsOldItem(cells[kind], cells[use])) cells[kind] = "goods";
    if (cells[kind] == "skillbook") cells[kind] = "skillBook";
    constexpr const char* raisesLevel = "1";
    if (cells[kind] == "card" && cells[use] == raisesLevel) cells[level] = "155";  // up to this one
    older += fmt::format("{}\n", fmt::join(cells, "\t"));
  }
  return older;
}

// Writes the tables for the offline version as plain texts.
bool WriteOlderTables(const fs::path& tables, const fs::path& folder) {
  fs::remove_all(folder);
  for (const auto& entry : fs::directory_iterator(tables)) {
    if (entry.path().extension() != ".txt") continue;
    const std::string name = entry.path().filename();
    const std::string text = OlderTable(name, Files::Read(entry.path()).value());
    if (!Files::Write(folder / name, text)) return false;
    // Some of them differ between the two kinds of device, or could.
    static const std::set<std::string> twofold{"monster.txt", "combatPoint.txt", "vipData.txt",
                                               "gonggaoText.txt"};
    if (!twofold.contains(name)) continue;
    if (!Files::Write(folder / "iosData" / name,
                      Files::Read(tables / "iosData" / name).value_or(text)))
      return false;
  }
  return true;
}

}  // namespace

// pack ASSETS PACKAGE VERSION
//
// Makes what the client ships of its data: the tables, scrambled, and a list of them. A line of the
// list has a file's name, digest and size, and whether it is needed at once. The tables for the
// offline version are plain texts in the folder Data beside the package.
int main(int count, char** arguments) {
  if (count != 4) {
    std::cerr << "pack ASSETS PACKAGE VERSION\n";
    return 1;
  }
  const fs::path assets = arguments[1], package = arguments[2];
  fs::remove_all(package);
  std::map<std::string, fs::path> files;
  // The tables that may differ on the other kind of device, and are the same unless they do.
  for (const std::string name : {"vipData.txt", "passiveSkillData.txt"})
    files["cb/iosData/" + name] = assets / "cb" / name;
  for (const auto& entry : fs::recursive_directory_iterator(assets / "cb"))
    if (entry.is_regular_file())
      files[fs::relative(entry.path(), assets).generic_string()] = entry.path();
  std::string list = std::string(arguments[3]) + '\n';
  for (const auto& [name, file] : files) {
    std::string text = Encrypter::marker + Files::Read(file).value();
    Encrypter::EncodeCsv(text);
    if (!Files::Write(package / name, text)) return 1;
    list += fmt::format("{}|{}|{}|0\n", name, Hasher::CalcHash(text), text.size());
  }
  if (!WriteOlderTables(assets / "cb", package.parent_path() / "Data")) return 1;
  return Files::Write(package / "files", list) ? 0 : 1;
}
