#pragma once

#include <tsl/ordered_map.h>

#include <map>
#include <string>

#include "engine/Component.h"

// Despite its name, all versions of the game use this class to read text tables.
class Test final : public Component {
 public:
  static inline Ref<Test> _instance;

  std::string local_path = "Data/";

  // Reads a table, and returns its rows with their first cells as keys. If the path contains
  // ".txt", the table is a file on the disk. Otherwise it ships with the client.
  using Rows = tsl::ordered_map<std::string, std::map<std::string, std::string>>;
  static Rows ReadText(const std::string& filePath);
  static void LoadRandomName(const std::string& filePath);

 protected:
  void BeforeCreate() override { _instance = this; }
};
