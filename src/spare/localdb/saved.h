#pragma once

#include <fmt/format.h>

#include <nlohmann/json.hpp>
#include <string>
#include <vector>

#include "config/ReadAndWriteManager.h"
#include "config/columns.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "player/serverlist.h"
#include "player/state/Dictionary.h"

// Reads and writes lists in the offline version's save file. Each list is described once:
//
//   const SavedList<MapSeverData> maps{
//       "mapSeverData", &MapSeverData::mapID, {FIELD(mapID), FIELD(isClear), FIELD(floor)}};
namespace saved {

using Json = nlohmann::ordered_json;

// The save file has an empty text in place of an empty list.
constexpr const char* emptyList = "";
inline bool IsEmpty(const Json& list) {
  return list.is_string();
}

inline std::string TextOf(const Json& value) {
  return value.is_string() ? value.get<std::string>() : value.dump();
}

// --- All values are saved as texts ---

std::string ToText(std::integral auto value) {
  return std::to_string(value);
}
inline std::string ToText(bool value) {
  return value ? "1" : "0";
}
inline std::string ToText(float value) {
  return fmt::format("{:.7G}", value);
}
inline std::string ToText(const std::string& value) {
  return value;
}
inline std::string ToText(const std::vector<int>& value) {
  return fmt::format("{}", fmt::join(value, "#"));
}

inline void FromText(const std::string& text, bool& value) {
  value = text != "0";
}
inline void ReadFlag(const std::string& text, bool& flag) {
  flag = text == "1";
}
inline void FromText(const std::string& text, std::vector<int>& value) {
  value = text.empty() ? std::vector<int>() : config::Ints(text);
}
template <class T>
void FromText(const std::string& text, T& value) {
  config::Read(text, value);
}

template <class Record>
struct Field {
  const char* name;
  std::string (*write)(const Record&);
  void (*read)(Record&, const std::string&);
  const char* otherwise = nullptr;  // for a missing field; null: it is required
};

template <class Record>
using Fields = std::vector<Field<Record>>;

template <class Record>
Json Write(const Record& record, const Fields<Record>& fields) {
  Json entry = Json::object();
  for (const auto& field : fields) entry[field.name] = field.write(record);
  return entry;
}

// Reads the fields of a record. A missing field becomes `otherwise`, or this throws.
template <class Record>
void Read(Record& record, const Json& entry, const Fields<Record>& fields) {
  for (const auto& field : fields) {
    if (const auto found = entry.find(field.name); found != entry.end())
      field.read(record, TextOf(*found));
    else if (field.otherwise)
      field.read(record, field.otherwise);
    else
      throw std::runtime_error(fmt::format("there is no \"{}\"", field.name));
  }
}

template <class Record>
struct SavedList {
  const char* name;
  int Record::*key;
  Fields<Record> fields;
  void (*link)(Record&) = nullptr;  // completes a record; throws if its table row is missing
};

template <class Record>
void Write(Json& into, const SavedList<Record>& list, const Records<int, Record>& records) {
  Json entries = Json::object();
  for (const auto& [key, record] : records)
    entries[std::to_string(key)] = Write(*record, list.fields);
  into[list.name] = entries.empty() ? Json(emptyList) : std::move(entries);
}

// Reads a list from the save file. Damaged records are logged and left out.
template <class Record>
void Read(const Json& entries, const SavedList<Record>& list, Records<int, Record>& records) {
  ApplyEach(entries, list.name, [&](const Json& entry) {
    auto record = std::make_shared<Record>();
    Read(*record, entry, list.fields);
    if (list.link) list.link(*record);
    records[(*record).*list.key] = record;
  });
}

// --- Text files with one line for each record, below a line with the names of the fields ---

// Returns the rows of a text file. A `path` with the ending .txt is a file that the game has saved.
// A `path` without it is a file that ships with the client.
inline Json RowsOf(const std::string& path) {
  Json rows = Json::array();
  for (const auto& [key, cells] : ReadAndWriteManager::ReadText(path)) rows.push_back(cells);
  return rows;
}

template <class Record>
bool WriteRows(const std::string& path, const Fields<Record>& fields,
               const std::vector<Shared<Record>>& records) {
  const auto line = [&](auto cellOf) {
    std::vector<std::string> cells;
    for (const auto& field : fields) cells.push_back(cellOf(field));
    return fmt::format("{}\n", fmt::join(cells, "\t"));
  };
  std::string text = line([](const auto& field) { return std::string(field.name); });
  for (const auto& record : records)
    text += line([&](const auto& field) { return field.write(*record); });
  return Files::Write(path, text);
}

template <class Record>
bool WriteRows(const std::string& path, const Fields<Record>& fields,
               const Records<int, Record>& records) {
  std::vector<Shared<Record>> all;
  for (const auto& [key, record] : records) all.push_back(record);
  return WriteRows(path, fields, all);
}

}  // namespace saved

// clang-format off
#define FIELD_AS(toText, fromText, field, ...)                                        \
  {#field,                                                                            \
   [](const auto& record) -> std::string { return toText(record.field); },            \
   [](auto& record, const std::string& text) { fromText(text, record.field); }        \
   __VA_OPT__(, ) __VA_ARGS__}
// clang-format on
#define FIELD(field, ...) FIELD_AS(saved::ToText, saved::FromText, field, __VA_ARGS__)
// For flags where only the text "1" means true.
#define FLAG(field, ...) FIELD_AS(saved::ToText, saved::ReadFlag, field, __VA_ARGS__)
