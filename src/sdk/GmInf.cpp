#include "sdk/GmInf.h"

#include "config/columns.h"
#include "engine/Log.h"
#include "http/AccountReply.h"
#include "login/GonggaoPanel.h"
#include "net/LogicModel.h"
#include "player/PlayerInfoForSocket.h"
#include "sdk/Platforms.h"

using nlohmann::json;

namespace Zelph {

namespace {

constexpr char GETCONFS_CODE[] = "1000", GET_SERVER_BULLETIN_CODE[] = "1100", HEART_CODE[] = "100",
               TRACE_CODE[] = "101", LOGIN_CODE[] = "2000", DUP_CODE[] = "2005",
               SAVE_CODE[] = "2100", SET_PLAYER_INFO_CODE[] = "2101", EXCHANGE_CODE[] = "8000";

void Post(const char* pid, NetUtils::Fields fields, NetUtils::Answered answered = {}) {
  NetUtils::getInstance().sendHTTPRequest(pid, std::move(fields), std::move(answered));
}

NetUtils::Answered Say(const char* what) {
  return [=](const NetData& reply) { Log::Info("{}{}", what, reply.status ? "不成功" : "成功"); };
}

// Returns the JSON object in a reply, or throws. The parser's own exceptions are turned off,
// because they quote the reply, and its private data would get into the log.
json ObjectOf(const NetData& reply) {
  if (reply.status != 0 || !reply.text) throw std::runtime_error("no answer");
  json object = json::parse(*reply.text, nullptr, false);
  if (!object.is_object()) throw std::runtime_error("the answer is no object");
  return object;
}

// Returns a handler that passes a reply's JSON object to `work`, and logs errors.
template <class Work>
NetUtils::Answered HandlerFor(const char* what, Work work) {
  return [=](const NetData& reply) {
    try {
      work(ObjectOf(reply));
    } catch (const std::exception& fault) {
      Log::Info("{}不成功: {}", what, fault.what());
    }
  };
}

}  // namespace

void GmInf::Begin() {
  GmInf& self = getInstance();
  NetUtils::getInstance().GiveUp();
  self.retry.Stop();
  self.confs.reset();
  Platforms::UnityCallJava("getAppInfo");
}

void GmInf::getGameConfs() {
  Post(GETCONFS_CODE, {{"clientVer", NATIVE_CONFIG::ver}},
       HandlerFor("获取参数", [](json settings) {
         getInstance().confs = std::make_shared<const json>(std::move(settings));
       }));
}

std::optional<std::string> GmInf::getConf(const std::string& key) {
  const auto& confs = getInstance().confs;
  if (!confs || !confs->contains(key) || (*confs)[key].is_null()) return {};
  return AccountReply::TextOf((*confs)[key]);
}

int GmInf::getBulletinFlag() {
  return getBulletinContent().empty() ? 1 : 2;
}

std::string GmInf::getBulletinContent() {
  return getConf("bulletin").value_or("");
}

void GmInf::doLogin(const std::string& uid, const std::string& sid) {
  NATIVE_CONFIG::uid = uid;
  NATIVE_CONFIG::sid = sid;
  GmInf& self = getInstance();
  self.pause = 5;
  self.Login();
}

void GmInf::Login() {
  Post(LOGIN_CODE,
       {{"model", NATIVE_CONFIG::model},
        {"brand", NATIVE_CONFIG::brand},
        {"sysVersion", NATIVE_CONFIG::sysVersion}},
       [this](const NetData& reply) { OnLogin(reply); });
}

// After a failed login at the publisher, tries again. The pause doubles each time, up to a minute.
void GmInf::OnLogin(const NetData& reply) {
  try {
    TakeLogin(ObjectOf(reply));
  } catch (const std::exception& fault) {
    constexpr float longestPause = 60;
    Log::Info("doLogin: {}", fault.what());
    ShowBoard();  // without the publisher's notice, which needs a login
    retry = After(pause, {this, &GmInf::Login});
    pause = std::min(pause * 2, longestPause);
  }
}

// Takes over the publisher's reply to a login. Then requests his notice and his settings, and tells
// him the player's id and name.
void GmInf::TakeLogin(const json& login) {
  const int day = std::stoi(AccountReply::TextOf(login, "loginDay"));
  const int now = std::stoi(AccountReply::TextOf(login, "serverTime"));
  NATIVE_CONFIG::userData = AccountReply::TextOf(login, "userData");
  NATIVE_CONFIG::loginDay = day;
  NATIVE_CONFIG::serverTime = NATIVE_CONFIG::loginTime = now;
  NATIVE_CONFIG::isLogin = true;
  Log::Info("doLogin 登录成功");
  getServerBulletin();
  const PlayerInfoForSocket& player = *PlayerInfoForSocket::_instance;
  Bootstrap::SetZelphuPlayerInfo("id", std::to_string(player.actorID));
  Bootstrap::SetZelphuPlayerInfo("nick", player.playerName);
  getGameConfs();
}

// Requests the publisher's notice for this server. The notice board opens even if there is none.
void GmInf::getServerBulletin() {
  const auto read = HandlerFor("获取分服公告", [](const json& bulletin) {
    serverBulletinTitle = AccountReply::TextOf(bulletin, "title");
    serverBulletinContent = AccountReply::TextOf(bulletin, "content");
    serverBulletinFlag = 2;  // there is a notice
  });
  Post(GET_SERVER_BULLETIN_CODE, {}, [=](const NetData& reply) {
    read(reply);
    getInstance().ShowBoard();
  });
}

void GmInf::ShowBoard() {
  if (Bootstrap::bZelphu && !std::exchange(*isBoardShown, true)) GonggaoPanel::Instance().Show("");
}

// Tells the publisher how long the player has played, if the publisher's settings ask for it.
void GmInf::heartbeat() {
  if (!NATIVE_CONFIG::isLogin || getConf("heart_beat") != "1") return;
  const int played = NATIVE_CONFIG::serverTime - NATIVE_CONFIG::loginTime;
  Post(HEART_CODE,
       {{"initTime", std::to_string(NATIVE_CONFIG::loginTime)},
        {"timeLong", std::to_string(played)}},
       HandlerFor("心跳", [](const json& answer) {
         NATIVE_CONFIG::serverTime = std::stoi(AccountReply::TextOf(answer, "serverTime"));
       }));
}

void GmInf::doSave(const std::string& userData) {
  NATIVE_CONFIG::userData = userData;
  Post(SAVE_CODE, {{"userData", userData}}, Say("存盘提交"));
}

void GmInf::doTrace(const std::string& pointStr) {
  Post(TRACE_CODE, {{"point", pointStr}}, Say("监控点提交"));
}

void GmInf::dupRec(const std::string& dupId, const std::string& result,
                   const std::string& useTime) {
  Post(DUP_CODE, {{"dupId", dupId}, {"result", result}, {"useTime", useTime}}, Say("闯关记录提交"));
}

void GmInf::setPlayerInfo(const std::string& field, const std::string& value) {
  Post(SET_PLAYER_INFO_CODE, {{field, value}}, Say("保存玩家信息"));
}

// Exchanges a gift code at the publisher for one of the game server's. A refusal is only logged.
void GmInf::doExchange(const std::string& code) {
  Post(EXCHANGE_CODE, {{"code", code}}, HandlerFor("兑换", [](const json& answer) {
         constexpr char isInvalid[] = "2", isUsed[] = "3";
         const std::string success = AccountReply::TextOf(answer, "success");
         if (success == isUsed) Log::Info("您已经使用过兑换码");
         if (success == isInvalid) Log::Info("无效的兑换码");
         if (answer.contains("goods"))
           GameServerMessage::LogicModel::Instance->CTosJiHuoMa(
               std::string(config::Trim(AccountReply::TextOf(answer, "goods"))));
       }));
}

}  // namespace Zelph

void Bootstrap::SetZelphuPlayerInfo(const std::string& key, const std::string& value) {
  if (bZelphu) Zelph::GmInf::setPlayerInfo(key, value);
}
