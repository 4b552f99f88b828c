// Panels to transfer payments or progress from an older server. Nothing opens them yet.

#include "config/NetManager.h"
#include "config/columns.h"
#include "core/Bootstrap.h"
#include "core/Main.h"
#include "core/MessageManger.h"
#include "core/ToolManager.h"
#include "features/welfare/welfare.h"
#include "http/oldsaves.h"
#include "login/texts.h"
#include "net/AppConst.h"
#include "net/GlobleIPConfig.h"
#include "ui/Dropdown.h"
#include "ui/SinglePanel.h"
#include "ui/SureDealPanel.h"
#include "ui/screen.h"

using config::Trim;

namespace {

enum Servers { First = 1001, OldZoneOne = 2001, Second = 1002, Third = 1003 };
constexpr int oldServers[] = {First, OldZoneOne, Second};

std::string NameOf(int server) {
  const auto known = AppConst::serverConfigData.find(server);
  if (known == AppConst::serverConfigData.end()) return std::to_string(server);
  const ServerConfigData& row = known->second;
  return fmt::format("{}{}区 {}", Trim(ToolManager::GetApplicationName(row.applicationType)),
                     row.index, row.serverName);
}

int ThisServer() {
  return Varne::GlobleIPConfig::currentServerData.id;
}

// The panel where a player gets points for a shop, because he has paid money on an older server.
class SorvaneZhuanyi final : public SinglePanel<SorvaneZhuanyi> {
 public:
  void UpdateShow() override {
    if (ThisServer() == Second) timeText.SetText("");
    if (ThisServer() != Third) return;
    timeText.SetText("剩余转移倒计时：{}",
                     ToolManager::DaysHoursMinutes(std::max(SecondsLeft(), 0)));
  }

 private:
  void OnCreate() override {
    std::vector<std::string> names;
    for (const int server : oldServers)
      if (server == First || ThisServer() != Second) names.push_back(NameOf(server));
    typeChoose.SetOptions(names);
  }
  void OnSecond() override { UpdateShow(); }
  static int SecondsLeft() {
    constexpr int open = 3 * 24 * 3600;
    const int now = Main::_instance ? Main::_instance->GetGameServerTime() : 0;
    return Player().serverstarttime + open - now;
  }
  // Returns whether the time for transfers is over, and tells the player if it is.
  static bool IsTooLate() {
    if (SecondsLeft() >= 0) return false;
    MessageManger::Show("已超过赞助转移时间！");
    return true;
  }
  void OnLingquBtnClick() {
    if (IsTooLate()) return;
    if (Trim(nameInput.GetText()) != "确认转移") return MessageManger::Show("请输入后再进行操作！");
    SureDealPanel::Show("zhuanyi", {this, &SorvaneZhuanyi::DealSure});
  }
  // Requests points for what the player has paid on an older server. Only two servers give points:
  // Second for payments on First, and Third for those on the old server that he has chosen.
  void DealSure() {
    if (IsTooLate()) return;
    const int chosen = typeChoose.Chosen();
    if (chosen < 0 || chosen >= std::ssize(oldServers))
      return MessageManger::Show("区服参数选择错误！");
    if (ThisServer() != Second && ThisServer() != Third) return;
    constexpr int anyRole = 0;
    const int oldServer = ThisServer() == Second ? First : oldServers[chosen];
    OldSaves::PostZanZhuZhuanyi(anyRole, oldServer);
  }

  Label timeText{this, "timeText"};
  Dropdown typeChoose{this, "typeChoose"};
  Input nameInput{this, "nameInput", &SorvaneZhuanyi::OnLingquBtnClick, "请输入“确认转移”"};
  Button lingquBtn{this, "Button", &SorvaneZhuanyi::OnLingquBtnClick, "转移"};
};

// The panel where the player transfers all progress of an old account to the present one.
class LaoHaoZhuanYiPanel final : public SinglePanel<LaoHaoZhuanYiPanel> {
 private:
  struct Area {
    const char* name;
    SeverPlatForm platform;
  };
  static std::vector<Area> Areas() {
    if (Bootstrap::isIphone) return {{"苹果区", SeverPlatForm::Iphone}};
    return {{"仙界", SeverPlatForm::Android},
            {"人间", SeverPlatForm::Android02},
            {"玄界", SeverPlatForm::Android03},
            {"青城山下", SeverPlatForm::Android04}};
  }

  void OnCreate() override {
    std::vector<std::string> names;
    for (const Area& area : Areas()) names.emplace_back(area.name);
    typeChoose.SetOptions(names);
    nameInput.SetMask(TextField::Mask::Password);
  }
  // Logs in to the player's old account. The role that is saved there replaces his present one.
  void OnLingquBtnClick() {
    const std::vector<Area> areas = Areas();
    const int chosen = typeChoose.Chosen();
    if (chosen < 0 || chosen >= std::ssize(areas)) return MessageManger::Show("区服参数选择错误！");
    constexpr size_t shortest = 6;
    const std::string account(Trim(actorIDInput.GetText())), password(Trim(nameInput.GetText()));
    if (LengthOf(account) < shortest) return MessageManger::Show("账号长度必须大于6位");
    if (LengthOf(password) < shortest) return MessageManger::Show("密码长度必须大于6位");
    OldSaves::PostZhuanYiDataLoginInfo(areas[chosen].platform, account, password, "account/login");
  }

  Dropdown typeChoose{this, "typeChoose"};
  Input actorIDInput{this, "actorIDInput", "旧账号"};
  Input nameInput{this, "nameInput", &LaoHaoZhuanYiPanel::OnLingquBtnClick, "旧密码"};
  Button lingquBtn{this, "Button", &LaoHaoZhuanYiPanel::OnLingquBtnClick, "转移"};
};

}  // namespace

void RegisterTransfers() {
  MyLauncher::Add<SorvaneZhuanyi>("SorvaneZhuanyi", "赞助转移");
  MyLauncher::Add<LaoHaoZhuanYiPanel>("LaoHaoZhuanYiPanel", "老号转移");
}
