#include <fmt/format.h>

#include <algorithm>

#include "config/csvmanager.h"
#include "config/home.h"
#include "protocol/describe.h"
#include "protocol/ids.h"
#include "protocol/operations.h"
#include "protocol/palace.h"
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
constexpr int32_t hour = 3600, secondsPerWeek = 20 * hour;

// Springs (lingyan), also called spirit eyes, are places where a player gains cultivation points
// every hour. `holders` are the computer-controlled players who occupy them.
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

// Lets computer-controlled players occupy half of the spirit eyes (lingyan), which are places where
// players gain cultivation points.
void Fill(GameServer& server) {
  std::vector<FuDiInfo>& holders = Holders(server);
  std::vector<const LingYanData*> eyes;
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
      holder.startTime = int32_t(server.now()) - id % 7 * hour / 2;
      holder.weekLeftTime = secondsPerWeek;
      holder.fudiId = eye->_id;
      holders.push_back(std::move(holder));
      break;
    }
  }
}

// A player gains cultivation points while he stays on a spirit eye (lingyan), for at most 20 hours
// a week. When a new week begins, this function computes the points that he has gained until then.
void BeginWeek(const GameServer& server, Player& player) {
  constexpr int32_t week = 7 * 24 * hour,
                    firstMonday = 4 * 24 * hour - 2 * hour;  // six in the morning in China
  const int32_t monday = (int32_t(server.now()) - firstMonday) / week * week + firstMonday;
  const int32_t since = player.Pair(Since), left = player.Pair(TimeLeft);
  player.SetPair(TimeLeft, secondsPerWeek);
  const LingYanData* eye = server.tables.lingYanData.Find(player.Pair(Eye));
  if (!eye || since >= monday) return;
  const int32_t wholeWeeks = (monday - since) / week, inFirst = (monday - since) % week;
  player.Of<Gathered>().cultivation +=
      int64_t{std::min(inFirst, left) + wholeWeeks * secondsPerWeek} * eye->_xiuwei / hour;
  player.SetPair(Since, monday);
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
    player.SetPair(TimeLeft, secondsPerWeek);
  });
  server.AtNewWeek([&server](Player& player) { BeginWeek(server, player); });
  server.AtNewDay([&server](Player&) {
    std::erase_if(Holders(server), [&](const FuDiInfo& holder) {
      return server.now() > holder.startTime + holder.weekLeftTime;
    });
  });

  server.AtLogin([](Visit& visit) {
    TellStay(visit, visit.Pair(Eye), visit.Pair(Since), visit.Pair(TimeLeft));
    const int64_t gathered = std::exchange(visit.player.Of<Gathered>().cultivation, 0);
    if (gathered < 1) return;
    visit.Gain(VQPROPTYPE_XIUWEI, gathered);
    SendMail(visit, "洞天福地",
             fmt::format("道友于灵眼静坐，不觉又过一周。所得修为{}已入丹田，新一周的修行亦已开始。",
                         gathered)
                 .c_str(),
             {});
  });

  server.On([&](Visit& visit, const TosUpdateDongTianInfos& ask, TocUpdateDongTianInfos& reply) {
    if (!tables.dongTianData.Find(ask.dongtianID)) throw Refusal{RET_FAIL};
    Fill(server);
    for (const FuDiInfo& holder : Holders(server))
      if (tables.lingYanData[holder.fudiId]._dongTianId == ask.dongtianID &&
          holder.fudiId != visit.Pair(Eye))
        reply.infos.push_back(holder);
  });

  server.On(
      &TosFuDiOP::type, EyeOp::Settle, [&](Visit& visit, const TosFuDiOP& ask, TocFuDiOP& reply) {
        const LingYanData* eye = tables.lingYanData.Find(ask.params.empty() ? 0 : ask.params[0]);
        const DongTianData* land = eye ? tables.dongTianData.Find(eye->_dongTianId) : nullptr;
        const int32_t realm = visit.player.props->JingjieLevel;
        if (!land || realm < land->_minJingJieLv || realm > land->_maxJingJieLV ||
            visit.Pair(Eye) || visit.Pair(TimeLeft) < 1)
          throw Refusal{};
        std::vector<FuDiInfo>& holders = Holders(server);
        const auto holder = std::ranges::find(holders, eye->_id, &FuDiInfo::fudiId);
        if (holder != holders.end()) {
          reply.fightInfos = server.Duel(visit.player, visit.PlayerWith(holder->actorID));
          if (!reply.fightInfos->IsSuccess) return;
          holders.erase(holder);
        }
        TellStay(visit, eye->_id, int32_t(server.now()), visit.Pair(TimeLeft));
        Award(visit, Title::landlord);
      });
  server.On(&TosFuDiOP::type, EyeOp::Finish, [&](Visit& visit, const TosFuDiOP&, TocFuDiOP& reply) {
    const LingYanData* eye = tables.lingYanData.Find(visit.Pair(Eye));
    if (!eye) throw Refusal{};
    const int32_t stayed =
        std::clamp(int32_t(server.now()) - visit.Pair(Since), 0, visit.Pair(TimeLeft));
    reply.xiuwei = int64_t{stayed} * eye->_xiuwei / hour;
    TellStay(visit, 0, 0, visit.Pair(TimeLeft) - stayed);
    visit.Gain(VQPROPTYPE_XIUWEI, reply.xiuwei);
  });
}
