#include "login/GengXinPanel.h"

#include "config/NetManager.h"
#include "config/columns.h"
#include "config/csvmanager.h"
#include "core/Bootstrap.h"
#include "core/ToolManager.h"
#include "player/PlayerInfoForSocket.h"
#include "ui/shared.h"

// Offers a newer version, but not in the publisher's build (bZelphu) or to app store reviewers.
void GengXinPanel::CheckShow() {
  if (!CsvManager::_instance || Bootstrap::bZelphu ||
      PlayerInfoForSocket::_instance->CheckAppStoreShenhe())
    return;
  // versionStr is "…#1.2.0#link#link…", with the newest version and a link for each download.
  const std::vector<std::string_view> parts = config::Split(CsvManager::_instance->versionStr);
  if (parts.size() < 4) return;  // nothing new is announced, as in the text "0.0.0"
  const std::string_view newest = parts[1];
  if (ToolManager::CompareVersions(NetManager::version, newest) >= 0) return;
  ShowLinks(std::span(parts).subspan(2));
  descText.SetText("最新版本{}目前已经发布，当前版本：{}是否更新？更新地址如下：", newest,
                   NetManager::version);
  Show();
}

// Shows a button for each download that is switched on and made for this device.
void GengXinPanel::ShowLinks(std::span<const std::string_view> links) {
  constexpr int buttonCount = 4;
  enum { Caption, Address, Switch, Platform, FieldCount };  // of a link
  addresses.clear();
  for (int number = 1; number <= buttonCount; ++number) buttons[number].SetActive(false);
  for (const std::string_view link : links) {
    const std::vector<std::string_view> fields = config::Split(link, '|');
    if (fields.size() != FieldCount) continue;
    const bool isOn = fields[Switch] != "0", isForIphone = fields[Platform] == "ios";
    if (!isOn || isForIphone != Bootstrap::isIphone) continue;
    if (std::ssize(addresses) == buttonCount) return;
    addresses.emplace_back(fields[Address]);
    const Button& button = buttons[static_cast<int>(addresses.size())];
    button.SetText(std::string(fields[Caption]));
    button.SetActive(true);
  }
}

void GengXinPanel::OnLinkClick(int number) {
  OpenPage(addresses.at(number - 1));
}
