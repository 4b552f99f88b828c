/*
 * Creates missing folders and files, and clears folders, using std::filesystem.
 */
#include "spare/FileUtils.h"

#include <filesystem>
#include <fstream>

namespace fs = std::filesystem;

void FileUtils::EnsureFolder(const std::string& folder) {
  // A bare file name such as "a.txt" has an empty parent, so there is nothing to create.
  if (!folder.empty()) fs::create_directories(folder);
}

void FileUtils::EnsureFileParent(const std::string& file) {
  EnsureFolder(fs::path(file).parent_path().string());
}

void FileUtils::EnsureFile(const std::string& file) {
  // Opening an existing file for writing below would erase its content.
  if (fs::exists(file)) return;
  EnsureFileParent(file);
  std::ofstream{file};
}

void FileUtils::DeleteFolder(const std::string& folder, bool deleteSelf) {
  if (!fs::is_directory(folder)) return;
  // The entries go first, because fs::remove fails on a folder that isn't empty.
  for (const auto& entry : fs::directory_iterator(folder)) fs::remove_all(entry);
  if (deleteSelf) fs::remove(folder);
}
