#pragma once

#include <cstdlib>
#include <filesystem>
#include <stdexcept>
#include <string>

#include "engine/Files.h"

// An empty data folder for tests and demonstrations, deleted together with this object.
class TemporaryFolder {
 public:
  TemporaryFolder() {
    if (!mkdtemp(name.data())) throw std::runtime_error("no folder for a new player");
    Files::SetDataFolder(name);
  }
  ~TemporaryFolder() {
    std::error_code fault;
    std::filesystem::remove_all(name, fault);
  }
  TemporaryFolder(const TemporaryFolder&) = delete;

  const std::string& Name() const { return name; }

 private:
  std::string name = std::filesystem::temp_directory_path() / "lanxiji-XXXXXX";
};
