#include <climits>

#include "config/csvmanager.h"
#include "protocol/bag.h"
#include "protocol/describe.h"
#include "protocol/fight.h"
#include "protocol/ids.h"
#include "protocol/partner.h"
#include "protocol/welfare.h"
#include "sandbox/GameServer.h"
#include "sandbox/sect/sects.h"
#include "sandbox/social/mails.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

constexpr int32_t forEver = -1;

// Mails from game masters to all players. `last` is the number of the newest mail.
struct Standing : wire::Message {
  std::vector<MailInfo> mails;
  int32_t last{};
  static const wire::Schema schema;
};
MESSAGE(Standing, REP(1, mails), OPT(2, last));

// The newest mail from game masters that a player got, and when his ban ends.
struct Mastered : wire::Message {
  int32_t lastMail{}, bannedUntil{};
  static const wire::Schema schema;
};
MESSAGE(Mastered, OPT(1, lastMail), OPT(2, bannedUntil));

// Refuses requests that don't come from a game master. The client's check isn't enough.
void CheckMaster(const Visit& visit) {
  constexpr int32_t notAllowed = 1302;
  if (!visit.player.role || visit.player.role->GMFlag <= 0) throw Refusal{notAllowed};
}

int32_t After(time_t now, int32_t seconds) {
  return int32_t(std::min<int64_t>(now + seconds, INT_MAX));
}

MailInfo Written(const GameServer& server, const TosGMAddMail& ask) {
  if (!ask.info || ask.info->invalidTime < 0) throw Refusal{RET_FAIL};
  MailInfo mail = *ask.info;
  for (const ItemInfo& item : mail.items) {
    if (!server.tables.inventory.Find(item.id)) throw Refusal{RET_USEITEM_CANNOTFINDITEM};
    if (item.count < 1) throw Refusal{RET_FAIL};
  }
  mail.createTime = int32_t(server.now());
  mail.invalidTime = mail.invalidTime == 0 ? INT_MAX : After(server.now(), mail.invalidTime);
  return mail;
}

void GiveStanding(Visit& visit) {
  const auto& standing = visit.server.World().Of<Standing>();
  const int32_t last = std::exchange(visit.player.Of<Mastered>().lastMail, standing.last);
  for (const MailInfo& mail : standing.mails)
    if (mail.index > last && mail.invalidTime > visit.server.now()) SendMail(visit, mail);
}

void Forbid(Visit& visit, int32_t seconds) {
  visit.player.Of<Mastered>().bannedUntil =
      seconds < 0 ? forEver : After(visit.server.now(), seconds);
  visit.Push(TocUserKicked{.type = VQKickedType_GMFORBID, .params = {seconds}});
}

}  // namespace

bool IsBanned(const Player& player, time_t now, TocEnterGame& refusal) {
  const int32_t until = player.Of<Mastered>().bannedUntil;
  if (until != forEver && until <= now) return false;
  constexpr int32_t banned = 1524;
  refusal.errCode = banned;
  refusal.Info = RoleInfo{.ActorID = player.role->ActorID, .ForbidTime = until};
  return true;
}

void AnswerGameMaster(GameServer& server) {
  server.AtLogin(GiveStanding);

  server.On([&server](Visit& visit, const TosGMAddMail& ask, TocGMAddMail&) {
    CheckMaster(visit);
    MailInfo mail = Written(server, ask);
    if (!ask.IsSendAllOnline) {
      for (const int32_t receiver : ask.actorIDs)
        server.To(receiver, [&](Visit& his) { SendMail(his, mail); });
      return;
    }
    auto& standing = server.World().Of<Standing>();
    mail.index = ++standing.last;
    standing.mails.push_back(std::move(mail));
    server.ToAll(GiveStanding);
  });
  server.On([&server](Visit& visit, const TosGetServerMail&, TocGetServerMail& reply) {
    CheckMaster(visit);
    for (const MailInfo& mail : server.World().Of<Standing>().mails)
      reply.mails.push_back({.index = mail.index,
                             .title = mail.title,
                             .content = mail.content,
                             .items = mail.items,
                             .invalidTime = mail.invalidTime == INT_MAX ? 0 : mail.invalidTime});
  });
  server.On([&server](Visit& visit, const TosDelServerMail& ask, TocDelServerMail&) {
    CheckMaster(visit);
    const auto isMeant = [&](const MailInfo& mail) { return mail.index == ask.index; };
    if (!std::erase_if(server.World().Of<Standing>().mails, isMeant)) throw Refusal{};
  });
  server.On([&server](Visit& visit, const TosGM& ask, TocGM& reply) {
    CheckMaster(visit);
    const auto at = [&](size_t i) {
      return i < ask.params.size() ? ask.params[i] : throw Refusal{RET_FAIL};
    };
    switch (ask.opType) {
      case VQGMOPTYPE_QUERYONLINE:
        reply.backDatas = {server.ToAll([](Visit&) {})};
        break;
      case VQGMOPTYPE_TODAYCHONGZHI:
        server.To(ask.actorid, [&](Visit& his) { server.BeginDay(his); });
        break;
      case VQGMOPTYPE_ZHUANYIPAY:
        server.To(at(0), [&](Visit& his) {
          his.player.props->ZhuanYiJiFen = at(1);
          his.PushProps({VQPROPTYPE_ZHUANYIJIFEN});
        });
        break;
      case VQGMOPTYPE_FORBID:
        server.To(at(0), [&](Visit& his) { Forbid(his, at(1)); });
        break;
      case VQGMOPTYPE_MENPAIGONGGAO:  // deletes the sect's notice
        SectWith(server, at(0)).gonggao = "";
        break;
      default:
        throw Refusal{RET_FAIL};
    }
  });
}
