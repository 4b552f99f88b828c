#include "player/PlayerInfoForSocket.h"

#include "config/NetManager.h"
#include "config/taskrows.h"
#include "core/Bootstrap.h"
#include "core/ChannelSDK.h"
#include "core/Main.h"
#include "core/Notifier.h"
#include "core/ToolManager.h"
#include "features/guide/YinDaoDramaManagers.h"
#include "features/realm/XianJieChangeManager.h"
#include "net/GlobleIPConfig.h"
#include "net/LogicModel.h"
#include "player/CharacterData.h"
#include "player/PlayerChange.h"
#include "player/gameparam.h"
#include "sdk/GmInf.h"
#include "ui/MyLauncher.h"
#include "ui/TipsTanKuangPanel.h"

namespace {

// Returns whether the publisher hears of this login in an edition that isn't his own. He only does
// so for one server of the App Store's edition, from a certain time on.
bool IsReportedToPublisher(int server) {
  constexpr int reportedServer = 1006, timeParameter = 8;  // the time is a game parameter
  return ToolManager::CheckAppStore() && server == reportedServer &&
         NetManager::_instance->ctime > GameParamNumber(timeParameter);
}

// Tells the game's publisher who has logged in, and on which server.
void LogInAtPublisher() {
  const int server = Varne::GlobleIPConfig::currentServerData.id;
  if (Bootstrap::bZelphu)  // in the publisher's own edition, players have accounts with him
    Zelph::GmInf::doLogin(Zelph::NATIVE_CONFIG::uid, std::to_string(server));
  else if (IsReportedToPublisher(server))  // without an account there, the character's id counts
    Zelph::GmInf::doLogin(std::to_string(PlayerInfoForSocket::_instance->actorID),
                          std::to_string(server));
}

// After a login, opens the notice board. The tutorial begins when the player closes it. When he
// returns from a ruin there is no notice board, so the tutorial continues at once.
void OpenNoticesOrTutorial(bool isBackFromRuin) {
  if (isBackFromRuin) {
    if (YinDaoDramaManagers::_instance) YinDaoDramaManagers::_instance->EnterYinDao();
  } else if (!Bootstrap::bZelphu) {  // the publisher's edition waits for the publisher's notice
    LogicModel::Instance->CacheShowNotice();
  }
}

}  // namespace

// Called when the main scene opens: after a login, and when the player returns from a ruin.
void PlayerInfoForSocket::EnterGameDeal() {
  const bool isBackFromRuin = isEnterGame;  // otherwise he has just logged in
  isEnterGame = true;
  LogInAtPublisher();
  constexpr int hasEntered = 4;
  SubmitRole(hasEntered);

  // Shows what the server has reported before the game scene was there. The functions "Clear..." do
  // so, too: they show what the client has kept until now, and then forget it.
  LogicModel& model = *LogicModel::Instance;
  Notifier::Notify(PlayerChange::FriendRequests);
  model.CacheLevelRewardShow();
  OpenNoticesOrTutorial(isBackFromRuin);
  model.ClearSTocIsNewDayChacheData();
  model.ClearSTocActiveMenPaiXianYuanChacheData();
  for (const auto& [chain, item] : taskItemDic) item->AutoSubmit();
  // Shows the mortal or the immortal world, depending on where the player is.
  if (XianJieChangeManager::_instance) XianJieChangeManager::_instance->CheckChangJing();
}

// Tells the channel's SDK about the player's character. `submitType` says what he has just done.
void PlayerInfoForSocket::SubmitRole(int submitType) const {
  if (actorID <= 0 || playerName.empty() || !character01 || character01->lv <= 0) return;
  const ServerConfigData& server = Varne::GlobleIPConfig::currentServerData;
  ChannelSDK::SubmitRole({.serverId = std::to_string(server.id),
                          .serverName = server.serverName,
                          .roleId = std::to_string(actorID),
                          .roleLevel = std::to_string(character01->lv),
                          .roleName = playerName,
                          .partyName = std::to_string(menpaiId),  // the sect's id, not its name
                          .vipLevel = std::to_string(vipLevel),
                          .balance = std::to_string(diamond),
                          .createTime = std::to_string(chushengTime)},
                         submitType);
}

// Only a test uses it.
void PlayerInfoForSocket::CheckZhiyin() {
  if (zhiyinStep == ZhiYinStep::StepNone)
    MyLauncher::Show("XinShouYinDaoPanel");
  else if (zhiyinStep != ZhiYinStep::Step04)
    MyLauncher::Show("ZhiYinPanel");
}

// Returns whether the play-time limit for minors lets the player play now. If not, tells him why.
// A player of unknown age counts as a minor. `newtime` is his play time today, or 0 if unchanged.
bool PlayerInfoForSocket::IsPlayerDayTime(int newtime) {
  if (bShiMing && ZhenShiYear == PlayerYearState::OK) return true;
  const auto refuse = [](const std::string& reason) {
    TipsTanKuangPanel::Show(TipsShowMethod::BanbenHaoGuoDi, "登陆错误", reason);
    return false;
  };
  // On the login screen, where the server doesn't tell the time, GetCurrentTime() estimates it.
  const DateTime now = DateTime::InChina(Main::_instance->GetCurrentTime());
  const int day = now.DayOfWeek();
  const bool isWeekend = day == 5 || day == 6 || day == 0;  // from Friday to Sunday
  if (!isWeekend || now.hour != 20)                         // only from 20:00 to 21:00
    return refuse("应于国家新闻出版署通知，每周五、六、日20：00-21：00，未成年玩家方可进行游戏");

  constexpr int longestPlay = 3600;  // an hour
  if (newtime != 0) PlayerDayTime = newtime;
  if (PlayerDayTime < longestPlay) return true;
  // This text still names the limits of an earlier law, which allowed more than an hour.
  return refuse("未满18周岁玩家每日只能进行1.5小时游戏，周末可进行3小时，当前已进行:" +
                ToolManager::GetCommonTimeStateStr(PlayerDayTime));
}
