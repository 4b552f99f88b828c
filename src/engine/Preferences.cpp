/*
 * Keeps the values as one JSON object in the data folder. Set and Remove load all of it, change
 * one entry and write the whole object back. No values stay in memory between calls.
 */
#include "engine/Preferences.h"

#include <nlohmann/json.hpp>

#include "engine/Files.h"
#include "engine/Log.h"

using nlohmann::json;

namespace {

std::string Path() {
  return Files::DataFolder() + "preferences.json";
}

// Each access reads the file again, because it is small and rarely needed.
json Load() {
  const std::optional<std::string> text = Files::Read(Path());
  // Without exceptions, text that isn't JSON gives a discarded value, which fails the next check
  // just as an array would.
  json values = json::parse(text.value_or("{}"), nullptr, false);
  if (values.is_object()) return values;
  Log::Error("{} is damaged, so default preferences are used", Path());
  return json::object();
}

template <class T>
void Change(const std::string& name, const T& value) {
  json values = Load();
  values[name] = value;
  // Invalid UTF-8 in a string is replaced, as dump would otherwise throw.
  Files::Write(Path(), values.dump(1, ' ', false, json::error_handler_t::replace));
}

}  // namespace

bool Preferences::Has(const std::string& name) {
  return Load().contains(name);
}

int Preferences::Get(const std::string& name, int otherwise) {
  // A missing name gives null, which fails the type check like a value of another type, so both
  // return `otherwise`.
  const json value = Load().value(name, json());
  return value.is_number_integer() ? value.get<int>() : otherwise;
}

std::string Preferences::Get(const std::string& name, const std::string& otherwise) {
  const json value = Load().value(name, json());
  return value.is_string() ? value.get<std::string>() : otherwise;
}

void Preferences::Set(const std::string& name, int value) {
  Change(name, value);
}
void Preferences::Set(const std::string& name, const std::string& value) {
  Change(name, value);
}

void Preferences::Remove(const std::string& name) {
  json values = Load();
  if (values.erase(name) > 0) Files::Write(Path(), values.dump(1));
}
