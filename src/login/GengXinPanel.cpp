#include "login/GengXinPanel.h"

#include "config/NetManager.h"
#include "config/csvmanager.h"
#include "core/Bootstrap.h"
#include "core/ToolManager.h"
#include "player/PlayerInfoForSocket.h"
#include "ui/shared.h"

namespace {

std::vector<std::string> Split(const std::string& text, char at) {
  std::vector<std::string> parts(1);
  for (const char letter : text) {
    if (letter == at)
      parts.emplace_back();
    else
      parts.back() += letter;
  }
  return parts;
}

}  // namespace

void GengXinPanel::CheckShow() {
  if (!CsvManager::_instance || Bootstrap::bZelphu ||
      PlayerInfoForSocket::_instance->CheckAppStoreShenhe())
    return;
  // versionStr contains the newest version and then one part for each download button:
  // "…#1.2.0#label|address|switch|platform#…".
  const std::vector<std::string> parts = Split(CsvManager::_instance->versionStr, '#');
  if (parts.size() < 4 || ToolManager::CompareVersions(NetManager::version, parts[1]) >= 0) return;

  constexpr size_t buttonCount = 4;
  addresses.clear();
  for (int number = 1; number <= int(buttonCount); ++number) buttons[number].SetActive(false);
  for (size_t i = 2; i < parts.size(); ++i) {
    const std::vector<std::string> link = Split(parts[i], '|');
    if (link.size() != 4 || link[2] == "0" || (link[3] == "ios") != Bootstrap::isIphone) continue;
    if (addresses.size() == buttonCount) break;
    addresses.push_back(link[1]);
    const Button& button = buttons[static_cast<int>(addresses.size())];
    button.SetText(link[0]);
    button.SetActive(true);
  }
  descText.SetText("最新版本{}目前已经发布，当前版本：{}是否更新？更新地址如下：", parts[1],
                   NetManager::version);
  Show();
}

void GengXinPanel::OnLinkClick(int number) {
  OpenPage(addresses.at(number - 1));
}
