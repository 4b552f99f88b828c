#include <fmt/format.h>

#include <algorithm>

#include "config/csvmanager.h"
#include "config/home.h"
#include "protocol/describe.h"
#include "protocol/ids.h"
#include "protocol/operations.h"
#include "protocol/palace.h"
#include "rules/days.h"
#include "rules/titles.h"
#include "sandbox/cultivation/titles.h"
#include "sandbox/pairs.h"
#include "sandbox/social/mails.h"
#include "sandbox/social/others.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

enum Pairs {
  Eye = Paired::lingyanID,
  Since = Paired::lingyanTime,
  TimeLeft = Paired::lingyanWeekLeftTime
};
constexpr int32_t hour = 3600, week = 7 * 24 * hour, longestStay = 20 * hour;  // in one week

// The computer-controlled players on spirit eyes (lingyan), where players gain cultivation points.
struct Springs : wire::Message {
  std::vector<FuDiInfo> holders;
  static const wire::Schema schema;
};
MESSAGE(Springs, REP(1, holders));

// Cultivation points that the player has earned in past weeks and hasn't got yet.
struct Gathered : wire::Message {
  int64_t cultivation{};
  static const wire::Schema schema;
};
MESSAGE(Gathered, OPT(1, cultivation));

std::vector<FuDiInfo>& Holders(GameServer& server) {
  return server.World().Of<Springs>().holders;
}

bool IsForRealm(const CsvManager& tables, const LingYanData& eye, int32_t realm) {
  const DongTianData& land = tables.dongTianData[eye._dongTianId];
  return realm >= land._minJingJieLv && realm <= land._maxJingJieLV;
}

// Makes up since when a computer-controlled player has been on his spirit eye (lingyan).
FuDiInfo HolderOf(const GameServer& server, const Player& other, int32_t eye) {
  auto holder = About<FuDiInfo>(other);
  const int32_t halfHours = holder.actorID % 7;
  holder.startTime = int32_t(server.now()) - halfHours * hour / 2;
  holder.weekLeftTime = longestStay;
  holder.fudiId = eye;
  return holder;
}

// Lets each computer-controlled player occupy the best spirit eye that is free for his realm. They
// leave real players every second eye, and all eyes of the lowest level.
void SettleOthers(GameServer& server) {
  std::vector<FuDiInfo>& holders = Holders(server);
  std::vector<const LingYanData*> eyes;
  for (const auto [id, eye] : server.tables.lingYanData)
    if (id % 2 == 0 && eye->_lv > 1) eyes.push_back(eye);
  std::ranges::stable_sort(eyes, std::greater(), &LingYanData::_lv);
  for (const Player& other : server.Others()) {
    if (std::ranges::count(holders, other.role->ActorID, &FuDiInfo::actorID)) continue;
    const auto eye = std::ranges::find_if(eyes, [&](const LingYanData* each) {
      return IsForRealm(server.tables, *each, other.props->JingjieLevel) &&
             !std::ranges::count(holders, each->_id, &FuDiInfo::fudiId);
    });
    if (eye != eyes.end()) holders.push_back(HolderOf(server, other, (*eye)->_id));
  }
}

// Returns how many seconds count of a stay from `since` until `monday`. For its first week, these
// are at most those that he had left, and for each later week as many as are allowed.
int32_t SecondsCounted(int32_t since, int32_t monday, int32_t leftInFirstWeek) {
  const int32_t laterWeeks = (monday - since) / week, inFirstWeek = (monday - since) % week;
  return std::min(inFirstWeek, leftInFirstWeek) + laterWeeks * longestStay;
}

// A player gains cultivation points while he stays on a spirit eye (lingyan), for at most 20 hours
// a week. In a new week, this function computes those that he has gained until Monday. If he was
// away for several weeks, all of them count.
void BeginWeek(const GameServer& server, Player& player) {
  const int32_t today = DayOf(server.now());
  const int32_t daysSinceMonday = (today + 3) % 7;  // day 0, in 1970, was a Thursday
  const int32_t monday = int32_t(DawnOf(today - daysSinceMonday));
  const int32_t since = player.ValueOf(Since), leftInFirstWeek = player.ValueOf(TimeLeft);
  player.SetValue(TimeLeft, longestStay);
  const LingYanData* eye = server.tables.lingYanData.Find(player.ValueOf(Eye));
  if (!eye || since >= monday) return;
  const int64_t stayed = SecondsCounted(since, monday, leftInFirstWeek);
  player.Of<Gathered>().cultivation += stayed * eye->_xiuwei / hour;
  player.SetValue(Since, monday);
}

