// Handles the replies of the account service when a player logs in and enters a server.
#include "config/NetManager.h"
#include "config/csvmanager.h"
#include "config/interface.h"
#include "core/Bootstrap.h"
#include "core/Main.h"
#include "core/ToolManager.h"
#include "core/scenes.h"
#include "engine/Log.h"
#include "engine/Stage.h"
#include "http/AccountReply.h"
#include "login/BrennicPanel.h"
#include "login/HintPanel.h"
#include "login/LoginGongGaoPanel.h"
#include "login/LoginPanel.h"
#include "login/LoginTipsPanel.h"
#include "login/RegisterPanel.h"
#include "login/age.h"
#include "net/AppConst.h"
#include "net/GlobleIPConfig.h"
#include "net/LogicModel.h"
#include "player/LocalCacheData.h"
#include "player/PlayerInfoForSocket.h"
#include "rules/servers.h"
#include "sdk/GmInf.h"
#include "ui/SureDialoguePanel.h"
#include "ui/TipsTanKuangPanel.h"

namespace {

void Notify(const std::string& title, const std::string& text) {
  TipsTanKuangPanel::Show(TipsShowMethod::BanbenHaoGuoDi, title, text);
}

// Values of AccountReply::ret.
constexpr char clientIsTooOld[] = "10000", isUnderRepair[] = "10001";
constexpr char isWrongPassword[] = "-2", isBanned[] = "-3";
constexpr char serverIsUnderRepair[] = "-102", hasMovedToOtherServer[] = "-108";

// Returns to the login screen, and tells the player why he can't log in.
void TurnAway(const std::string& text) {
  if (RegisterPanel::_instance) RegisterPanel::_instance->Hide();
  if (BrennicPanel::_instance) BrennicPanel::_instance->Hide();
  LoginPanel::Instance().ShowLoginChosenPanel();
  Notify("登陆错误", text);
}

// Says that this version of the game is too old, and where the player gets a new one. The
// publisher's edition (bZelphu) is in other stores, and has another QQ group.
std::string TooOldText(const std::string& group) {
  if (Bootstrap::bZelphu) return "您当前的版本过低，请更新后再进入游戏！";
  const std::string end = "，加群更有丰厚礼包等着您哦！";
  if (Bootstrap::isIphone)
    return "您当前的版本过低请前往苹果商店进行更新，也可以加qq群：" + group +
           "，跟玩家进行交流或者咨询更新相关事宜" + end;
  return "您当前的版本过低请前往TapTap进行更新，也可以加qq群：" + group + "，更新到最新版本" + end;
}

std::string UnderRepairText() {
  constexpr int repairNotice = 5;
  const GameParam* notice = CsvManager::_instance->gameparam.Find(repairNotice);
  const bool hasNotice = notice && !Bootstrap::bZelphu;
  return hasNotice ? notice->name : "系统正在维护中，理论上维护时间不会超过30分钟！";
}

std::string UnderRepairText(const std::string& group) {
  return "系统正在维护中，请加qq群：" + group + "，了解最新动态，理论上维护时间不会超过30分钟！";
}

std::string BannedText(const std::string& group) {
  const std::string shown = Bootstrap::isIphone ? " " + group + " " : group;
  return "亲爱的玩家您好，安全系统检测到您的游戏数据异常，对您进行了封号处理，如有疑问可前往"
         "qq群：" +
         shown + "联系管理人员。使用第三方软件等不规范的游戏行为，将给予严厉的封号处罚。";
}

// Reads a game server from the account service's list. Only its state may be missing.
ServerConfigData ReadServer(const nlohmann::json& entry) {
  const auto text = [&](const char* name) { return AccountReply::TextOf(entry.at(name)); };
  const auto number = [&](const char* name) { return std::stoi(text(name)); };
  ServerConfigData server;
  server.id = number("id");
  server.serverName = text("serverName");
  server.applicationType = number("applicationType");
  server.ip = text("ip");
  server.port = number("port");
  server.index = number("index");
  server.isShow = number("isShow");
  if (entry.contains("state")) server.state = number("state");
  server.device = text("device");
  return server;
}

// Takes over the list of game servers. An app store's reviewers see only theirs, as a new server.
void TakeServers(const AccountReply& reply) {
  const bool isUnderReview =
      Bootstrap::bQuDaoBaiBao || PlayerInfoForSocket::_instance->CheckAppStoreShenhe();
  AppConst::Servers servers;
  for (const nlohmann::json& entry : reply.At("gsconfig")) {
    try {
      ServerConfigData server = ReadServer(entry);
      if (server.applicationType == newestZone && server.index > AppConst::newServer.index)
        AppConst::newServer = server;
      if (isUnderReview) {
        if (server.id != reviewServer) continue;
        server.index = 1;
        server.serverName = "转生重修";
        AppConst::newServer = server;
      }
      servers[server.id] = server;
    } catch (const std::exception& fault) {
      Log::Error("a game server in the list is invalid: {}", fault.what());
    }
  }
  const int last = isUnderReview ? reviewServer : reply.Number("ServerID01");
  const int lastButOne = isUnderReview ? reviewServer : reply.Number("ServerID02");
  AppConst::SetServerData(last, lastButOne, std::move(servers));
}

// Takes over what the account service knows about the player's age.
void TakeAge(const AccountReply& reply) {
  PlayerInfoForSocket& player = *PlayerInfoForSocket::_instance;
  // The player who was logged in before may have been an adult, and this one a minor.
  player.ZhenShiYear = PlayerYearState::No;
  player.playerYear = 0;
  player.PlayerDayTime = reply.Number("playtime");
  if (const std::string birthday = reply.Text("daymonyeay"); !birthday.empty())
    return SetAge(birthday);
  // If the service needn't check the player's real name, he can play without giving it. Then the
  // limits for the youngest children apply to him.
  const bool needsNoCheck = reply.Has("check") && reply.Number("check") == 0;
  if (needsNoCheck) player.ZhenShiYear = PlayerYearState::No8;
}

// Takes over the player's real name. reShiMing means that he must give it again.
void TakeRealName(const AccountReply& reply) {
  NetManager& service = *NetManager::_instance;
  service._reShiMing = false;
  if (Bootstrap::bZelphu) return;  // in the publisher's edition, the publisher checks the names
  service._realName = reply.Text("realName");
  service._cardNo = reply.Text("cardNo");
  service._reShiMing = reply.Text("reShiMing") == "1";
}

// Remembers the account that has logged in, for later requests and for the next automatic login.
void TakeAccount(const AccountReply& reply, SDKUser user) {
  const int uid = reply.Number("uid");  // must be a number, because it becomes part of a file name
  NetManager& service = *NetManager::_instance;
  service._skey = reply.Text("skey");  // the two keys prove in later requests that he has logged in
  service._mtkey = reply.Text("mtkey");
  service._id = std::to_string(uid);
  service._bShiMing = reply.Text("bShiMing") != "0";  // whether he has given his real name
  const nlohmann::json& info = reply.At("logininfo");
  LoginPanel::Instance().SetLoginInfoBtn(AccountReply::TextOf(info.at("tips")));
  user.extras = AccountReply::TextOf(info.at("extras"));
  LocalCacheData::sdkuser = std::move(user);
  PlayerInfoForSocket& player = *PlayerInfoForSocket::_instance;
  player.iphone = reply.Text("phone");
  TakeRealName(reply);
  // Comes last, because a reply that lacks a value throws before, and doesn't count as a login.
  player.SetLoginData(service._mtkey, service._skey, uid, service._bShiMing, service._reShiMing);
}

// Shows the player that he is logged in, and the notices.
void ShowLoggedIn(bool wasAutomatic) {
  PlayerInfoForSocket& player = *PlayerInfoForSocket::_instance;
  if (BrennicPanel::_instance) BrennicPanel::_instance->Hide();
  LoginPanel::Instance().ShowLoginFinshPanel();
  if (wasAutomatic) LoginTipsPanel::Show("授权成功");
  // bFirstShow is true if he has seen one since he logged in.
  if (!player.bFirstShow) LoginGongGaoPanel::Instance().Show(player.bShiMing);
  // Minors learn now whether they have already played as long as they may today.
  if (player.PlayerDayTime != 0) player.IsPlayerDayTime(player.PlayerDayTime);
}

// Tells the player that he can't get back into the game. OK logs him out, and Cancel quits.
void EndReconnect(const std::string& text) {
  SureDialoguePanel::Show("重连失败", text, "zhuxiaoForDuanWang");
}

// A player who creates his character is still on the login scene, but may have agreed to reconnect.
// As that has failed, Main asks him again.
void OfferReconnectAgain() {
  LogicModel::Instance->bSureDialogue = false;
}

// Shows the QR code for a login at WeChat, whose SDK also wants the values to be signed.
void ShowQrCode(const AccountReply& reply) {
  const std::string appId = reply.Text("appID"), nonce = ToolManager::GenerateCheckCode(32);
  const std::string timestamp = fmt::format("{:.0f}", std::stod(reply.Time()));  // whole seconds
  const std::string signature =
      ToolManager::EncryptToSHA1(fmt::format("appid={}&noncestr={}&sdk_ticket={}&timestamp={}",
                                             appId, nonce, reply.Text("ticket"), timestamp));
  ChannelSDK::ShowWxQrCode(appId, nonce, timestamp, signature);
}

}  // namespace

