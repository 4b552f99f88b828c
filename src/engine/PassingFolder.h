#pragma once

#include <cstdlib>
#include <filesystem>
#include <stdexcept>
#include <string>

#include "engine/Files.h"

// An empty data folder for tests and demonstrations, deleted together with this object.
class PassingFolder {
 public:
  PassingFolder() {
    if (!mkdtemp(name.data())) throw std::runtime_error("no folder for a new player");
    Files::SetDataFolder(name);
  }
  ~PassingFolder() {
    std::error_code fault;
    std::filesystem::remove_all(name, fault);
  }
  PassingFolder(const PassingFolder&) = delete;

  const std::string& Name() const { return name; }

 private:
  std::string name = std::filesystem::temp_directory_path() / "lanxiji-XXXXXX";
};
