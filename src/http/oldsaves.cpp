#include "http/oldsaves.h"

#include "config/NetManager.h"
#include "core/MessageManger.h"
#include "core/WaitServerDataRet.h"
#include "engine/Log.h"
#include "engine/Schedule.h"
#include "engine/Stage.h"
#include "http/AccountReply.h"
#include "http/NetRequest.h"
#include "net/GlobleIPConfig.h"
#include "net/LogicModel.h"
#include "player/PlayerInfoForSocket.h"
#include "protocol/arts.h"

using Varne::GlobleIPConfig;

namespace {

using json = nlohmann::json;

const char* const versionKey = "20171124";

std::string NameOf(SeverPlatForm area) {
  constexpr const char* names[] = {"Iphone",    "Android",   "Test",
                                   "Android02", "Android03", "Android04"};
  return names[static_cast<int>(area)];
}

// Tells the player that the network doesn't work. `error` is for the log.
void ShowNoNetwork(const std::string& error) {
  Log::Info("{}", error);
  MessageManger::Show(NetManager::_instance->mContent);
}

// Tells the player whether his payments on another server were transferred to this one.
void OnZanZhuZhuanyi(const std::string& error, const json& reply) {
  WaitServerDataRet::Hide();
  if (!error.empty()) return ShowNoNetwork("转移信息错误:" + error);
  const AccountReply answer(reply);
  if (answer.IsOk()) {
    MessageManger::Show("转移成功");
    return MessageManger::Show("获得转移积分" + answer.Text("zhuanyijifen"));
  }
  if (answer.ret == "-10") return MessageManger::Show("你没有可转移的资源！");
  if (answer.ret == "-6") return MessageManger::Show("请不要重复转移！");
  MessageManger::Show("未知错误：" + answer.ret);
}

// Called when an old save was transferred. The player must log in again, so the game ends.
void OnTransferred(const std::string& error, const json& reply) {
  if (!error.empty()) return ShowNoNetwork("transfer of an old save: " + error);
  if (AccountReply::TextOf(reply.at("ret")) != "0")
    return MessageManger::Show("转移失败：" + AccountReply::TextOf(reply, "msg"));
  MessageManger::Show("转移成功，游戏将退出，请重新登陆！");
  WaitServerDataRet::Show();
  PlayerInfoForSocket::_instance->ClearData();
  constexpr float secondsToRead = 1.5f;
  After(secondsToRead, {NetManager::_instance.Get(), [] { Stage::Get().Quit(); }});
}

void PostGoHttpServerZhuanYi(SeverPlatForm area, const std::string& userName,
                             const std::string& password, int uid, const std::string& playerName,
                             const std::string& alldata) {
  NetManager& service = *NetManager::_instance;
  const std::string url = service.httpGoServerName() + "dataZhuanyi";
  Log::Info("{}", url);
  service.Post(url,
               {{"userName", userName},
                {"password", password},
                {"uid", uid},
                {"actorID", PlayerInfoForSocket::_instance->actorID},
                {"mtkey", ""},
                {"skey", ""},
                {"playerName", playerName},
                {"severPlatForm", NameOf(area)},
                {"allData", alldata}},
               {&service, OnTransferred});
}

}  // namespace

// Requests points for what the player has paid on another server. He can spend them in a shop.
void OldSaves::PostZanZhuZhuanyi(int oldActorID, int oldServerID) {
  const PlayerInfoForSocket& player = *PlayerInfoForSocket::_instance;
  NetManager& service = *NetManager::_instance;
  WaitServerDataRet::Show();
  service.Post(service.url_verifyServer() + "zanzhuzhuanyi/sorvane",
               {{"version", NetManager::version},
                {"versionKey", versionKey},
                {"UserID", player.userID},
                {"ServerID", GlobleIPConfig::currentServerData.id},
                {"ActorID", player.actorID},
                {"mtKey", player.mtKey},
                {"sKey", player.sKey},
                {"oldActorID", oldActorID},
                {"oldServerID", oldServerID}},
               {&service, OnZanZhuZhuanyi});
}

// Logs in to the player's old account in this server area, and replaces his present role by the one
// that is saved there. Then the game closes, because he must log in again.
void OldSaves::PostZhuanYiDataLoginInfo(SeverPlatForm area, const std::string& userName,
                                        const std::string& password, const std::string& url) {
  NetManager& service = *NetManager::_instance;
  const std::string address = UrlUtil::AddressOf(area) + url;
  Log::Info("{}", address);
  const auto hear = [=](const std::string& error, const json& reply) {
    if (!error.empty()) return ShowNoNetwork("transfer of an old save: " + error);
    const AccountReply answer(reply);
    if (!answer.IsOk()) return MessageManger::Show("账号密码错误！");
    const json& save = answer.At("allData");
    // A save without a name is empty. It must not replace the present role.
    if (!save.contains("playername")) return MessageManger::Show("你没有可转移的资源！");
    PostGoHttpServerZhuanYi(area, userName, password, answer.Number("uid"),
                            AccountReply::TextOf(save["playername"]), save.dump());
  };
  service.Post(address, {{"version", "4.0.1"}, {"name", userName}, {"password", password}},
               {&service, hear});
}

// Replaces the player's present role by the one from his account `uid` in an earlier version of the
// game. No page offers this yet.
void OldSaves::PostGetDataZhuanyi(const std::string& uid) {
  NetManager& service = *NetManager::_instance;
  WaitServerDataRet::Show();
  const auto hear = [](const std::string& error, const json& reply) {
    WaitServerDataRet::Hide();
    if (!error.empty()) return Log::Info("error:{}", error);
    const AccountReply answer(reply);
    if (!answer.IsOk()) return;
    const json& account = answer.At("allData");
    const auto role = ReadOldSave(account.at("allData"));
    // A damaged save must not replace the present role, or the player would lose everything.
    if (role.charInfos.empty()) return Log::Error("the old save has no characters");
    LogicModel::Instance->Send(role);
  };
  service.Post(service.url_verifyServer() + "player/getdatazhuanyi",
               {{"version", NetManager::version}, {"versionKey", versionKey}, {"uid", uid}},
               {&service, hear});
}
