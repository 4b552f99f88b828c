#include "sandbox/social/mails.h"

#include "config/csvmanager.h"
#include "config/item.h"
#include "protocol/describe.h"
#include "protocol/dungeon.h"
#include "protocol/ids.h"
#include "protocol/operations.h"
#include "rules/goods.h"
#include "sandbox/GameServer.h"

using namespace GameServerMessage;

namespace {

struct Mails : wire::Message {
  std::vector<MailInfo> all;
  int32_t last{};
  static const wire::Schema schema;
};
MESSAGE(Mails, REP(1, all), OPT(2, last));

constexpr int32_t hour = 3600, month = 30 * 24 * hour;

// Adds a mail that seems to have come some hours ago.
void AddMail(Player& player, time_t now, int32_t hoursAgo, const std::string& title,
             const std::string& content, std::vector<ItemInfo> items) {
  Mails& mails = player.Of<Mails>();
  mails.all.push_back({.index = ++mails.last,
                       .state = VQMAILSTATETYPE_UNREAD,
                       .title = title,
                       .content = content,
                       .items = std::move(items),
                       .invalidTime = int32_t(now) + month,
                       .createTime = int32_t(now) - hoursAgo * hour});
}

// Returns three pieces of equipment for a new player: the first ones in the table for low levels.
std::vector<ItemInfo> FirstGear(const CsvManager& tables) {
  constexpr int32_t highestLevel = 10;
  std::vector<ItemInfo> gear;
  for (const auto [id, item] : tables.inventory) {
    if (gear.size() == 3) break;
    if (item->InventoryType == InventoryType::Equip && item->lv <= highestLevel)
      gear.push_back({.id = id, .count = 1});
  }
  return gear;
}

// Gives a new player some mails, which seem to have come one after the other.
void AddFirstMails(const GameServer& server, Player& player) {
  const time_t now = server.now();
  AddMail(player, now, /*hoursAgo=*/1, "仙途初启",
          "道友，山高路远，凡事量力而行。\n若遇瓶颈，不妨回洞府静坐片刻，天地自会给出答案。", {});
  AddMail(player, now, /*hoursAgo=*/2, "同道之礼", "听闻道友入世修行，特备薄礼，望莫推辞。",
          {{.id = Goods::evolutionPill, .count = 5},
           {.id = Goods::spiritTicket, .count = 3},
           {.id = Goods::rose, .count = 2}});
  AddMail(player, now, /*hoursAgo=*/3, "铸剑阁的谢礼",
          "阁中清点旧藏，几件兵甲蒙尘已久，愿随道友重见天日。", FirstGear(server.tables));
}

// Sends changed mails to the client, at most 25 in one message, because longer ones may not fit.
void Tell(Visit& visit, CmdPackageUpdateType change, const std::vector<MailInfo>& mails) {
  constexpr size_t most = 25;
  for (size_t from = 0; from < mails.size(); from += most) {
    const auto part = std::span(mails).subspan(from, std::min(most, mails.size() - from));
    visit.Push(TocActorMailData{.Updatetype = change, .infos = {part.begin(), part.end()}});
  }
}

// Sends the player his mails, except those that have expired. A mail with items never expires.
void TellMails(Visit& visit) {
  std::vector<MailInfo>& all = visit.player.Of<Mails>().all;
  const auto expired = std::stable_partition(all.begin(), all.end(), [&](const MailInfo& mail) {
    return !mail.items.empty() || mail.invalidTime >= visit.server.now();
  });
  Tell(visit, VQPACKAGEUPDATETYPE_DEL, {expired, all.end()});
  all.erase(expired, all.end());
  Tell(visit, VQPACKAGEUPDATETYPE_UPDATE, all);
}

// The player reads, claims or deletes one of his mails, or all of them.
void HandleMails(Visit& visit, const TosMailOp& ask, TocMailOp& reply) {
  std::vector<MailInfo>& all = visit.player.Of<Mails>().all;
  const bool isForAll = ask.param == MailsOf::All;
  std::vector<MailInfo> chosen;
  for (MailInfo& mail : all) {
    if (!isForAll && mail.index != ask.mailIndex) continue;
    if (ask.opType == VQMAILOPTYPE_READ) mail.state = VQMAILSTATETYPE_READ;
    chosen.push_back(mail);
    reply.indexes.push_back(mail.index);
  }
  if (chosen.empty() && !isForAll) throw Refusal{QuorinProto::RET_FAIL};
  if (ask.opType == VQMAILOPTYPE_READ) return Tell(visit, VQPACKAGEUPDATETYPE_UPDATE, chosen);
  if (ask.opType == VQMAILOPTYPE_REWARD)
    for (const MailInfo& mail : chosen) visit.Give(mail.items);
  // Both claimed and deleted mails leave the player's list. The client hears that they are done.
  for (MailInfo& mail : chosen) {
    std::erase_if(all, [&](const MailInfo& each) { return each.index == mail.index; });
    mail.state = VQMAILSTATETYPE_RECEIVED;
  }
  // The client still needs claimed mails, to name the items in them.
  const bool areDeleted = ask.opType == VQMAILOPTYPE_DEL;
  Tell(visit, areDeleted ? VQPACKAGEUPDATETYPE_DEL : VQPACKAGEUPDATETYPE_UPDATE, chosen);
}

}  // namespace

void SendMail(Visit& visit, MailInfo mail) {
  Mails& mails = visit.player.Of<Mails>();
  mail.index = ++mails.last;
  mail.state = VQMAILSTATETYPE_UNREAD;
  mails.all.push_back(mail);
  Tell(visit, VQPACKAGEUPDATETYPE_UPDATE, {mail});
}

void SendMail(Player& player, time_t now, const std::string& title, const std::string& content,
              std::vector<ItemInfo> items) {
  AddMail(player, now, 0, title, content, std::move(items));
}

void SendMail(Visit& visit, const char* title, const char* content, std::vector<ItemInfo> items) {
  SendMail(visit.player, visit.server.now(), title, content, std::move(items));
  Tell(visit, VQPACKAGEUPDATETYPE_UPDATE, {visit.player.Of<Mails>().all.back()});
}

// Registers the handlers of requests about the player's mails.
void AnswerMails(GameServer& server) {
  server.AtStart([&server](Player& player, Progress) { AddFirstMails(server, player); });
  // Every morning, the server runs TellMails again, but only if there is an AtNewDay function, too.
  server.AtNewDay([](Player&) {});
  server.AtLogin(TellMails);
  server.On(HandleMails);
}
