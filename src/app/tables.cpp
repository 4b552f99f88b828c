// CsvManager::LoadClientVersion opens a panel, so it can't be in src/config.

#include "config/csvmanager.h"
#include "core/ToolManager.h"
#include "login/ClientVersionPanel.h"

void CsvManager::LoadClientVersion(std::string_view version) {
  const std::string newest = ReadLocalStr("clientVersion");
  if (ToolManager::CompareVersions(version, newest.substr(0, newest.find_first_of("\r\n"))) < 0)
    ClientVersionPanel::Instance().Show();
}
