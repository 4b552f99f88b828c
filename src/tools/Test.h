#pragma once

#include <tsl/ordered_map.h>

#include <map>
#include <string>

#include "engine/Component.h"

// Reads tables that lie beside the program. Of the tools for developers only this one always runs.
class Test final : public Component {
 public:
  static inline Ref<Test> _instance;

  std::string local_path = "Data/";

  // Reads a table: its rows by their first cells, and the cells of a row by their columns. A path
  // with ".txt" is a file, any other one a text that ships with the client. A missing file has no
  // rows. Cells missing at the end of a row are left out, and of two rows with the same key the
  // last one counts.
  using Rows = tsl::ordered_map<std::string, std::map<std::string, std::string>>;
  static Rows ReadText(const std::string& filePath);
  // Replaces the table of random names by that file.
  static void LoadRandomName(const std::string& filePath);

 protected:
  void BeforeCreate() override { _instance = this; }
};
