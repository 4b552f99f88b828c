/*
 * Reads each help text from its file on first use and keeps it in memory.
 */
#include "config/helptexts.h"

#include <map>

#include "config/csvmanager.h"
#include "engine/Log.h"

const std::string& GetHelpTextExist(const std::string& key) try {
  static std::map<std::string, std::string> read;
  const auto found = read.find(key);
  if (found != read.end()) return found->second;
  // If reading throws, no entry is added, so the next call tries again.
  return read[key] = CsvManager::_instance->ReadLocalStr("HelpText/" + key);
} catch (const std::exception& fault) {
  static const std::string nothing;
  Log::Error("{}", fault.what());
  return nothing;
}
