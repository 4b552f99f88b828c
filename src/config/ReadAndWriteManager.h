#pragma once

#include <tsl/ordered_map.h>

#include <map>
#include <string>

#include "config/cultivationrows.h"
#include "engine/Component.h"

// The older reader of the titles. It reads plain files and knows fewer stats.
class ReadAndWriteManager final : public Component {
 public:
  static inline Ref<ReadAndWriteManager> _instance;

  // Cells by the names of their columns, rows by their first cells.
  using Rows = tsl::ordered_map<std::string, std::map<std::string, std::string>>;

  // A path with ".txt" is a file; any other is a text that ships with the client, empty when there
  // is none. Throws BadTable for rows that don't fit the header or stand there twice.
  static Rows ReadText(const std::string& filePath);
  // What was read before a bad row stays in the list.
  void LoadChenghaoData(const std::string& filePath,
                        tsl::ordered_map<int32_t, ChenghaoData>& listData) const;

  static BattleInfoType ProType(int32_t id);

 protected:
  void BeforeCreate() override { _instance = this; }
};
