#pragma once

#include <optional>

#include "core/ChannelSDK.h"
#include "engine/Schedule.h"
#include "ui/SinglePanel.h"

// The login screen. After the login it shows the chosen server and the button to enter.
class LoginPanel final : public SinglePanel<LoginPanel> {
 public:
  // An SDK may log in an account before the tables are loaded. The account waits here until then.
  static inline std::optional<SDKUser> loginedUser;
  void PostLoginedUser();  // sends it to the account service

  void InitLogin();  // call it when the tables are loaded
  void ShowLoginChosenPanel();
  void ShowLoginFinshPanel();
  void SetLoginInfoBtn(const std::string& text);
  void SerCurrentServerBtnText(const std::string& text);
  void LoginShow16Or18();
  void SetFalsePanelForLoadingRes();
  void ShowShimingBtn(bool isShown);

  void OnZhuxiaoBtnClick();
  void OnEnterGameBtnClick();
  static void StartEnterGame();  // connects to the chosen server and enters the game
  static void LoadGame();
  void ShowCreat();  // for players without a character on this server

 private:
  void OnCreate() override;
  void OnFirstFrame() override;

  void CheckSdkLogin();
  void RefreshGridLayout();
  void LocalLogin();
  bool MayEnterGame();
  void OnLoginChosenBtnClick(const std::string& name);
  void OnToggleValueChanged(bool on);
  void OnShimingBtnClick();
  void OnGonggaoBtnClick();
  void OnXieyiBtnClick(int type);
  void OnBeianBtnClick();

  Label tipsText{this, "tipsText"};
  Group xuke01{this, "xuke01"};
  Group xuke02{this, "xuke02"};
  Button tips16{this, "tips16", [] { MyLauncher::Show("ShiLingTiShiPanel"); }, "16+"};
  Group tips18{this, "tips18"};
  Button beianBtn{this, "beianBtn", &LoginPanel::OnBeianBtnClick, "备案信息"};
  Button shimingBtn{this, "shimingBtn", &LoginPanel::OnShimingBtnClick, "实名"};
  Group xiufuBtn{this, "xiufuBtn"};

  Group loginChoseShowPanel{this, "loginChoseShowPanel"};
  Button shenheLoginBtn{this, "loginChoseShowPanel/shenheLoginBtn",
                        [this] { OnLoginChosenBtnClick("shenheLoginBtn"); }, "登录"};
  Group _gridLayoutGroup{this, "loginChoseShowPanel/methods"};
  Button accLoginBtn{this, "loginChoseShowPanel/methods/accLoginBtn",
                     [this] { OnLoginChosenBtnClick("accLoginBtn"); }, "账号"};
  Button qqLoginBtn{this, "loginChoseShowPanel/methods/qqLoginBtn",
                    [this] { OnLoginChosenBtnClick("qqLoginBtn"); }, "QQ"};
  Button wxLoginBtn{this, "loginChoseShowPanel/methods/wxLoginBtn",
                    [this] { OnLoginChosenBtnClick("wxLoginBtn"); }, "微信"};

  Group loginFinishPanel{this, "LoginFinshBG"};
  Label versionText{this, "LoginFinshBG/Text"};
  Label resVersionText{this, "LoginFinshBG/resVersion"};
  Label loginInfoText{this, "LoginFinshBG/LgoinfInfoBtn/Text"};
  Button chosenServerBtn{this, "LoginFinshBG/currentBtn",
                         [] { MyLauncher::Show("ChosenServerPanel"); }};
  Label currentServerText{this, "LoginFinshBG/currentBtn/Text"};
  Label lineText{this, "LoginFinshBG/currentBtn/Text/line"};
  Button enterGameBtn{this, "LoginFinshBG/Button", &LoginPanel::OnEnterGameBtnClick, "进入游戏"};
  Button zhuxiaoBtn{this, "LoginFinshBG/changeUIBtn", &LoginPanel::OnZhuxiaoBtnClick, "换号"};
  Button gonggaoBtn{this, "LoginFinshBG/gonggaoBtn", &LoginPanel::OnGonggaoBtnClick, "公告"};
  Toggle toggoleChose{this, "LoginFinshBG/Toggle", &LoginPanel::OnToggleValueChanged,
                      "已阅读并同意"};
  Button xieyiBtn{this, "LoginFinshBG/xieyiBtn", [this] { OnXieyiBtnClick(0); }, "《用户协议》"};
  Button yinsiBtn{this, "LoginFinshBG/yinsiBtn", [this] { OnXieyiBtnClick(1); }, "《隐私政策》"};

  Delay clickPause;           // after a tap on beianBtn
  bool mayPostLogin = false;  // the tables are loaded, so the player can log in
};
