// Handles the game server's replies when a player enters the game or is refused.
#include "config/NetManager.h"
#include "config/csvmanager.h"
#include "config/interface.h"
#include "core/Bootstrap.h"
#include "core/Main.h"
#include "core/TimeManager.h"
#include "core/WaitServerDataRet.h"
#include "core/scenes.h"
#include "engine/Schedule.h"
#include "engine/Stage.h"
#include "features/combat/Adventure.h"
#include "features/realm/XianJieChangeManager.h"
#include "login/CreateCharacterPanel.h"
#include "login/DramaStartGame.h"
#include "login/GonggaoPanel.h"
#include "login/HintPanel.h"
#include "login/LoginPanel.h"
#include "login/RegisterPanel.h"
#include "net/LogicModel.h"
#include "net/NetRunTime.h"
#include "player/PlayerInfoForSocket.h"
#include "player/bagsatlogin.h"
#include "protocol/fight.h"
#include "protocol/kinds.h"
#include "protocol/partner.h"
#include "protocol/ruins.h"
#include "protocol/welfare.h"
#include "ui/SureDialoguePanel.h"
#include "ui/TipsTanKuangPanel.h"

namespace {

// Values of TocEnterGame::errCode. EnterRefusal has two more.
enum Refusal {
  UnderRepair = 4,
  ServerIsFull = 103,
  CharacterDeleted = 1486,
  StillOnline = 1492,
  Banned = 1524,
  NotYetOpen = 1526,
  StillSaving = 1527,
};

constexpr int mostRetries = 3;
constexpr const char* stillOnlineText =
    "你登陆的账号在线且保存数据异常，暂时无法登陆，请重新尝试！";

// Says when a new server opens. The server sends this time in `CreateTime`.
std::string NotYetOpenText(const GameServerMessage::RoleInfo* role) {
  std::string when;
  if (role) {
    const DateTime opens = DateTime::InChina(role->CreateTime);
    when = fmt::format("将于{}-{}-{}号{}时{}分{}秒正式开启，", opens.year, opens.month, opens.day,
                       opens.hour, opens.minute, opens.second);
  }
  // The publisher's edition has no group for its players.
  const std::string group = "，也可以加入QQ群：" + NetManager::_instance->qqUIN + "了解最新动态";
  return fmt::format("服务器版本{}目前尚未到开区时间，还请耐心等待{}！", when,
                     Bootstrap::bZelphu ? "" : group);
}

// Says why the account is closed. A ForbidTime below 0 means for ever, and above 0 it is the end.
std::string BanText(const GameServerMessage::RoleInfo& role) {
  constexpr int hasMoved = 2;
  if (role.ZhuanYiJiFen == hasMoved)
    return "亲爱的玩家您好，由于您已经转移了充值数据到最新区，您在该区的账号已经无法使用，"
           "请前往你主动转移的区服进行体验！";
  std::string ban = "封停处理";
  if (role.ForbidTime < 0) ban = "永久封停处理";
  if (role.ForbidTime > 0) ban += "，解封时间：" + DateTime::InChina(role.ForbidTime).Text();
  return fmt::format(
      "亲爱的玩家您好，安全系统检测到您的游戏数据异常，对您的账号进行了{}，如有疑问可前往"
      "qq群： {} 联系管理人员。使用第三方软件等不规范的游戏行为，将给予严厉的封号处罚。",
      ban, NetManager::_instance->qqUIN);
}

// Says why the player can't enter the game.
std::string RefusalText(const GameServerMessage::TocEnterGame& reply) {
  const int code = reply.errCode;
  if (code == StillOnline) return stillOnlineText;
  if (code == NotYetOpen) return NotYetOpenText(reply.Info ? &*reply.Info : nullptr);
  if (code == ServerIsFull) return "当前服务器玩家爆满达到承载上限，暂时无法登陆，请重新尝试！";
  if (code == UnderRepair) return "当前服务器正在维护中，暂时无法登陆，请稍后再试！";
  if (code == Banned) return BanText(reply.Info ? *reply.Info : GameServerMessage::RoleInfo{});
  if (code == StillSaving)
    return fmt::format(
        "你登陆的账号正在保存数据，预计10秒左右，请耐心等待一下，稍后重新尝试！您的uid：{}",
        reply.ActorID);
  const ErrorCodeData* known = CsvManager::_instance->errorCodeData.Find(code);
  return fmt::format("登录失败 错误码:{}，{}暂时无法登陆，请重新尝试！", code,
                     known ? known->desc + "，" : "");
}

void KeepOut(const std::string& text) {
  WaitServerDataRet::ForceHide();
  Varne::NetRunTime::Inst->StopServerConnect();
  TipsTanKuangPanel::Show(TipsShowMethod::BanbenHaoGuoDi, "登陆错误", text);
}

// Reports regularly that a minor is still playing. The account service counts his time of today.
void CountPlayTime() {
  constexpr int intervalParameter = 9, forever = -1;
  const Callback<> beat{NetManager::_instance.Get(), &NetManager::PostLSHeartBeat};
  TimeManager::_instance->Remove(beat);  // from the last player
  const bool isMinor = PlayerInfoForSocket::_instance->playerYear < 18;
  if (!isMinor) return;
  NetManager::_instance->PostLSHeartBeat();
  if (const GameParam* seconds = CsvManager::_instance->gameparam.Find(intervalParameter))
    TimeManager::_instance->Add({std::stof(seconds->param1), forever, beat});
}

// Goes on with the game after a reconnect.
void ResumeGame(LogicModel& model) {
  WaitServerDataRet::Hide();
  if (Adventure::_instance) Adventure::_instance->OnReconnected();  // may request a reward
  // Shows the world (mortal or immortal) where the player has arrived meanwhile.
  if (XianJieChangeManager::_instance) XianJieChangeManager::_instance->CheckChangJing();
  // Redraws all panels, since much may have changed, after the reply to another heartbeat. The
  // server replies in order, so the reward has arrived by then.
  model.CTosHeartBeat().Then({&model, Panel::UpdateAll});
}

}  // namespace

