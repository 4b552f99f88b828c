#pragma once

#include <tsl/ordered_map.h>

#include <map>
#include <string>

#include "config/cultivationrows.h"
#include "engine/Component.h"

// An older reader for the table of titles. Unlike TableFile it can't read scrambled files, and it
// knows fewer stats.
class ReadAndWriteManager final : public Component {
 public:
  static inline Ref<ReadAndWriteManager> _instance;

  // The rows of a table. The key of a row is its first cell. Each row contains its cells by the
  // names of their columns.
  using Rows = tsl::ordered_map<std::string, std::map<std::string, std::string>>;

  // Reads a table. A path with ".txt" is a file on the disk. Any other path is a text that ships
  // with the client, and the result is empty if there is no such text. Throws BadTable if a row is
  // too short or occurs twice.
  static Rows ReadText(const std::string& filePath);
  // Adds the titles to listData. If a row is invalid, the rows before it have been added already.
  void LoadChenghaoData(const std::string& filePath,
                        tsl::ordered_map<int32_t, ChenghaoData>& listData) const;

  static BattleInfoType ProType(int32_t id);

 protected:
  void BeforeCreate() override { _instance = this; }
};
