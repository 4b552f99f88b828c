#include <fmt/core.h>

#include <filesystem>
#include <iostream>
#include <set>

#include "config/encrypter.h"
#include "core/digests.h"
#include "engine/Files.h"

namespace fs = std::filesystem;

// pack ASSETS PACKAGE VERSION
//
// Makes what the client ships of its data: the tables, scrambled, and a list of them. A line of the
// list has a file's name, digest and size, and whether it is needed at once.
int main(int count, char** arguments) {
  if (count != 4) {
    std::cerr << "pack ASSETS PACKAGE VERSION\n";
    return 1;
  }
  const fs::path assets = arguments[1], package = arguments[2];
  fs::remove_all(package);
  std::set<std::string> names;
  for (const auto& entry : fs::recursive_directory_iterator(assets / "cb"))
    if (entry.is_regular_file()) names.insert(fs::relative(entry.path(), assets).generic_string());
  std::string list = std::string(arguments[3]) + '\n';
  for (const std::string& name : names) {
    std::string text = Encrypter::marker + Files::Read(assets / name).value();
    Encrypter::EncodeCsv(text);
    if (!Files::Write(package / name, text)) return 1;
    list += fmt::format("{}|{}|{}|0\n", name, Hasher::CalcHash(text), text.size());
  }
  return Files::Write(package / "files", list) ? 0 : 1;
}
