/*
 * Lets a player settle on a spirit eye and collect xiuwei for the time stayed, out of a weekly
 * allowance of seconds. His own stay lives in three pairs of his, while the other holders are a
 * list in the server's world state. Asking for a land's list first assigns free eyes to others,
 * and settling on a held eye means winning a duel against its holder. The allowance is charged
 * when the stay is finished, not when it begins.
 */
#include <algorithm>

#include "config/csvmanager.h"
#include "config/home.h"
#include "protocol/describe.h"
#include "protocol/ids.h"
#include "protocol/palace.h"
#include "sandbox/others.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

// An Eye of 0 means that the player has none: settling requires it, and finishing restores it.
enum Pairs { Eye = 68, Since, TimeLeft };
constexpr int32_t hour = 3600, secondsPerWeek = 20 * hour;

// Who settles on the spirit eyes, beside the visitor himself.
struct Springs : wire::Message {
  std::vector<FuDiInfo> holders;
  static const wire::Schema schema;
};
MESSAGE(Springs, REP(1, holders));

struct Weeks : wire::Message {
  int32_t last{};
  static const wire::Schema schema;
};
MESSAGE(Weeks, OPT(1, last));

std::vector<FuDiInfo>& Holders(GameServer& server) {
  return server.World().Of<Springs>().holders;
}

// Every other eye that is free finds somebody whose realm fits. The strongest take the best.
void Fill(GameServer& server) {
  std::vector<FuDiInfo>& holders = Holders(server);
  std::vector<const LingYanData*> eyes;
  // Eyes with an odd id or a level below 2 get no holder here, so they can be settled without a
  // duel.
  for (const auto [id, row] : server.tables.lingYanData)
    if (id % 2 == 0 && row->_lv > 1) eyes.push_back(row);
  std::ranges::stable_sort(eyes, std::greater(), &LingYanData::_lv);
  for (const Player& other : server.Others()) {
    const int32_t realm = other.props->JingjieLevel, id = other.role->ActorID;
    if (std::ranges::count(holders, id, &FuDiInfo::actorID)) continue;
    for (const LingYanData* eye : eyes) {
      const DongTianData& land = server.tables.dongTianData[eye->_dongTianId];
      if (realm < land._minJingJieLv || realm > land._maxJingJieLV ||
          std::ranges::count(holders, eye->_id, &FuDiInfo::fudiId))
        continue;
      auto holder = About<FuDiInfo>(other);
      // Backdates the stay by 0 to 3 hours, depending on the id: a remainder of 3 gives 3 * 3600 /
      // 2 = 5400 seconds.
      holder.startTime = int32_t(server.now()) - id % 7 * hour / 2;
      holder.weekLeftTime = secondsPerWeek;
      holder.fudiId = eye->_id;
      holders.push_back(std::move(holder));
      break;
    }
  }
}

void TellStay(Visit& visit, int32_t eye, int32_t since, int32_t left) {
  visit.SetPair(Eye, eye);
  visit.SetPair(Since, since);
  visit.SetPair(TimeLeft, left);
}

}  // namespace

void AnswerBlessedLand(GameServer& server) {
  const CsvManager& tables = server.tables;
  server.AtStart([](Player& player, Progress) {
    player.SetPair(Eye, 0);
    player.SetPair(Since, 0);
  });
  // The hours come back on Mondays.
  server.AtNewDay([&server](Player& player) {
    constexpr int32_t daysBeforeMonday = 3;  // the count of days began on a Thursday
    // Day 3, a Sunday, gives 6 / 7 = 0, and day 4, a Monday, gives 7 / 7 = 1, so the number
    // changes on Mondays.
    const int32_t week = (player.today + daysBeforeMonday) / 7;
    if (std::exchange(player.Of<Weeks>().last, week) != week)
      player.SetPair(TimeLeft, secondsPerWeek);
    std::erase_if(Holders(server), [&](const FuDiInfo& holder) {
      return server.now() > holder.startTime + holder.weekLeftTime;
    });
  });

  server.AtLogin([](Visit& visit) {
    TellStay(visit, visit.Pair(Eye), visit.Pair(Since), visit.Pair(TimeLeft));
  });

  server.On([&](Visit& visit, const TosUpdateDongTianInfos& ask, TocUpdateDongTianInfos& reply) {
    if (!tables.dongTianData.Find(ask.dongtianID)) throw Refusal{RET_FAIL};
    Fill(server);
    // The list doesn't include the visitor, so Fill may give his eye to somebody else. That entry
    // is left out.
    for (const FuDiInfo& holder : Holders(server))
      if (tables.lingYanData[holder.fudiId]._dongTianId == ask.dongtianID &&
          holder.fudiId != visit.Pair(Eye))
        reply.infos.push_back(holder);
  });

  constexpr int32_t settle = 1, finish = 2;
  server.On(&TosFuDiOP::type, settle, [&](Visit& visit, const TosFuDiOP& ask, TocFuDiOP& reply) {
    const LingYanData* eye = tables.lingYanData.Find(ask.params.empty() ? 0 : ask.params[0]);
    const DongTianData* land = eye ? tables.dongTianData.Find(eye->_dongTianId) : nullptr;
    const int32_t realm = visit.player.props->JingjieLevel;
    if (!land || realm < land->_minJingJieLv || realm > land->_maxJingJieLV || visit.Pair(Eye) ||
        visit.Pair(TimeLeft) < 1)
      throw Refusal{};
    std::vector<FuDiInfo>& holders = Holders(server);
    const auto holder = std::ranges::find(holders, eye->_id, &FuDiInfo::fudiId);
    if (holder != holders.end()) {
      reply.fightInfos = server.Duel(visit.player, visit.PlayerWith(holder->actorID));
      // After a lost duel the holder stays and the visitor's pairs are unchanged, but the reply
      // still carries the fight.
      if (!reply.fightInfos->IsSuccess) return;
      holders.erase(holder);
    }
    TellStay(visit, eye->_id, int32_t(server.now()), visit.Pair(TimeLeft));
  });
  server.On(&TosFuDiOP::type, finish, [&](Visit& visit, const TosFuDiOP&, TocFuDiOP& reply) {
    const LingYanData* eye = tables.lingYanData.Find(visit.Pair(Eye));
    if (!eye) throw Refusal{};
    // A stay counts only up to the time left, so the subtraction below can't make that negative.
    const int32_t stayed =
        std::clamp(int32_t(server.now()) - visit.Pair(Since), 0, visit.Pair(TimeLeft));
    // Multiplying before dividing, in 64 bits, pays for parts of an hour without overflow: 5400
    // seconds at 100 an hour give 150.
    reply.xiuwei = int64_t{stayed} * eye->_xiuwei / hour;
    TellStay(visit, 0, 0, visit.Pair(TimeLeft) - stayed);
    visit.Gain(VQPROPTYPE_XIUWEI, reply.xiuwei);
  });
}
