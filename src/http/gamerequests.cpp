// Requests to the account service for mail, gift codes, rankings and notices.
#include "config/NetManager.h"
#include "config/columns.h"
#include "core/ChannelSDK.h"
#include "core/MessageManger.h"
#include "core/Notifier.h"
#include "core/typed.h"
#include "engine/Log.h"
#include "engine/Stage.h"
#include "http/AccountReply.h"
#include "http/gifts.h"
#include "player/CharacterData.h"
#include "player/PlayerInfoForSocket.h"
#include "player/records/MailData.h"
#include "player/records/PaihangItem.h"
#include "ui/MyLauncher.h"
#include "ui/SureDialoguePanel.h"

namespace {

// Returns whether the request succeeded, and shows the player a message if it failed.
bool IsDone(const AccountReply& reply, const char* refusal) {
  constexpr std::string_view loggedInElsewhere = "-103";
  if (reply.ret == loggedInElsewhere)
    SureDialoguePanel::Show("登陆失效", "您在其它设备上登陆了该账号，登陆失效了，请重新登陆！",
                            "duanwangChoanglian");
  else if (!reply.IsOk())
    MessageManger::Show(refusal);
  return reply.IsOk();
}

}  // namespace

PostForm NetManager::WhoAsks() const {
  return {
      {"_uid", _uid}, {"_uid2", _id}, {"version", version}, {"_mtkey", _mtkey}, {"_skey", _skey}};
}

namespace {

Shared<MailData> ReadMail(const nlohmann::json& mail, size_t place) {
  const auto text = [&](const char* name) { return AccountReply::TextOf(mail, name); };
  auto data = std::make_shared<MailData>();
  data->index = int(place);
  data->isOfAccount = true;
  data->title = text("title");
  data->content = text("content");
  data->state = std::atoi(text("state").c_str());
  const std::string goods = text("goods");
  for (std::string_view item : config::Split(goods, ';')) {
    const auto parts = config::FirstInts(item, 2, '+');
    data->inventoryIDs.push_back(parts[0]);
    data->inventoryNums.push_back(parts[1]);
    data->itemInfos.push_back({.id = parts[0], .count = parts[1]});
  }
  return data;
}

}  // namespace

void NetManager::PostMailGet(bool) {
  Ask(GetMyServerUrl(ProtoType::MailGet), WhoAsks(), [](const AccountReply& reply) {
    if (!IsDone(reply, "返回失败") || !reply.Has("mails")) return;
    const nlohmann::json& all = reply.At("mails");
    std::vector<Shared<MailData>> mails;
    for (const nlohmann::json& mail : all.contains("mailList") ? all["mailList"] : all)
      mails.push_back(ReadMail(mail, mails.size()));
    Notifier::Notify<std::vector<Shared<MailData>>>("mails", mails);
  });
}

// Claims the items of a mail. With isContinue, the list of mails is requested again afterwards.
void NetManager::PostMailReward(const MailData& data, bool isContinue) {
  PostForm form = WhoAsks();
  form.emplace_back("index", std::to_string(data.index));
  Ask(GetMyServerUrl(ProtoType::MailReward), form,
      [this, mail = data, isContinue](const AccountReply& reply) {
        if (!IsDone(reply, "返回失败")) return;
        if (mail.state <= GameServerMessage::VQMAILSTATETYPE_UNREAD)
          Gifts::Add(mail.inventoryIDs, mail.inventoryNums);
        Notifier::Notify<int>("mail claimed", mail.index);
        const Panel* page = MyUiManger::GetUI("EmailPanel");
        if (page && page->IsShown()) MyLauncher::Show("EmailPanel");
        if (isContinue) PostMailGet(true);
      });
}

// Only a test uses it.
void NetManager::PostCDKReward(const std::string& inputCdkey) {
  PostForm form = WhoAsks();
  form.emplace_back("code", inputCdkey);
  Ask(GetMyServerUrl(ProtoType::RedeemCodeRewardNew), form, [](const AccountReply& reply) {
    if (!IsDone(reply, "兑奖失败，激活码已失效") || !reply.Has("reward")) return;
    MessageManger::Show("兑奖成功");
    const std::string reward = reply.Text("reward");
    if (reward.empty()) return MessageManger::Show("激活码类型不对，兑换奖励失败");
    std::vector<int32_t> ids, nums;
    for (std::string_view item : config::Split(reward, ';')) {
      const auto parts = config::FirstInts(item, 2, '+');
      ids.push_back(parts[0]);
      nums.push_back(parts[1]);
    }
    Gifts::Add(ids, nums);
  });
}