// Asks the game server to let the player in. The account service has given him the two keys.
Request LogicModel::CTosEnterGame(int userid, const std::string& mtKey, const std::string& sKey,
                                  int serverID) {
  return Send(TosEnterGame{.UserID = userid,
                           .ServerID = serverID,
                           .mtKey = mtKey,
                           .sKey = sKey,
                           .shenfenTime = PlayerInfoForSocket::_instance->playerYear});  // his age
}

// The game server has let the player in (errCode 0) or refused him.
void LogicModel::STocEnterGame(const TocEnterGame& reply) {
  Main::_instance->bstarttimer_reconnet = false;
  SetLoginGameStatus(reply.errCode == 0);
  if (reply.errCode == 0) {
    requirLoginTimes = 0;  // resets the number of attempts
    return PlayerInfoForSocket::_instance->SetPlayerInfo(reply);
  }
  if (reply.errCode == EnterRefusal::NoCharacter || reply.errCode == CharacterDeleted) {
    // The player was in the game a moment ago, but now the server finds no character. So he has
    // deleted his character, and the connection broke before the server confirmed that.
    if (PlayerInfoForSocket::_instance->isEnterGame) return SureDialoguePanel::ZhuxiaoRightNow();
    return LoginPanel::Instance().ShowCreat();
  }
  if (reply.errCode == StillOnline) {  // his last visit hasn't ended yet, but soon will
    if (++requirLoginTimes <= mostRetries) return ReTryEnterGame(/*time=*/2);
    requirLoginTimes = 0;
  }
  KeepOut(RefusalText(reply));
}

// Tries again to enter the game after some seconds, from the login screen or from within the game.
void LogicModel::ReTryEnterGame(float time) {
  After(time, {this, [] {
                 if (LoginPanel::_instance)
                   LoginPanel::_instance->OnEnterGameBtnClick();
                 else
                   NetManager::_instance->PostLSLoginUpdate();
               }});
}

void LogicModel::STocLoginFailNotice(const TocLoginFailNotice& reply) {
  if (reply.type != VQLoginFail_ACCONLINE) return;
  Main::_instance->bstarttimer_reconnet = false;
  if (++requirLoginTimes <= mostRetries) return ReTryEnterGame(3);
  requirLoginTimes = 0;
  KeepOut(stillOnlineText);
}

void LogicModel::CacheShowNotice() {
  CountPlayTime();
  GonggaoPanel::Instance().Show(std::exchange(cache_notice, {}));
}

void LogicModel::STocLogin(const TocLogin& reply) {
  RegisterPanel::Instance().RecvCurMsg(reply);
}

void LogicModel::STocReg(const TocReg& reply) {
  RegisterPanel::Instance().RecvCurMsg(reply);
}

// After the character was created, the story begins. Otherwise tells the player why not.
void LogicModel::STocSet(const TocSetChar& reply) {
  constexpr int nameIsTaken = 1007;
  if (reply.errCode == 0) {
    RegisterPanel::RecvCurMsg(reply);
    return DramaStartGame::Instance().Show();
  }
  const char* const text =
      reply.errCode == nameIsTaken ? "★★★该角色名字已存在★★★" : "★★★未知错误★★★";
  CreateCharacterPanel::Instance().ShowTpis(text);  // stays until he types another name
  HintPanel::Show(text);                            // catches his eye for a moment
}

// The server has sent the player's whole state, so the login or the reconnect is over. Opens the
// game, or goes on with it.
void LogicModel::STocUserInfoLoadOK(const TocUserInfoLoadOK& reply) {
  if (!reply.bSuccess) return;
  bDaunWangChongLian = false;
  SetLoginGameStatus(false);
  EndBags(*PlayerInfoForSocket::_instance);  // removes items that the player no longer has
  CTosHeartBeat();                           // requests the server's time
  // If the player is in a ruin, the client has requested its map, and the reply opens the ruin. So
  // only the overlay that covers the screen during a login is left to hide.
  const bool isInRuin = Awaits<TosUpdateTileInfos>();
  if (isInRuin) return WaitServerDataRet::Hide();
  PlayerInfoForSocket::_instance->TilePlayerPosInfo = {};
  ClearCacheMoveMsgList();
  const bool isReconnect = Stage::Get().scenes.Active() == gameScene;
  if (isReconnect) return ResumeGame(*this);
  LoginPanel::LoadGame();
}
