#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <regex>

namespace fs = std::filesystem;

namespace {

// Returns the layer of a file, as in the README. A file may include headers of its own layer and of
// those below.
int LayerOf(const std::string& path) {
  static const std::map<std::string, int> layers = {
      {"engine", 1},   {"core", 2},  {"theme", 2}, {"music", 2},  {"protocol", 3},
      {"config", 3},   {"rules", 3}, {"net", 4},   {"player", 4}, {"battle", 4},
      {"ui", 5},       {"spare", 7}, {"model", 6}, {"http", 6},   {"login", 7},
      {"features", 7}, {"sdk", 7},   {"tools", 7}, {"app", 8}};
  const auto layer = layers.find(path.substr(0, path.find('/')));
  return layer == layers.end() ? 0 : layer->second;
}

// Features call each other from their .cpp files. A header that names another feature's makes all
// who include it depend on both.
bool IsAnotherFeature(const std::string& header, const std::string& included) {
  const auto featureOf = [](const std::string& path) {
    return path.starts_with("features/") ? path.substr(0, path.find('/', 9)) : "";
  };
  return header.ends_with(".h") && !featureOf(header).empty() && !featureOf(included).empty() &&
         featureOf(header) != featureOf(included);
}

TEST(House, NoFolderIncludesARowAboveIt) {
  const std::regex include("#include \"([^\"]+/[^\"]+)\"");
  for (const auto& entry : fs::recursive_directory_iterator("src")) {
    if (!entry.is_regular_file()) continue;
    const std::string file = fs::relative(entry.path(), "src").generic_string();
    ASSERT_NE(LayerOf(file), 0) << file << " is in a folder without a layer";
    std::ifstream text(entry.path());
    std::smatch found;
    for (std::string line; std::getline(text, line);) {
      if (!std::regex_search(line, found, include)) continue;
      EXPECT_LE(LayerOf(found[1]), LayerOf(file)) << file << " includes " << found[1];
      EXPECT_FALSE(IsAnotherFeature(file, found[1])) << file << " includes " << found[1];
    }
  }
}

}  // namespace