namespace {

PaihangItem ReadPlace(const nlohmann::json& place, int pos) {
  const auto number = [&](const char* name) {
    return ReadWhole(AccountReply::TextOf(place, name)).value_or(0);
  };
  const int power = number("power");
  return {.pos = pos,
          .uid = number("uid"),
          .name = AccountReply::TextOf(place, "name"),
          .vipLv = number("vipLv"),
          .lv = number("lv"),
          .power = power,
          .data = power};
}

}  // namespace

// Requests a ranking from the account service. Panels receive the ranking with the event "places".
// Only a test uses this function.
void NetManager::PostPaihangPower(int typeID, bool isGetFirst, int fubenID) {
  PostForm form = WhoAsks();
  form.emplace_back("type", typeID);
  constexpr int byPower = 2, ofDungeon = 4;
  if (typeID == ofDungeon) form.emplace_back("fubenId", fubenID);
  Ask(GetMyServerUrl(ProtoType::RankGet), form, [=, this](const AccountReply& reply) {
    if (!reply.IsOk() || (isGetFirst && typeID != byPower)) return;
    const nlohmann::json& all = reply.At("data");
    std::vector<PaihangItem> places;
    int own = notRanked;
    for (const nlohmann::json& place : all.contains("mailList") ? all["mailList"] : all) {
      places.push_back(ReadPlace(place, int(places.size()) + 1));
      if (std::to_string(places.back().uid) == _id) own = places.back().pos;
    }
    Notifier::Notify<std::vector<PaihangItem>, int>(isGetFirst ? "war god" : "places", places, own);
  });
}

// Sends the player's values to the web service that makes the rankings. Nobody calls this function
// yet.
void NetManager::PostPaihangInfo() {
  const PlayerInfoForSocket& player = *PlayerInfoForSocket::_instance;
  PostForm form = WhoAsks();
  form.insert(form.end(), {{"chongzhizuanshi", player.chongzhizuanshi},
                           {"name", player.playerName},
                           {"vipLv", player.vipLevel},
                           {"power", player.power},
                           {"coin", player.coin},
                           {"diamond", player.diamond},
                           {"jingjieLevel", player.jingjieLevel},
                           {"lv", player.character01 ? player.character01->lv : 0}});
  const auto hear = [](const std::string& error, const nlohmann::json&) {
    if (!error.empty()) Log::Warning("推送排行榜信息错误:{}", error);
  };
  Post(GetMyServerUrl(ProtoType::RankPost), form, {this, hear});
}

// Nobody calls it yet.
void NetManager::PostCombatCharacterInfo(const std::string& combatInfo) {
  PostForm form = WhoAsks();
  form.emplace_back("pkData", combatInfo);
  Ask(GetMyServerUrl(ProtoType::PkPost), form, [](const AccountReply& reply) {
    if (reply.IsOk()) MessageManger::Show("数据上传成功！");
  });
}

// Nobody calls it yet.
void NetManager::PullCombatCharacterInfo(const std::string& uid) {
  PostForm form = WhoAsks();
  form.emplace_back("uid", uid);
  Ask(GetMyServerUrl(ProtoType::PkPull), form,
      [](const AccountReply& reply) { IsDone(reply, "该玩家尚未上传数据"); });
}

// Deletes the account's progress and ends the game. Nobody calls it yet.
void NetManager::PostDelete() {
  Ask(GetMyServerUrl(ProtoType::Delete), WhoAsks(), [](const AccountReply& reply) {
    if (!reply.IsOk()) return;
    Gifts::DeleteFiles();
    Log::Info("清号成功");
    Stage::Get().Quit();
  });
}

// Nobody calls it yet.
void NetManager::PostNotice(int) {
  const PostForm form{{"version", version},
                      {"versionKey", "20171124"},
                      {"channelName", ChannelSDK::channelName},
                      {"issuerName", ChannelSDK::issuerName}};
  Ask(GetMyServerUrl(ProtoType::NoticeGet), form, [](const AccountReply&) {});
}
