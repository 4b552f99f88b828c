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

void Send(Player& player, time_t now, const std::string& title, const std::string& content,
          std::vector<ItemInfo> items) {
  constexpr int32_t hour = 3600, month = 30 * 24 * hour;
  Mails& mails = player.Of<Mails>();
  mails.all.push_back({.index = ++mails.last,
                       .state = VQMAILSTATETYPE_UNREAD,
                       .title = title,
                       .content = content,
                       .items = std::move(items),
                       .invalidTime = int32_t(now) + month,
                       .createTime = int32_t(now) - mails.last * hour});
}

std::vector<ItemInfo> SomeGear(const CsvManager& tables) {
  std::vector<ItemInfo> gear;
  for (const auto [id, item] : tables.inventory)
    if (item->InventoryType == InventoryType::Equip && item->lv <= 10 && gear.size() < 3)
      gear.push_back({.id = id, .count = 1});
  return gear;
}

// Sends changed mails to the client, at most 25 in one message, because longer ones may not fit.
void Tell(Visit& visit, CmdPackageUpdateType change, const std::vector<MailInfo>& mails) {
  constexpr size_t most = 25;
  for (size_t from = 0; from < mails.size(); from += most) {
    const auto begin = mails.begin() + std::ptrdiff_t(from);
    const auto end = mails.begin() + std::ptrdiff_t(std::min(from + most, mails.size()));
    visit.Push(TocActorMailData{.Updatetype = change, .infos = {begin, end}});
  }
}

}  // namespace

void SendMail(Visit& visit, MailInfo mail) {
  Mails& mails = visit.player.Of<Mails>();
  mail.index = ++mails.last;
  mail.state = VQMAILSTATETYPE_UNREAD;
  mails.all.push_back(mail);
  visit.Push(TocActorMailData{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE, .infos = {mail}});
}

void SendMail(Player& player, time_t now, const std::string& title, const std::string& content,
              std::vector<ItemInfo> items) {
  Send(player, now, title, content, std::move(items));
  player.Of<Mails>().all.back().createTime = int32_t(now);
}

void SendMail(Visit& visit, const char* title, const char* content, std::vector<ItemInfo> items) {
  SendMail(visit.player, visit.server.now(), title, content, std::move(items));
  visit.Push(TocActorMailData{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE,
                              .infos = {visit.player.Of<Mails>().all.back()}});
}

void AnswerMails(GameServer& server) {
  server.AtStart([&server](Player& player, Progress) {
    const time_t now = server.now();
    Send(player, now, "仙途初启",
         "道友，山高路远，凡事量力而行。\n若遇瓶颈，不妨回洞府静坐片刻，天地自会给出答案。", {});
    Send(player, now, "同道之礼", "听闻道友入世修行，特备薄礼，望莫推辞。",
         {{.id = Goods::evolutionPill, .count = 5},
          {.id = Goods::spiritTicket, .count = 3},
          {.id = Goods::rose, .count = 2}});
    Send(player, now, "铸剑阁的谢礼", "阁中清点旧藏，几件兵甲蒙尘已久，愿随道友重见天日。",
         SomeGear(server.tables));
  });
  // Every morning, the server runs the AtLogin function below again, but only if there is an
  // AtNewDay function as well.
  server.AtNewDay([](Player&) {});
  server.AtLogin([&server](Visit& visit) {
    std::vector<MailInfo>& all = visit.player.Of<Mails>().all;
    const auto old = std::stable_partition(all.begin(), all.end(), [&](const MailInfo& mail) {
      return !mail.items.empty() || mail.invalidTime >= server.now();
    });
    Tell(visit, VQPACKAGEUPDATETYPE_DEL, {old, all.end()});
    all.erase(old, all.end());
    Tell(visit, VQPACKAGEUPDATETYPE_UPDATE, all);
  });
  server.On([](Visit& visit, const TosMailOp& ask, TocMailOp& reply) {
    Mails& mails = visit.player.Of<Mails>();
    std::vector<MailInfo> chosen = mails.all;
    if (ask.param != MailsOf::All)
      chosen = {Find(mails.all, &MailInfo::index, ask.mailIndex, QuorinProto::RET_FAIL)};
    for (MailInfo& mail : chosen) {
      reply.indexes.push_back(mail.index);
      if (ask.opType == VQMAILOPTYPE_REWARD) visit.Give(mail.items);
      mail.state =
          ask.opType == VQMAILOPTYPE_READ ? VQMAILSTATETYPE_READ : VQMAILSTATETYPE_RECEIVED;
      if (ask.opType == VQMAILOPTYPE_READ)
        Find(mails.all, &MailInfo::index, mail.index) = mail;
      else
        std::erase_if(mails.all, [&](const MailInfo& each) { return each.index == mail.index; });
    }
    Tell(visit,
         ask.opType == VQMAILOPTYPE_DEL ? VQPACKAGEUPDATETYPE_DEL : VQPACKAGEUPDATETYPE_UPDATE,
         chosen);
  });
}
