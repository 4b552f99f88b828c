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

void LogInAtPublisher() {
  constexpr int since = 8, sharedServer = 1006;
  const PlayerInfoForSocket& player = *PlayerInfoForSocket::_instance;
  const int server = Varne::GlobleIPConfig::currentServerData.id;
  if (Bootstrap::bZelphu)
    Zelph::GmInf::doLogin(Zelph::NATIVE_CONFIG::uid, std::to_string(server));
  else if (server == sharedServer && ToolManager::CheckAppStore() &&
           NetManager::_instance->ctime > GameParamNumber(since))
    Zelph::GmInf::doLogin(std::to_string(player.actorID), std::to_string(server));
}

}  // namespace

void PlayerInfoForSocket::EnterGameDeal() {
  Notifier::Notify(PlayerChange::FriendRequests);
  LogicModel::Instance->CacheLevelRewardShow();
  // After a login, isEnterGame is still false here. Then the notice board opens, and the tutorial
  // begins when the player closes it. When he returns from a ruin, isEnterGame is already true. He
  // sees no notice board then, so the tutorial continues at once.
  if (!isEnterGame && !Bootstrap::bZelphu) LogicModel::Instance->CacheShowNotice();
  if (isEnterGame && YinDaoDramaManagers::_instance) YinDaoDramaManagers::_instance->EnterYinDao();
  LogicModel::Instance->ClearSTocIsNewDayChacheData();
  LogInAtPublisher();
  isEnterGame = true;
  LogicModel::Instance->ClearSTocActiveMenPaiXianYuanChacheData();
  constexpr int hasEntered = 4;
  SubmitRole(hasEntered);
  for (const auto& [chain, item] : taskItemDic) item->AutoSubmit();
  if (XianJieChangeManager::_instance) XianJieChangeManager::_instance->CheckChangJing();
}

void PlayerInfoForSocket::SubmitRole(int submitType) const {
  if (actorID <= 0 || playerName.empty() || !character01 || character01->lv <= 0) return;
  const ServerConfigData& server = Varne::GlobleIPConfig::currentServerData;
  ChannelSDK::SubmitRole({.serverId = std::to_string(server.id),
                          .serverName = server.serverName,
                          .roleId = std::to_string(actorID),
                          .roleLevel = std::to_string(character01->lv),
                          .roleName = playerName,
                          .partyName = std::to_string(menpaiId),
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

// Returns whether the play-time limit for minors lets the player play now, and tells him if it
// doesn't. A player whose age is unknown counts as a minor. `newtime` says how many seconds he has
// played today, or is 0 if there is no news.
bool PlayerInfoForSocket::IsPlayerDayTime(int newtime) {
  if (bShiMing && ZhenShiYear == PlayerYearState::OK) return true;
  const auto refuse = [](const std::string& reason) {
    TipsTanKuangPanel::Show(TipsShowMethod::BanbenHaoGuoDi, "登陆错误", reason);
    return false;
  };
  // The server only tells the time to players in the game. On the login screen, GetCurrentTime()
  // estimates the time.
  const DateTime now = DateTime::InChina(Main::_instance->GetCurrentTime());
  const int day = now.DayOfWeek();
  const bool isWeekend = day == 5 || day == 6 || day == 0;  // from Friday to Sunday
  if (!isWeekend || now.hour != 20)
    return refuse("应于国家新闻出版署通知，每周五、六、日20：00-21：00，未成年玩家方可进行游戏");

  constexpr int longestPlay = 3600;
  if (newtime != 0) PlayerDayTime = newtime;
  return PlayerDayTime < longestPlay ||
         refuse("未满18周岁玩家每日只能进行1.5小时游戏，周末可进行3小时，当前已进行:" +
                ToolManager::GetCommonTimeStateStr(PlayerDayTime));
}
