#pragma once

#include <nlohmann/json_fwd.hpp>
#include <optional>
#include <string>

#include "engine/Schedule.h"
#include "player/OfRole.h"
#include "sdk/NetUtils.h"

namespace Zelph {

// The publisher's side of a publisher's build: its login and web pages on the device, and its
// backend, which hears of a player's way and gives settings, bulletins and gifts. In other builds
// nobody asks for it but one server of a store.
class GmInf final : public SingletonMono<GmInf> {
 public:
  // Once the login is there, also after a logout: whatever was asked before is over.
  static void Begin();

  // --- The device ---
  static void doQdLogin();
  static void doUserAge();
  static void onYWEnterGame(const std::string& sid, const std::string& nick);
  static void openWebviewUrl(const std::string& type);  // "0" agreement, "1" privacy
  static void onGamePause();
  static void onExit();
  static void showInterstitialAd(const std::string& adId);
  static void showVideoAd(const std::string& adId);
  static bool showJoinQQ();
  static void joinQQ();
  // What it tells the game, by the name of a function. Other names are ignored.
  static void Hear(std::string_view function, const std::string& argument);

  // --- The backend ---
  static void getGameConfs();
  static void doLogin(const std::string& uid, const std::string& sid);
  static void heartbeat();
  static void doSave(const std::string& userData);
  static void doTrace(const std::string& pointStr);
  static void dupRec(const std::string& dupId, const std::string& result,
                     const std::string& useTime);
  static void setPlayerInfo(const std::string& field, const std::string& value);
  static void doExchange(const std::string& code);

  // --- What it gave ---
  static std::optional<std::string> getConf(const std::string& key);
  // 2 when there is a bulletin, 1 when not, and 0 while nobody knows.
  static int getBulletinFlag();
  static std::string getBulletinContent();
  static int getServerBulletinFlag() { return serverBulletinFlag; }
  static std::string getServerBulletinTitle() { return serverBulletinTitle; }
  static std::string getServerBulletinContent() { return serverBulletinContent; }

 private:
  static void getServerBulletin();
  void Login();
  void OnLogin(const NetData& reply);
  void ShowBoard();  // closing it begins the player's guides

  static inline int serverBulletinFlag = 0;
  static inline std::string serverBulletinTitle, serverBulletinContent, adId;

  std::shared_ptr<const nlohmann::json> confs;
  Delay retry;
  float pause = 0;  // before the next try to log in
  OfRole<bool> isBoardShown;
};

}  // namespace Zelph
