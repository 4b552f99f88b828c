#pragma once

#include <tsl/ordered_map.h>

#include <map>
#include <string>

#include "engine/Component.h"

// The first of the developers' tools, and the only one that takes part in every run: it reads
// tables that lie beside the program.
class Test final : public Component {
 public:
  static inline Ref<Test> _instance;

  std::string local_path = "Data/";

  // Cells by the names of their columns, rows by their first cells. A path with ".txt" is a file,
  // any other a text that ships with the client: without it there are no rows. Short rows lack
  // their last cells, and a row that comes twice counts as it came last.
  using Rows = tsl::ordered_map<std::string, std::map<std::string, std::string>>;
  static Rows ReadText(const std::string& filePath);
  // In place of the names that the tables gave.
  static void LoadRandomName(const std::string& filePath);

 protected:
  void BeforeCreate() override { _instance = this; }
};
