#pragma once

#include <tsl/ordered_map.h>

#include <map>
#include <string>

#include "config/cultivationrows.h"
#include "engine/Component.h"

// The older reader of the table of titles. It reads no scrambled files, and knows fewer stats.
class ReadAndWriteManager final : public Component {
 public:
  static inline Ref<ReadAndWriteManager> _instance;

  // The rows by their first cells, and their cells by the names of the columns.
  using Rows = tsl::ordered_map<std::string, std::map<std::string, std::string>>;

  // A path with ".txt" is a file; any other is a text that ships with the client, empty when there
  // is none. Throws BadTable for rows that don't fit the header or stand there twice.
  static Rows ReadText(const std::string& filePath);
  // Adds the titles to the list. When a row is bad, those before it stay there.
  void LoadChenghaoData(const std::string& filePath,
                        tsl::ordered_map<int32_t, ChenghaoData>& listData) const;

  static BattleInfoType ProType(int32_t id);

 protected:
  void BeforeCreate() override { _instance = this; }
};
