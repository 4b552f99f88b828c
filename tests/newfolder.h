#pragma once

#include <gtest/gtest.h>

#include <filesystem>
#include <string>

// Returns an empty folder of that name, among the files of this run.
inline std::string NewFolder(const std::string& name) {
  const std::string folder = testing::TempDir() + name;
  std::filesystem::remove_all(folder);
  std::filesystem::create_directories(folder);
  return folder;
}
