#include "tools/Test.h"

#include "config/NetManager.h"
#include "config/columns.h"
#include "config/interface.h"
#include "engine/Assets.h"
#include "engine/Files.h"

// Reads a table with tabs between its cells. A path that contains ".txt" leads to a file on the
// device, and any other path to an asset. Lines without a first cell are comments.
Test::Rows Test::ReadText(const std::string& filePath) {
  const bool isFile = filePath.find(".txt") != filePath.npos;
  const auto text = isFile ? Files::Read(filePath) : Assets::Read(filePath + ".txt");
  Rows rows;
  if (!text) return rows;
  std::vector<std::string_view> header;
  for (std::string_view line : config::Split(*text, '\n')) {
    if (line.ends_with('\r')) line.remove_suffix(1);
    if (line.empty() || line.starts_with('\t')) continue;
    const auto cells = config::Split(line, '\t');
    if (header.empty()) {
      header = cells;
      continue;
    }
    auto& row = rows[std::string(cells[0])];
    for (size_t i = 0; i < std::min(header.size(), cells.size()); ++i)
      row[std::string(header[i])] = cells[i];
  }
  return rows;
}

// Replaces the names that the game suggests to new players by those in a table. Not used yet.
void Test::LoadRandomName(const std::string& filePath) {
  static std::list<RandomName> names;  // the table refers to these rows until the program ends
  config::Table<RandomName> read;
  read.Clear(filePath);
  for (const auto& [key, row] : ReadText(filePath)) {
    RandomName& name = names.emplace_back();
    name.id = config::Int(row.at("id"));
    name.name = row.at("name");
    name.xing = row.at("xing");
    name.name02 = row.at("name02");
    read.Add(name.id, &name);
  }
  NetManager::_instance->randomDic = std::move(read);
}
