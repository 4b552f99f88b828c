#pragma once

#include <tsl/ordered_map.h>

#include <map>
#include <string>

#include "config/cultivationrows.h"
#include "engine/Component.h"

// Reads tables for the offline game (src/spare/localdb). All other code uses TableFile.
class ReadAndWriteManager final : public Component {
 public:
  static inline Ref<ReadAndWriteManager> _instance;

  // The rows of a table by the text in their first cell. A row has its cells by column name.
  using Rows = tsl::ordered_map<std::string, std::map<std::string, std::string>>;

  // A path with ".txt" is a file on the disk. A path without it is one of the client's assets.
  static Rows ReadText(const std::string& filePath);
  // Adds the titles (chenghao) from a file. If a row is invalid, only those above it are added.
  void LoadChenghaoData(const std::string& filePath,
                        tsl::ordered_map<int32_t, ChenghaoData>& listData) const;

  static BattleInfoType ProType(int32_t id);

 protected:
  void BeforeCreate() override { _instance = this; }
};
