/*
 * Takes the player through a login by QR code: ShowErWeiMaImage displays the code, SetSaoMa asks
 * him to confirm on his phone, and SetSaoMaAgree sends the login.
 */
#include "login/WeChatSaoMaPanel.h"

#include "config/NetManager.h"
#include "core/ChannelSDK.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "core/WaitServerDataRet.h"
#include "engine/Stage.h"
#include "login/LoginTipsPanel.h"
#include "net/AppConst.h"

void WeChatSaoMaPanel::ShowErWeiMaImage(const std::string& value) {
  Stage::Get().pictures.Add("login code", ToolManager::FromBase64(value));
  Image_Image.SetPicture("login code");
  Text_TitleText.SetText("使用微信扫一扫登陆游戏");
  Show();
}

void WeChatSaoMaPanel::SetSaoMa() {
  Text_TitleText.SetText(TextManager::SetSize("扫码成功", 40) + "\n请在手机上确认登陆");
}

void WeChatSaoMaPanel::SetSaoMaAgree(const std::string& value) {
  Hide();
  LoginTipsPanel::Show("授权成功");
  WaitServerDataRet::Show();
  // The value received on confirmation serves as the token, and the SDK type marks it as a WeChat
  // login.
  NetManager::_instance->PostLoginInfo({.token = value, .sdkType = AppConst::SDK_TYPE_WX}, 0);
}
