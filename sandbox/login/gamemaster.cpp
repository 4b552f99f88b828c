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

constexpr int32_t forEver = -1;     // as the end of a ban
constexpr int32_t never = INT_MAX;  // as the end of a mail

// Mails from game masters to all players. `lastIndex` belongs to the newest one.
struct Standing : wire::Message {
  std::vector<MailInfo> mails;
  int32_t lastIndex{};
  static const wire::Schema schema;
};
MESSAGE(Standing, REP(1, mails), OPT(2, lastIndex));

// The newest mail from game masters that a player got, and when his ban ends.
struct Mastered : wire::Message {
  int32_t lastMail{}, bannedUntil{};
  static const wire::Schema schema;
};
MESSAGE(Mastered, OPT(1, lastMail), OPT(2, bannedUntil));

// Refuses requests that don't come from a game master. The client's check isn't enough.
void CheckMaster(const Visit& visit) {
  constexpr int32_t notAllowed = RET_MENPAI_CANNOTOP;
  if (!visit.player.role || visit.player.role->GMFlag <= 0) throw Refusal{notAllowed};
}

int32_t TimeIn(const GameServer& server, int32_t seconds) {
  return int32_t(std::min<int64_t>(server.now() + seconds, INT_MAX));
}

// Returns the mail with its dates. In the request, `invalidTime` is in seconds, and 0 means never.
MailInfo CheckedMail(const GameServer& server, const TosGMAddMail& ask) {
  if (!ask.info || ask.info->invalidTime < 0) throw Refusal{RET_FAIL};
  MailInfo mail = *ask.info;
  for (const ItemInfo& item : mail.items) {
    if (!server.tables.inventory.Find(item.id)) throw Refusal{RET_USEITEM_CANNOTFINDITEM};
    if (item.count < 1) throw Refusal{RET_FAIL};
  }
  mail.createTime = int32_t(server.now());
  mail.invalidTime = mail.invalidTime == 0 ? never : TimeIn(server, mail.invalidTime);
  return mail;
}

// Gives the player those mails to everybody that he hasn't got yet.
void DeliverMailsToAll(Visit& visit) {
  const Standing& toAll = visit.server.World().Of<Standing>();
  const int32_t delivered = std::exchange(visit.player.Of<Mastered>().lastMail, toAll.lastIndex);
  for (const MailInfo& mail : toAll.mails)
    if (mail.index > delivered && mail.invalidTime > visit.server.now()) SendMail(visit, mail);
}

// A game master sends a mail to certain players or to all.
void SendMasterMail(Visit& visit, const TosGMAddMail& ask, TocGMAddMail&) {
  CheckMaster(visit);
  GameServer& server = visit.server;
  MailInfo mail = CheckedMail(server, ask);
  if (ask.IsSendAllOnline) {
    Standing& toAll = server.World().Of<Standing>();
    mail.index = ++toAll.lastIndex;
    toAll.mails.push_back(std::move(mail));
    server.WithEveryoneOnline(DeliverMailsToAll);  // the others get it when they next log in
    return;
  }
  for (const int32_t receiver : ask.actorIDs)
    server.WithPlayer(receiver, [&](Visit& his) { SendMail(his, mail); });
}

// Shows a game master the mails that every player gets. The client takes 0 for "never".
void ListMailsToAll(Visit& visit, const TosGetServerMail&, TocGetServerMail& reply) {
  CheckMaster(visit);
  for (const MailInfo& mail : visit.server.World().Of<Standing>().mails)
    reply.mails.push_back({.index = mail.index,
                           .title = mail.title,
                           .content = mail.content,
                           .items = mail.items,
                           .invalidTime = mail.invalidTime == never ? 0 : mail.invalidTime});
}

void Ban(Visit& visit, int32_t seconds) {
  visit.player.Of<Mastered>().bannedUntil = seconds < 0 ? forEver : TimeIn(visit.server, seconds);
  visit.Push(TocUserKicked{.type = VQKickedType_GMFORBID, .params = {seconds}});
}

// Carries out a command of a game master, such as banning a player.
void ObeyMaster(Visit& visit, const TosGM& ask, TocGM& reply) {
  CheckMaster(visit);
  GameServer& server = visit.server;
  const auto parameter = [&](size_t place) {
    if (place >= ask.params.size()) throw Refusal{RET_FAIL};
    return ask.params[place];
  };
  switch (ask.opType) {
    case VQGMOPTYPE_QUERYONLINE:
      reply.backDatas = {server.WithEveryoneOnline([](Visit&) {})};  // only counts them
      break;
    case VQGMOPTYPE_TODAYCHONGZHI:  // resets what a player can do once a day
      // Here, `actorid` is this player. In the other commands, it is the game master.
      return server.WithPlayer(ask.actorid, [&](Visit& his) { server.BeginDay(his); });
    case VQGMOPTYPE_ZHUANYIPAY:  // sets the points that he has brought from another server
      return server.WithPlayer(parameter(0), [&](Visit& his) {
        his.player.props->ZhuanYiJiFen = parameter(1);
        his.PushProps({VQPROPTYPE_ZHUANYIJIFEN});
      });
    case VQGMOPTYPE_FORBID:
      return server.WithPlayer(parameter(0), [&](Visit& his) { Ban(his, parameter(1)); });
    case VQGMOPTYPE_MENPAIGONGGAO:  // deletes a sect's notice
      SectWith(server, parameter(0)).gonggao = "";
      break;
    default:
      throw Refusal{RET_FAIL};
  }
}

}  // namespace

// Returns the message that keeps a banned player out of the game, or nothing if he isn't banned.
std::optional<TocEnterGame> RefusalIfBanned(const Player& player, time_t now) {
  const int32_t until = player.Of<Mastered>().bannedUntil;
  if (until != forEver && until <= now) return {};
  return TocEnterGame{.errCode = RET_OTHER6_ACCFORBIDBYGM,
                      .Info = RoleInfo{.ActorID = player.role->ActorID, .ForbidTime = until}};
}

// Registers all that the server does about game masters.
void AnswerGameMaster(GameServer& server) {
  server.AtLogin(DeliverMailsToAll);
  server.On(SendMasterMail);
  server.On(ListMailsToAll);
  server.On([](Visit& visit, const TosDelServerMail& ask, TocDelServerMail&) {
    CheckMaster(visit);
    const auto isMeant = [&](const MailInfo& mail) { return mail.index == ask.index; };
    if (!std::erase_if(visit.server.World().Of<Standing>().mails, isMeant)) throw Refusal{};
  });
  server.On(ObeyMaster);
}