void GiveGathered(Visit& visit) {
  const int64_t gathered = std::exchange(visit.player.Of<Gathered>().cultivation, 0);
  if (gathered < 1) return;
  visit.Gain(VQPROPTYPE_XIUWEI, gathered);
  const std::string letter = fmt::format(
      "道友于灵眼静坐，不觉又过一周。所得修为{}已入丹田，新一周的修行亦已开始。", gathered);
  SendMail(visit, "洞天福地", letter.c_str(), /*items=*/{});
}

// Lists the computer-controlled players on the spirit eyes (lingyan) of one region. They settle
// without regard to real players, so one of them may be on the player's own eye. Leaves him out.
void ListHolders(Visit& visit, const TosUpdateDongTianInfos& ask, TocUpdateDongTianInfos& reply) {
  const CsvManager& tables = visit.server.tables;
  if (!tables.dongTianData.Find(ask.dongtianID)) throw Refusal{RET_FAIL};
  SettleOthers(visit.server);
  for (const FuDiInfo& holder : Holders(visit.server))
    if (tables.lingYanData[holder.fudiId]._dongTianId == ask.dongtianID &&
        holder.fudiId != visit.ValueOf(Eye))
      reply.infos.push_back(holder);
}

// The player settles on a spirit eye (lingyan). If somebody is there, he must defeat him first.
void Occupy(Visit& visit, const TosFuDiOP& ask, TocFuDiOP& reply) {
  GameServer& server = visit.server;
  const LingYanData* eye = server.tables.lingYanData.Find(ask.params.empty() ? 0 : ask.params[0]);
  if (!eye || !IsForRealm(server.tables, *eye, visit.player.props->JingjieLevel)) throw Refusal{};
  if (visit.ValueOf(Eye) != 0 || visit.ValueOf(TimeLeft) <= 0) throw Refusal{};
  std::vector<FuDiInfo>& holders = Holders(server);
  const auto holder = std::ranges::find(holders, eye->_id, &FuDiInfo::fudiId);
  if (holder != holders.end()) {
    reply.fightInfos = server.Duel(visit.player, visit.PlayerWith(holder->actorID));
    if (!reply.fightInfos->IsSuccess) return;
    holders.erase(holder);
  }
  // Only computer-controlled players are in `holders`. The player's own eye is one of his values.
  visit.SetValue(Eye, eye->_id);
  visit.SetValue(Since, int32_t(server.now()));
  Award(visit, Title::landlord);
}

// The player leaves his spirit eye (lingyan), and gets the cultivation points for his stay.
void Leave(Visit& visit, const TosFuDiOP&, TocFuDiOP& reply) {
  const LingYanData* eye = visit.server.tables.lingYanData.Find(visit.ValueOf(Eye));
  if (!eye) throw Refusal{};
  const int32_t left = visit.ValueOf(TimeLeft);
  const int32_t stayed = std::clamp(int32_t(visit.server.now()) - visit.ValueOf(Since), 0, left);
  visit.SetValue(Eye, 0);
  visit.SetValue(Since, 0);
  visit.SetValue(TimeLeft, left - stayed);
  reply.xiuwei = int64_t{stayed} * eye->_xiuwei / hour;
  visit.Gain(VQPROPTYPE_XIUWEI, reply.xiuwei);
}

}  // namespace

// Registers all that the server does about spirit eyes (lingyan).
void AnswerBlessedLand(GameServer& server) {
  server.AtStart([](Player& player, Progress) {
    player.SetValue(Eye, 0);
    player.SetValue(Since, 0);
    player.SetValue(TimeLeft, longestStay);
  });
  server.AtNewWeek([&server](Player& player) { BeginWeek(server, player); });
  server.AtNewDay([&server](Player&) {
    // Computer-controlled players leave their spirit eyes when their time is up.
    std::erase_if(Holders(server), [&](const FuDiInfo& holder) {
      return server.now() > holder.startTime + holder.weekLeftTime;
    });
  });
  server.AtLogin([](Visit& visit) { visit.PushValues({Eye, Since, TimeLeft}); });
  server.AtLogin(GiveGathered);
  server.On(ListHolders);
  server.On(&TosFuDiOP::type, EyeOp::Settle, Occupy);
  server.On(&TosFuDiOP::type, EyeOp::Finish, Leave);
}
