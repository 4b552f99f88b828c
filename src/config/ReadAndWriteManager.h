#pragma once

#include <tsl/ordered_map.h>

#include <map>
#include <string>

#include "config/cultivationrows.h"
#include "engine/Component.h"

// An older reader, only for the table of titles. All other tables use TableFile.
class ReadAndWriteManager final : public Component {
 public:
  static inline Ref<ReadAndWriteManager> _instance;

  // The rows of a table by their first cell, each with its cells by column name.
  using Rows = tsl::ordered_map<std::string, std::map<std::string, std::string>>;

  // Reads a table from a ".txt" file, or else from a text that ships with the client.
  static Rows ReadText(const std::string& filePath);
  // Adds the titles to listData. If a row is invalid, only those before it are added.
  void LoadChenghaoData(const std::string& filePath,
                        tsl::ordered_map<int32_t, ChenghaoData>& listData) const;

  static BattleInfoType ProType(int32_t id);

 protected:
  void BeforeCreate() override { _instance = this; }
};
