#pragma once

#include <tsl/ordered_map.h>

#include <map>
#include <string>

#include "engine/Component.h"

// Reads tables from text files. It runs in every version of the game, unlike the other tools for
// developers.
class Test final : public Component {
 public:
  static inline Ref<Test> _instance;

  std::string local_path = "Data/";

  // Reads a table. The first line has the names of the columns. The result maps the first cell of
  // each row to its cells by column name. When several rows have the same first cell, the last one
  // counts. A path with ".txt" is any file. Another path is a file that ships with the client,
  // without its ".txt". A missing file gives no rows.
  using Rows = tsl::ordered_map<std::string, std::map<std::string, std::string>>;
  static Rows ReadText(const std::string& filePath);
  // Replaces the table of random names by the content of this file.
  static void LoadRandomName(const std::string& filePath);

 protected:
  void BeforeCreate() override { _instance = this; }
};