// Called with the account service's reply to a login. isLocalLogin is 1 if it needed no tap.
void NetManager::OnLoginInfo(const AccountReply& reply, SDKUser user, int isLocalLogin) {
  ClearCache();  // it belongs to the last login
  if (!reply.IsOk()) return OnLoginRefused(reply);
  TakeAccount(reply, std::move(user));
  Main::_instance->SetGameServerTime(std::stoi(reply.Time()));  // TakeAge needs it
  TakeAge(reply);
  ctime = reply.Has("ctime") ? reply.Number("ctime") : 0;
  if (reply.Has("gsconfig")) TakeServers(reply);
  isLoginSuccess = true;
  LocalCacheData::SaveAccountInfo();
  ShowLoggedIn(/*wasAutomatic=*/isLocalLogin != 0);
  // Game servers for iPhones have a table of VIP levels of their own.
  CsvManager::_instance->CheckReLoadCsvForServer(Varne::GlobleIPConfig::currentServerData.device);
  if (Bootstrap::bZelphu) {
    // Since the last logout, these flags have kept the client from logging in by itself.
    Bootstrap::bZelphuChangeAccount = Bootstrap::bZelphuZhuXiao = false;
    // The publisher checks his players' ages himself. His answer replaces the age from TakeAge.
    Zelph::GmInf::doUserAge();
  }
}

