#pragma once

#include "config/columns.h"
#include "config/csvmanager.h"
#include "config/tablefile.h"

// Loads a table that few files use. Adding it to CsvManager would recompile every panel. Example:
//
//   struct TeaData {
//     static constexpr const char* file = "teaData";
//     int32_t id{}, price{};
//     std::string name;
//     static const config::RowType rowType;
//   };
//   ROWS(TeaData, id, COLS(id, name, price));
//
//   for (const auto [id, tea] : TableOf<TeaData>()) sum += tea->price;
template <class Row>
const config::Table<Row>& TableOf() {
  static config::Table<Row> table;
  static int reading = 0;
  const CsvManager& tables = *CsvManager::_instance;
  if (reading != tables.readings) config::TableFile::Load(table, tables.PathOf(Row::file));
  reading = tables.readings;
  return table;
}
