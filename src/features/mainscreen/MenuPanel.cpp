/*
 * Builds the system menu and the actions behind its buttons. Most buttons open another panel or a
 * web page straight from their declaration, and the handlers below serve those that must first
 * decide something or do more than one step. What depends on the player or on the server's
 * addresses is set anew in UpdateShow, while OnFirstFrame makes the choices that depend on
 * bZelphu. ZhuXiao lies outside the unnamed namespace because other files call it.
 */
#include "features/mainscreen/MenuPanel.h"

#include "config/NetManager.h"
#include "core/Bootstrap.h"
#include "core/MessageManger.h"
#include "engine/Device.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Stage.h"
#include "features/mainscreen/mainscreen.h"
#include "sdk/GmInf.h"
#include "sdk/playersgroup.h"
#include "ui/SinglePanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"
#include "ui/shared.h"

namespace {

// The system menu, with buttons for notices, mail, settings, logging out and the like.
class MenuPanel final : public SinglePanel<MenuPanel> {
 public:
  void UpdateShow() override;

 private:
  void OnFirstFrame() override;
  void OpenInstead(const char* panel);
  void OnDuihuanBtnClick();
  void OnExitBtnClick();
  void OnfuzhiBtnClick();
  void OnScreenToolClick();

  Label infoText{this, "Text"};
  Button gonggaoBtn{this, "btnList/gonggaoBtn", [] { MyLauncher::Show("GonggaoPanel"); }, "公告"};
  Button paihangBtn{this, "btnList/paihangBtn", [] { MyLauncher::Show("PaihangPanel"); }, "排行"};
  Button emailBtn{this, "btnList/emailBtn", [this] { OpenInstead("EmailPanel"); }, "邮件"};
  Image tipsIcon{this, "btnList/emailBtn/TipsIcon"};
  Button settingBtn{this, "btnList/settingBtn", [this] { OpenInstead("VolumnPanel"); }, "设置"};
  Button duihuanBtn{this, "btnList/duihuanBtn", &MenuPanel::OnDuihuanBtnClick, "兑换"};
  Button helpBtn{this, "btnList/helpBtn",
                 [] {
                   // The tap itself deletes nothing. It only asks, and passes on the key of the
                   // action to confirm.
                   SureDialoguePanel::Show("清号重来", "是否清号重新来过，当前的数据将会全部清除！",
                                           "qinghao");
                 },
                 "清号重来"};
  // The address is read at the tap, so it may arrive after the panel was created.
  Button tiebaBtn{this, "tiebaBtn", [] { OpenPage(NetManager::_instance->tiebaUrl); }, "贴吧"};
  Button buluoBtn{this, "buluoBtn", [] { OpenPage(NetManager::_instance->buluoUrl); }, "部落"};
  Button joinqqQun{this, "joinqqQun", JoinPlayersGroup, "加入玩家群"};
  Button fuzhiBtn{this, "fuzhiBtn", &MenuPanel::OnfuzhiBtnClick, "复制ID"};
  Button xieyiBtn{this, "xieyiBtn", [] { OpenPage(NetManager::host + "guide/fuwutiaokuan/"); },
                  "用户协议"};
  Button exitBtn{this, "Button", &MenuPanel::OnExitBtnClick, "退出游戏"};
  Button screenTool{this, "screenTool", &MenuPanel::OnScreenToolClick, "截图"};
};

void MenuPanel::OnFirstFrame() {
  if (!Bootstrap::bZelphu) return;
  // UpdateShow never switches these two buttons on, so a later refresh can't bring them back.
  buluoBtn.SetActive(false);
  tiebaBtn.SetActive(false);
  joinqqQun.SetActive(Zelph::GmInf::showJoinQQ());
}

// Shows the menu. While an app store reviews the game, the links to the players' communities are
// hidden, except for the one to the forum (tiebaBtn).
void MenuPanel::UpdateShow() {
  if (NetManager::_instance->tiebaUrl.empty()) tiebaBtn.SetActive(false);
  if (NetManager::_instance->buluoUrl.empty()) buluoBtn.SetActive(false);
  infoText.SetText("ID：{}，版本号：{}", Player().actorID, NetManager::version);
  tipsIcon.SetActive(Player().mailTipsNum > 0);
  screenTool.SetActive(Player().gmFlag != 0);  // only for game masters
  const bool isReviewed = Player().CheckAppStoreShenhe();
  // During the review, this button opens a guide to the game instead of the page for gift codes.
  duihuanBtn.SetText(isReviewed ? "攻略" : "兑换");
  if (!isReviewed) return;
  buluoBtn.SetActive(false);
  joinqqQun.SetActive(false);
}

void MenuPanel::OpenInstead(const char* panel) {
  // Closes the menu first, so that it isn't left open along with the new panel. Notices and
  // rankings leave it open.
  Hide();
  MyLauncher::Show(panel);
}

void MenuPanel::OnDuihuanBtnClick() {
  // Must test the same condition as the caption in UpdateShow, and before gmFlag, so that game
  // masters get the guide during a review, too. Otherwise, a gmFlag of 1 opens GMpanel, and 0
  // opens CdkeyPanel.
  if (Player().CheckAppStoreShenhe()) return MyLauncher::Show("GongnuePanel");
  MyLauncher::Show(Player().gmFlag > 0 ? "GMpanel" : "CdkeyPanel");
}

void MenuPanel::OnExitBtnClick() {
  // Here the SDK takes over the whole exit, without the game's own question.
  if (Bootstrap::bZelphu) return Zelph::GmInf::onExit();
  SureDialoguePanel::Show("退出", "确定退出游戏吗？", "zhuxiao");
}

void MenuPanel::OnfuzhiBtnClick() {
  Device::CopyText(std::to_string(Player().actorID));
  MessageManger::Show("复制成功！");
}

void MenuPanel::OnScreenToolClick() {
  // The name is fixed, so every picture goes to the same path.
  const std::string path = Files::DataFolder() + "Screenshot.png";
  Stage::Get().SavePicture(path);
  Log::Info("{}", path);
}

}  // namespace

void ZhuXiao() {
  SureDialoguePanel::ZhuxiaoRightNow(0.5f);
  Bootstrap::bZelphuChangeAccount = true;
}

void RegisterMenuPanel() {
  // The status bar can show this title, as its 6 bytes in UTF-8 are within the 15 that PagesAbove
  // accepts.
  MyLauncher::Add<MenuPanel>("MenuPanel", "系统");
}
