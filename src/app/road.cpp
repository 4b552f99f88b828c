/*
 * Plays the first session of a new player as a chain of steps on one Walk, from the privacy policy
 * to the reward of the first fight. The steps are joined with &&, so the first that fails skips
 * all later ones, and main turns the false result into exit code 1. Each stage begins on the
 * screen where the one before has ended, so their order can't change.
 */
#include "app/road.h"

#include "core/scenes.h"
#include "engine/Stage.h"
#include "engine/Walk.h"
#include "player/PlayerInfoForSocket.h"

namespace {

// Both end with a slash, so that the name of a child can be appended directly.
const std::string login = "Pages/LoginPanel/", account = "Dialogs/BrennicPanel/";

// The first start: accepts the privacy policy and waits until the data is unpacked.
bool Begin(Walk& walk) {
  return walk.Shows("Dialogs/NewYinSiPanel") && walk.Rest(0.5f) && walk.Save("00-consent") &&
         walk.Tap("Dialogs/NewYinSiPanel/#sureBtn") && walk.Rest(1.5f) && walk.Save("00-splash") &&
         walk.Shows("Pages/LoadingResPanel") && walk.Save("00-unpacking") &&
         walk.Shows(login + "loginChoseShowPanel/shenheLoginBtn") && walk.Rest(3) &&
         walk.Save("01-start");
}

// Creates a guest account and logs in.
bool LogIn(Walk& walk) {
  return walk.Tap(login + "loginChoseShowPanel/shenheLoginBtn") && walk.Save("02-account") &&
         walk.Tap(account + "shiwanBtn") && walk.Tap("Dialogs/YouKeShiWanPanel/goonBtn") &&
         walk.Rest(1) && walk.Tap(account + "input/sureBtn") &&
         walk.Shows("Dialogs/LoginGongGaoPanel") && walk.Rest(0.5f) && walk.Save("03-notice") &&
         walk.Tap("Dialogs/LoginGongGaoPanel/sureBtn");
}

bool ProveAge(Walk& walk) {
  const std::string form = "Dialogs/ShiMingRenZhengPanel/form/";
  return walk.Type(form + "userName", "云中君") &&
         walk.Type(form + "password", "110101199003074514") && walk.Save("04-real-name") &&
         walk.Tap(form + "sureBtn");
}

bool MakeCharacter(Walk& walk) {
  const std::string panel = "Pages/CreateCharacterPanel/Bg/";
  // Here the steps are negated and joined with ||, which also stops at the first failure, but lets
  // the function go on to the monologue after success.
  if (!walk.Tap(login + "LoginFinshBG/Toggle") || !walk.Rest(1) || !walk.Save("05-server") ||
      !walk.Tap(login + "LoginFinshBG/Button") || !walk.Tap(panel + "nameInput/Button") ||
      !walk.Save("06-character") || !walk.Tap(panel + "startBtn"))
    return false;
  const std::string next = "Pages/DramaStartGame/btnPanel/btn";
  if (!walk.Shows(next) || !walk.Save("07-monologue")) return false;
  constexpr int linesOfMonologue = 9;
  // One tap for each line. If the monologue gets longer or shorter, the number has to follow, or
  // the road stops here or in the wait for the game scene.
  for (int line = 0; line < linesOfMonologue; ++line)
    if (!walk.Tap(next)) return false;
  return true;
}

// Taps twice for each line of the tutorial: first to see the whole line at once, then to go on.
bool HearGuide(Walk& walk) {
  const std::string next = "Details/YinDaoDramaPanel/nextBtn";
  // Makes four taps in all. The picture is taken once, between the two taps of the first line,
  // when its text is complete.
  for (int line = 0; line < 2; ++line)
    if (!walk.Tap(next) || (line == 0 && !walk.Save("09-guide")) || !walk.Tap(next)) return false;
  return walk.Shows("Notices/TipsYinDaoPanel/frame");
}

// Watches the first fight to its end. Returns false if something doesn't appear in time.
bool Fight(Walk& walk) {
  // A new character has no experience yet, so any amount above zero shows that the reward has
  // arrived.
  const auto isRewarded = [] { return PlayerInfoForSocket::_instance->exp > 0; };
  return walk.Tap("Dialogs/GonggaoPanel/sureBtn") && HearGuide(walk) &&
         walk.Shows("Ground/CombatPanel/CombatShowList/EnemyCharacters/EnemyCharacter01") &&
         walk.Save("10-fight") && walk.Until("the end of the first fight", isRewarded, 120) &&
         walk.Rest(0.5f) && walk.Save("11-reward");
}

}  // namespace

bool GoMainRoad(Walk& walk) {
  // The last tap of the monologue is the end of MakeCharacter, so the change of scene has to be
  // awaited before the picture. The condition asks the Stage for the active scene anew at each
  // call.
  return Begin(walk) && LogIn(walk) && ProveAge(walk) && MakeCharacter(walk) &&
         walk.Until("the game scene", [] { return Stage::Get().scenes.Active() == gameScene; }) &&
         walk.Rest(1) && walk.Save("08-game") && Fight(walk);
}
