#pragma once

#include <string>

// What the device says of a publisher's build.
struct NATIVE_CONFIG {
  static inline std::string qd;  // the store
};

namespace Zelph {

// The publisher's side of a publisher's build: its login, its web pages, its bulletins, and the
// reports that it wants of a player's way.
class GmInf {
 public:
  static void doQdLogin();
  static void doUserAge();
  static void onYWEnterGame(const std::string& sid, const std::string& nick);
  static void openWebviewUrl(const std::string& type);  // "0" agreement, "1" privacy
  static void onExit();
  static bool showJoinQQ();
  static void joinQQ();

  // 2 when there is a bulletin, 1 when not.
  static int getBulletinFlag();
  static std::string getBulletinContent();
  static int getServerBulletinFlag();
  static std::string getServerBulletinTitle();
  static std::string getServerBulletinContent();

  static void doLogin(const std::string& uid, const std::string& sid);
  static void doTrace(const std::string& point);
  static void dupRec(const std::string& dupId, const std::string& result,
                     const std::string& useTime);
  static void setPlayerInfo(const std::string& field, const std::string& value);
  static void doExchange(const std::string& code);
};

}  // namespace Zelph
