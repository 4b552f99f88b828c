#include <ctime>

#include "core/Main.h"
#include "core/scenes.h"
#include "engine/Log.h"
#include "engine/Schedule.h"
#include "engine/Stage.h"
#include "net/LogicModel.h"
#include "protocol/dungeon.h"
#include "protocol/partner.h"
#include "ui/SureDialoguePanel.h"

namespace {

// Returns for how long an account is banned. A negative number of seconds means forever.
std::string BanText(int seconds) {
  if (seconds < 0) return "永久封停";
  std::string text = "封停";
  if (const int days = seconds / 86400) text += fmt::format("{}天", days);
  if (const int hours = seconds / 3600 % 24) text += fmt::format("{}小时", hours);
  if (const int minutes = seconds / 60 % 60) text += fmt::format("{}分钟", minutes);
  return text;
}

constexpr char mustLeave[] = "beiTiXiaXian";  // the key of the question in AskToLeave
void AskToLeave(const std::string& title, const std::string& text);

// Asks again if the question of AskToLeave disappears before the player has left. A new scene or
// another question can remove it, and neither reports that, so this looks again and again.
void WatchQuestion(const std::string& title, const std::string& text, int timesMissed = 0) {
  constexpr float secondsBetweenLooks = 0.4f;
  constexpr int mostMissed = 5;  // 2 seconds: he may be leaving, or answering another question
  const auto look = [=] {
    if (Stage::Get().scenes.Active() == loginScene) return;  // he has left
    if (SureDialoguePanel::Asks(mustLeave)) return WatchQuestion(title, text);
    const bool isDialogDestroyed = !SureDialoguePanel::_instance;  // by a new scene
    const int missed = timesMissed + 1;
    if (isDialogDestroyed || missed == mostMissed) return AskToLeave(title, text);
    WatchQuestion(title, text, missed);
  };
  After(secondsBetweenLooks, {LogicModel::Instance.Get(), look});
}

// Asks the player to leave the game, until he does.
void AskToLeave(const std::string& title, const std::string& text) {
  SureDialoguePanel::Show(title, text, mustLeave);
  WatchQuestion(title, text);
}

}  // namespace

Request LogicModel::CTosHeartBeat() {
  Log::Info("CTosHeartBeat:{}", DateTime::InChina(time(nullptr)).Text());
  return Send(TosHeartBeat{});
}

void LogicModel::STocHeartBeat(const TocHeartBeat& reply) {
  Main::_instance->SetGameServerTime(reply.gameTime);
}

// The server throws the player out of the game. Tells him why.
void LogicModel::STocUserKicked(const TocUserKicked& reply) {
  Main::m_bIsOtherLogin = true;  // keeps the game from offering to reconnect
  Main::_instance->bstarttimer_reconnet = false;
  switch (reply.type) {
    case VQKickedType_GMFORBID:
      return AskToLeave("封号处理",
                        fmt::format("由于您的数据异常，GM对您进行了{}处理！",
                                    BanText(reply.params.empty() ? 0 : reply.params[0])));
    case VQKickedType_OTHERLOGIN:
      return AskToLeave("登陆失效", "您在其它设备上登陆了该账号，登陆失效了，请重新登陆！");
    case VQKickedType_BEKICKED:
      break;  // rootType says why
  }
  enum { ByGameMaster, OutsideHours, TooLongToday };
  switch (reply.rootType) {
    case ByGameMaster:
      return AskToLeave("被踢下线", "为了保证您的数据安全，GM暂时先让您下线了，请稍后再登陆游戏！");
    case OutsideHours:
      return AskToLeave(
          "防沉迷系统",
          "根据国家未成年防沉迷系统，由于您未满18岁，只有在周五、周六周日或者国家法定节假日的"
          "20点-21点期间内才能进行游戏。现在已经不是规定时间内，请下线休息！");
    case TooLongToday:
      return AskToLeave(
          "防沉迷系统",
          "根据国家未成年防沉迷系统，由于您未满18岁，周末每天只能游戏3小时。您今天已经达到"
          "游戏时长上限，请下线休息！");
  }
}
