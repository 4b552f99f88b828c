#pragma once

#include <nlohmann/json_fwd.hpp>
#include <optional>
#include <string>

#include "engine/Schedule.h"
#include "player/OfRole.h"
#include "sdk/NetUtils.h"

namespace Zelph {

// The interface to the publisher, for builds that he publishes: his code on the device, which has
// the login and web pages, and his backend, which records what players do and has settings,
// bulletins and gifts. Other builds only use it on one game server, which is open to the
// publisher's players, too.
class GmInf final : public SingletonMono<GmInf> {
 public:
  // Call it whenever the login screen opens. Forgets all earlier requests.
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
  // Handles an event of the device, by the name of its function. Unknown names are ignored.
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

  // --- What the backend has answered ---
  static std::optional<std::string> getConf(const std::string& key);
  // Returns 2 when there is a bulletin, else 1.
  static int getBulletinFlag();
  static std::string getBulletinContent();
  // The same for the bulletin of the player's server, but 0 when there is none.
  static int getServerBulletinFlag() { return serverBulletinFlag; }
  static std::string getServerBulletinTitle() { return serverBulletinTitle; }
  static std::string getServerBulletinContent() { return serverBulletinContent; }

 private:
  static void getServerBulletin();
  void Login();
  void OnLogin(const NetData& reply);
  void ShowBoard();  // shows the bulletins; when the player closes them, the guides begin

  static inline int serverBulletinFlag = 0;
  static inline std::string serverBulletinTitle, serverBulletinContent, adId;

  std::shared_ptr<const nlohmann::json> confs;
  Delay retry;
  float pause = 0;  // in seconds, before the next attempt to log in
  OfRole<bool> isBoardShown;
};

}  // namespace Zelph
