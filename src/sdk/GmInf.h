#pragma once

#include <nlohmann/json_fwd.hpp>
#include <optional>
#include <string>

#include "engine/Schedule.h"
#include "player/OfRole.h"
#include "sdk/NetUtils.h"

namespace Zelph {

// Calls the services of the publisher, for example to log the player in or to show advertisements.
// Only the client that the publisher distributes uses this class.
class GmInf final : public SingletonMono<GmInf> {
 public:
  // Call this when the login screen opens. It also cancels all open requests to the publisher.
  static void Begin();

  // --- The publisher's code on the device ---
  static void doQdLogin();
  static void doUserAge();
  static void onYWEnterGame(const std::string& sid, const std::string& nick);
  static void openWebviewUrl(const std::string& type);  // "0": user agreement, "1": privacy policy
  static void onGamePause();
  static void onExit();
  static void showInterstitialAd(const std::string& adId);
  static void showVideoAd(const std::string& adId);
  static bool showJoinQQ();
  static void joinQQ();
  static void Hear(std::string_view function, const std::string& argument);

  // --- Requests to the publisher's backend ---
  static void getGameConfs();
  static void doLogin(const std::string& uid, const std::string& sid);
  static void heartbeat();
  static void doSave(const std::string& userData);
  static void doTrace(const std::string& pointStr);
  static void dupRec(const std::string& dupId, const std::string& result,
                     const std::string& useTime);
  static void setPlayerInfo(const std::string& field, const std::string& value);
  static void doExchange(const std::string& code);

  // --- Replies of the backend ---
  static std::optional<std::string> getConf(const std::string& key);
  // Returns 2 if there is a notice for all servers, and 1 if there is none.
  static int getBulletinFlag();
  static std::string getBulletinContent();
  // Returns 2 if there is a notice for the player's own server, and 0 if there is none.
  static int getServerBulletinFlag() { return serverBulletinFlag; }
  static std::string getServerBulletinTitle() { return serverBulletinTitle; }
  static std::string getServerBulletinContent() { return serverBulletinContent; }

 private:
  static void getServerBulletin();
  void Login();
  void OnLogin(const NetData& reply);
  void TakeLogin(const nlohmann::json& login);
  void ShowBoard();  // shows the server's notice; the tutorial begins when it closes

  static inline int serverBulletinFlag = 0;
  static inline std::string serverBulletinTitle, serverBulletinContent, adId;

  std::shared_ptr<const nlohmann::json> confs;
  Delay retry;
  float pause = 0;  // seconds until the next attempt to log in
  OfRole<bool> isBoardShown;
};

}  // namespace Zelph
