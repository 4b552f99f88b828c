#pragma once

#include "core/ChannelSDK.h"
#include "ui/OlderPanel.h"

// The login screen: first the ways to log in, then the account, the chosen server and the way into
// the game.
class LoginPanel final : public OlderPanel<LoginPanel> {
 public:
  // An account that an SDK logged in before this screen could pass it on. It is posted once.
  static inline std::optional<SDKUser> loginedUser;

  void InitLogin();  // once the tables are loaded
  void ShowLoginChosenPanel();
  void ShowLoginFinshPanel();
  void SetLoginInfoBtn(const std::string& text);
  void SerCurrentServerBtnText(const std::string& text);
  void LoginShow16Or18();
  void SetFalsePanelForLoadingRes();

  void StartEnterGame();  // connects to the chosen server and enters the game
  void LoadGame();
  void ShowCreat();  // there is no character on this server yet
  void OnZhuxiaoBtnClick();
  void OnEnterGameBtnClick();
};
