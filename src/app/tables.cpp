// This function isn't in src/config, because it opens a panel, which src/config must not know.

#include "config/csvmanager.h"
#include "core/ToolManager.h"
#include "login/ClientVersionPanel.h"

void CsvManager::LoadClientVersion(std::string_view version) {
  const std::string newest = ReadLocalStr("clientVersion");
  if (ToolManager::CompareVersions(version, newest.substr(0, newest.find_first_of("\r\n"))) < 0)
    ClientVersionPanel::Instance().Show();
}