// Tells the player why he can't log in.
void NetManager::OnLoginRefused(const AccountReply& reply) {
  isLoginSuccess = false;
  if (reply.ret == clientIsTooOld) return TurnAway(TooOldText(qqUIN));
  if (reply.ret == isUnderRepair) return TurnAway(UnderRepairText());
  if (reply.ret == isBanned) {
    // Without this field the service gives no reason, and the player just stays where he is.
    if (reply.Has("lock")) TurnAway(BannedText(qqUIN));
    return;
  }
  if (reply.ret == isWrongPassword) BrennicPanel::Instance().Show();  // lets him type it again
  HintPanel::Show("登陆失败，账号或者密码错误");  // also if the client doesn't know the code
}

// Shows the QR code for a login at WeChat, or tells the player why he can't log in.
void NetManager::OnErWeiMaTicket(const AccountReply& reply) {
  ClearCache();  // it belongs to the last login
  // These texts can send players to the game's QQ group for news. They never do so in the
  // publisher's edition (bZelphu), and during a repair not on iPhones either.
  if (reply.ret == clientIsTooOld)
    return TurnAway(Bootstrap::bZelphu ? "您当前的版本过低请进行更新！" : TooOldText(qqUIN));
  const bool namesGroup = !Bootstrap::bZelphu && !Bootstrap::isIphone;
  if (reply.ret == isUnderRepair)
    return TurnAway(namesGroup ? UnderRepairText(qqUIN) : UnderRepairText());
  if (!reply.IsOk()) return HintPanel::Show("登陆失败，服务出现错误！" + reply.ret);
  ShowQrCode(reply);
}

// Called when the account service has answered whether the player may enter the chosen server.
void NetManager::OnLSLoginUpdate(const AccountReply& reply) {
  if (!reply.IsOk()) return OnLSLoginRefused(reply.ret);
  PlayerInfoForSocket::_instance->userID = reply.Number("userID");
  qqUIN = reply.Text("qquin");
  qqKey = reply.Text("qqkey");
  iosqqKey = reply.Text("iosqqkey");
  // Reads what the player has saved on this device with this account.
  LocalCacheData::ReadChatCache();
  LocalCacheData::ReadDongFu();
  LocalCacheData::ReadDanYao();
  LocalCacheData::ReadLingPuShop();
  LoginPanel::StartEnterGame();
}

// Called when the request to enter a server got no reply, on the login screen or at a reconnect.
void NetManager::OnLSLoginLost() {
  const bool isInGame = Stage::Get().scenes.Active() != loginScene;
  if (isInGame) return EndReconnect("网络错误，当前网络无法连接，请退出到登陆界面重试！");
  OfferReconnectAgain();
  ShowNetworkError();
}

// The account service doesn't let the player enter the chosen server. Tells him why.
void NetManager::OnLSLoginRefused(const std::string& ret) {
  const bool isInGame = Stage::Get().scenes.Active() != loginScene;
  if (isInGame) return EndReconnect("连接错误，请退出到登陆界面重试！");
  OfferReconnectAgain();
  if (ret == serverIsUnderRepair)
    Notify("系统维护", UnderRepairText(qqUIN));
  else if (ret == hasMovedToOtherServer)
    Notify("登陆失败",
           "亲爱的玩家您好，由于您已经转移了充值数据到其它区服，您在该区的账号已经无法使用，"
           "请前往你主动转移的区服进行体验，游戏愉快！");
  else
    Notify("登陆错误", "服务器ID错误，你选择的服务器不存在！ret:" + ret);
}
