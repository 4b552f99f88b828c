#include <benchmark/benchmark.h>

#include <charconv>
#include <filesystem>
#include <fstream>
#include <map>
#include <vector>

#include "config/csvmanager.h"
#include "config/encrypter.h"

// Loads all tables at the size of the full game: 20 MB of text, made from the rows of the tests.

namespace {

using Files = std::map<std::string, std::vector<std::string>>;  // lines by path

Files ReadSamples() {
  Files files;
  std::ifstream all("tests/tables.txt");
  std::string path;
  for (std::string line; std::getline(all, line);) {
    if (line.starts_with("=== "))
      path = line.substr(4);
    else
      files[path].push_back(line);
  }
  return files;
}

// Repeats the rows. Each copy gets a new number in its first cell, so tables without one there stay
// as they are.
std::string Grow(const std::vector<std::string>& lines, int times) {
  std::string text = lines[0] + '\n';
  for (int i = 0; i < times; ++i) {
    for (size_t row = 1; row < lines.size(); ++row) {
      int id = 0;
      const char* begin = lines[row].data();
      auto [end, error] = std::from_chars(begin, begin + lines[row].size(), id);
      if (i > 0 && (error != std::errc{} || *end != '\t')) return text;
      text += i > 0 ? std::to_string(id + 100 * i) + end : lines[row];
      text += '\n';
    }
  }
  return text;
}

void LoadAllTables(benchmark::State& state) {
  std::string root = std::filesystem::temp_directory_path() / "tables";
  std::filesystem::create_directories(root + "/cb/InstantiateData");
  size_t size = 0;
  for (auto& [path, lines] : ReadSamples()) {
    // Characters stay few, because every skill position has an entry for each of them.
    bool isSmall = path == "cb/auctionData.txt" || path == "cb/characterLocalInfo.txt";
    std::string text = Grow(lines, isSmall ? 1 : 1060);
    if (path.ends_with("/clientVersion.txt")) text = lines[0];
    size += text.size();
    text.insert(0, Encrypter::marker);
    Encrypter::EncodeCsv(text);
    std::ofstream(root + "/" + path, std::ios::binary) << text;
  }
  // Files that were read before are not read anew, so each round finds them in another folder.
  std::string folder = root;
  for (auto _ : state) CsvManager(folder += "/.").LoadLocalCSVData("1.2.0");
  state.counters["MB"] = double(size) / 1e6;
  std::filesystem::remove_all(root);
}

}  // namespace

// Rows are never freed, so the number of rounds is fixed.
BENCHMARK(LoadAllTables)->Unit(benchmark::kMillisecond)->Iterations(10);
