#include "rules/zither.h"

#include <algorithm>

#include "config/csvmanager.h"
#include "config/home.h"
#include "protocol/ids.h"
#include "protocol/operations.h"
#include "protocol/partner.h"
#include "protocol/ruins.h"
#include "rules/practice.h"
#include "sandbox/GameServer.h"
#include "sandbox/home/home.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

const DongfuData* ScoreAt(const CsvManager& tables, int32_t id) {
  const DongfuData* score = tables.dongfuData.Find(id);
  return score && score->type == DongfuType::Fuqin ? score : nullptr;
}

int32_t ScoreOf(const CsvManager& tables, const Player& player) {
  const DongfuData* best = nullptr;
  for (const DongFuData& known : player.Of<TocUpdateDongFuActiveInfo>().infos)
    if (const DongfuData* score = ScoreAt(tables, known.id); score && known.bActive)
      if (!best || score->yueli > best->yueli) best = score;
  if (!best) throw Refusal{RET_FAIL};
  return best->id;
}

void Start(GameServer& server, Visit& visit, ShiQinInfo& zither, int32_t grade) {
  if (zither.qinType || grade < 1 || grade > std::ssize(recitalGrades)) throw Refusal{RET_FAIL};
  const int32_t score = ScoreOf(server.tables, visit.player);
  visit.Pay(VQPROPTYPE_DIAMOND, recitalGrades[grade - 1].price);
  zither.qinType = grade;
  zither.RewardTimes = 0;
  zither.qinStartTime = int32_t(server.now());
  zither.id = score;
}

// Gives the player the next music book when he has played the present piece often enough. He gets
// each book only once.
void GiveBook(const CsvManager& tables, Visit& visit, ShiQinInfo& zither, TocJiaYuanOP& reply) {
  const DongfuData& score = tables.dongfuData[zither.id];
  const DongfuData* next = ScoreAt(tables, zither.id + 1);
  if (!next || zither.curExp < score.upExp ||
      std::ranges::count(zither.yueLiIds, next->inventoryid))
    return;
  zither.curExp -= score.upExp;
  zither.yueLiIds.push_back(next->inventoryid);
  reply.items = {{.id = next->inventoryid, .count = 1}};
  visit.Give(reply.items);
}

int32_t DuePlays(const GameServer& server, const ShiQinInfo& zither) {
  if (!zither.qinType) throw Refusal{RET_FAIL};
  const int64_t played =
      (server.now() - zither.qinStartTime) / recitalGrades[zither.qinType - 1].secondsPerPlay;
  return int32_t(std::min<int64_t>(played, playsOfRecital)) - zither.RewardTimes;
}

void Pay(GameServer& server, Visit& visit, ShiQinInfo& zither, TocJiaYuanOP& reply) {
  const int32_t plays = DuePlays(server, zither);
  if (plays < 1) throw Refusal{RET_FIGHT_NOTHAVEGETREWARD};
  zither.RewardTimes += plays;
  zither.curExp += plays;
  reply.yueli = plays * int32_t(PracticeGain(server.tables.dongfuData[zither.id].yueli,
                                             visit.player.props->JingjieLevel));
  visit.Gain(VQPROPTYPE_EXP, reply.yueli);
  GiveBook(server.tables, visit, zither, reply);
}

}  // namespace

void AnswerZither(GameServer& server) {
  server.AtStart([&server](Player& player, Progress progress) {
    player.Of<TocUpdateJiaYuanInfo>().shiqin = ShiQinInfo{};
    if (progress != Progress::Middle) return;
    // Removes music books that the player hasn't studied. The client would choose the best book in
    // the bag for the zither, and then refuse to play it.
    std::erase_if(player.bags->Items, [&](const PackageItemInfo& stack) {
      return std::ranges::any_of(
          player.Of<TocUpdateDongFuActiveInfo>().infos, [&](const DongFuData& known) {
            const DongfuData* score = ScoreAt(server.tables, known.id);
            return score && !known.bActive && score->inventoryid == stack.configID;
          });
    });
  });

  server.On(&TosJiaYuanOP::type, HomeOp::PlayZither,
            [&server](Visit& visit, const TosJiaYuanOP& ask, TocJiaYuanOP& reply) {
              ShiQinInfo& zither = *visit.player.Of<TocUpdateJiaYuanInfo>().shiqin;
              const int32_t act = ask.params.empty() ? 0 : ask.params[0];
              if (act == HomeOp::Begin && ask.params.size() > 1)
                Start(server, visit, zither, ask.params[1]);
              else if (act == HomeOp::Claim)
                Pay(server, visit, zither, reply);
              else if (act == HomeOp::End) {
                // A player who stops early is still paid for what he has played.
                if (DuePlays(server, zither) > 0) Pay(server, visit, zither, reply);
                zither.qinType = 0;
              } else
                throw Refusal{RET_FAIL};
              TellHome(visit, HomePart::Zither);
            });
}
