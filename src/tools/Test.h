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

  // Reads a table. The first line contains the names of the columns. The result maps the first cell
  // of each row to the row's cells, by column name. If several rows have the same first cell, the
  // last one counts. A path with ".txt" can be any file on the device. A path without it is a file
  // that ships with the client. If the file is missing, the result is empty.
  using Rows = tsl::ordered_map<std::string, std::map<std::string, std::string>>;
  static Rows ReadText(const std::string& filePath);
  // Replaces the table of names that are suggested for new characters by the content of this file.
  static void LoadRandomName(const std::string& filePath);

 protected:
  void BeforeCreate() override { _instance = this; }
};
