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
bool CheckReply(const AccountReply& reply, const char* refusal) {
  constexpr std::string_view loggedInElsewhere = "-103";
  if (reply.ret == loggedInElsewhere)
    // The last argument stands for what the two buttons do: reconnect, or log out.
    SureDialoguePanel::Show("登陆失效", "您在其它设备上登陆了该账号，登陆失效了，请重新登陆！",
                            "duanwangChoanglian");
  else if (!reply.IsOk())
    MessageManger::Show(refusal);
  return reply.IsOk();
}

// Returns the list in a part of a reply. If it has a name, this is "mailList" even in a ranking.
const nlohmann::json& ListIn(const nlohmann::json& part) {
  return part.contains("mailList") ? part["mailList"] : part;
}

struct Goods {
  std::vector<int32_t> ids, counts;
};

// Reads the items of a gift. "3001+2;3002+1" is two of item 3001 and one of item 3002.
Goods ReadGoods(const std::string& text) {
  Goods goods;
  for (std::string_view item : config::Split(text, ';')) {
    const auto parts = config::FirstInts(item, 2, '+');
    goods.ids.push_back(parts[0]);
    goods.counts.push_back(parts[1]);
  }
  return goods;
}

// Reads a mail to the account. `place` is its place in the list, by which the service knows it.
Shared<MailData> ReadMail(const nlohmann::json& mail, size_t place) {
  const auto text = [&](const char* name) { return AccountReply::TextOf(mail, name); };
  auto data = std::make_shared<MailData>();
  data->index = int(place);
  data->isOfAccount = true;
  data->title = text("title");
  data->content = text("content");
  data->state = std::atoi(text("state").c_str());
  auto [ids, counts] = ReadGoods(text("goods"));
  for (size_t i = 0; i < ids.size(); ++i)
    data->itemInfos.push_back({.id = ids[i], .count = counts[i]});
  // The panels show itemInfos. Claiming the mail needs the same items as two lists.
  data->inventoryIDs = std::move(ids);
  data->inventoryNums = std::move(counts);
  return data;
}

// Reads a player from a ranking by power.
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

PostForm NetManager::WhoAsks() const {
  return {
      {"_uid", _uid}, {"_uid2", _id}, {"version", version}, {"_mtkey", _mtkey}, {"_skey", _skey}};
}

// Requests the account's mails. Panels receive them with the event "mails".
void NetManager::PostMailGet(bool /*isContinue*/) {
  Ask(GetMyServerUrl(ProtoType::MailGet), WhoAsks(), [](const AccountReply& reply) {
    if (!CheckReply(reply, "返回失败") || !reply.Has("mails")) return;
    std::vector<Shared<MailData>> mails;
    for (const nlohmann::json& mail : ListIn(reply.At("mails")))
      mails.push_back(ReadMail(mail, mails.size()));
    Notifier::Notify<std::vector<Shared<MailData>>>("mails", mails);
  });
}

// Claims the items in a mail. Then the mail page requests the new list, if it is open. isContinue
// is for callers without this page, and requests the list in any case.
void NetManager::PostMailReward(const MailData& data, bool isContinue) {
  PostForm form = WhoAsks();
  form.emplace_back("index", std::to_string(data.index));
  Ask(GetMyServerUrl(ProtoType::MailReward), form,
      [this, mail = data, isContinue](const AccountReply& reply) {
        if (!CheckReply(reply, "返回失败")) return;
        constexpr int claimed = 2;  // lower states mean that the player doesn't have the items yet
        if (mail.state < claimed) Gifts::Add(mail.inventoryIDs, mail.inventoryNums);
        Notifier::Notify<int>("mail claimed", mail.index);
        const Panel* page = MyUiManger::GetUI("EmailPanel");
        const bool isPageOpen = page && page->IsShown();
        if (isPageOpen) MyLauncher::Show("EmailPanel");  // to show it again requests the list
        if (isContinue) PostMailGet(true);
      });
}

// Redeems a gift code, whose items the player gets in the offline version of the game. Only a test
// calls this, as that version has no page for it yet.
void NetManager::PostCDKReward(const std::string& inputCdkey) {
  PostForm form = WhoAsks();
  form.emplace_back("code", inputCdkey);
  Ask(GetMyServerUrl(ProtoType::RedeemCodeRewardNew), form, [](const AccountReply& reply) {
    if (!CheckReply(reply, "兑奖失败，激活码已失效") || !reply.Has("reward")) return;
    const std::string reward = reply.Text("reward");
    if (reward.empty()) return MessageManger::Show("激活码类型不对，兑换奖励失败");
    MessageManger::Show("兑奖成功");
    const auto [ids, counts] = ReadGoods(reward);
    Gifts::Add(ids, counts);
  });
}

// Requests a ranking from the account service, for the page that shows rankings. With isGetFirst,
// it is for the page where players worship the war god: the first in the ranking by power.
void NetManager::PostPaihangPower(int typeID, bool isGetFirst, int fubenID) {
  constexpr int byPower = 2, ofDungeon = 4;
  PostForm form = WhoAsks();
  form.emplace_back("type", typeID);
  if (typeID == ofDungeon) form.emplace_back("fubenId", fubenID);
  Ask(GetMyServerUrl(ProtoType::RankGet), form, [=, this](const AccountReply& reply) {
    if (!reply.IsOk()) return;
    if (isGetFirst && typeID != byPower) return;  // no page asks for the first of another ranking
    std::vector<PaihangItem> places;
    int own = notRanked;  // the player's own place
    for (const nlohmann::json& place : ListIn(reply.At("data"))) {
      places.push_back(ReadPlace(place, int(places.size()) + 1));
      if (std::to_string(places.back().uid) == _id) own = places.back().pos;
    }
    const char* const event = isGetFirst ? "war god" : "places";  // each page waits for its own
    Notifier::Notify<std::vector<PaihangItem>, int>(event, places, own);
  });
}

// Sends the player's values for rankings. Nothing calls this, because no page needs them yet.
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

// The account service answers this request, but no page sends it yet.
void NetManager::PostCombatCharacterInfo(const std::string& combatInfo) {
  PostForm form = WhoAsks();
  form.emplace_back("pkData", combatInfo);
  Ask(GetMyServerUrl(ProtoType::PkPost), form, [](const AccountReply& reply) {
    if (reply.IsOk()) MessageManger::Show("数据上传成功！");
  });
}

// The account service answers this request, but no page sends it yet.
void NetManager::PullCombatCharacterInfo(const std::string& uid) {
  PostForm form = WhoAsks();
  form.emplace_back("uid", uid);
  Ask(GetMyServerUrl(ProtoType::PkPull), form,
      [](const AccountReply& reply) { CheckReply(reply, "该玩家尚未上传数据"); });
}

// Deletes the player's progress in the offline version, and quits. There is no button for it yet.
void NetManager::PostDelete() {
  Ask(GetMyServerUrl(ProtoType::Delete), WhoAsks(), [](const AccountReply& reply) {
    if (!reply.IsOk()) return;
    Gifts::DeleteFiles();  // the whole progress on this device, not only gifts
    Log::Info("清号成功");
    Stage::Get().Quit();
  });
}

// The account service answers this request, but no page sends it yet.
void NetManager::PostNotice(int) {
  const PostForm form{{"version", version},
                      {"versionKey", "20171124"},
                      {"channelName", ChannelSDK::channelName},
                      {"issuerName", ChannelSDK::issuerName}};
  Ask(GetMyServerUrl(ProtoType::NoticeGet), form, [](const AccountReply&) {});
}
