#include "login/GengXinPanel.h"

#include "config/NetManager.h"
#include "config/columns.h"
#include "config/csvmanager.h"
#include "core/Bootstrap.h"
#include "core/ToolManager.h"
#include "player/PlayerInfoForSocket.h"
#include "ui/shared.h"

// Offers the player a newer version of the game, except in the publisher's build (bZelphu) and to
// the reviewers of an app store (shenhe).
void GengXinPanel::CheckShow() {
  if (!CsvManager::_instance || Bootstrap::bZelphu ||
      PlayerInfoForSocket::_instance->CheckAppStoreShenhe())
    return;
  // versionStr contains the newest version and then one part for each download button:
  // "…#1.2.0#label|address|switch|platform#…".
  const std::vector<std::string_view> parts = config::Split(CsvManager::_instance->versionStr);
  if (parts.size() < 4) return;  // nothing new is announced, as in the text "0.0.0"
  const std::string_view newest = parts[1];
  if (ToolManager::CompareVersions(NetManager::version, newest) >= 0) return;
  ShowLinks(std::span(parts).subspan(2));
  descText.SetText("最新版本{}目前已经发布，当前版本：{}是否更新？更新地址如下：", newest,
                   NetManager::version);
  Show();
}

// Shows a button for each download that is switched on and made for this device. A link is
// "label|address|switch|platform".
void GengXinPanel::ShowLinks(std::span<const std::string_view> links) {
  constexpr int buttonCount = 4;
  addresses.clear();
  for (int number = 1; number <= buttonCount; ++number) buttons[number].SetActive(false);
  for (const std::string_view link : links) {
    const std::vector<std::string_view> fields = config::Split(link, '|');
    if (fields.size() != 4) continue;
    const bool isOn = fields[2] != "0", isForIphone = fields[3] == "ios";
    if (!isOn || isForIphone != Bootstrap::isIphone) continue;
    if (std::ssize(addresses) == buttonCount) return;
    addresses.emplace_back(fields[1]);
    const Button& button = buttons[static_cast<int>(addresses.size())];
    button.SetText(std::string(fields[0]));
    button.SetActive(true);
  }
}

void GengXinPanel::OnLinkClick(int number) {
  OpenPage(addresses.at(number - 1));
}
