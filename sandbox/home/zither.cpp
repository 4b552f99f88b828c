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

// Returns the piece of music with this id, or nullptr if the id belongs to another study.
const DongfuData* MusicWith(const CsvManager& tables, int32_t id) {
  const DongfuData* row = tables.dongfuData.Find(id);
  return row && row->type == DongfuType::Fuqin ? row : nullptr;
}

// Returns the id of the known piece of music that brings the player most. Refuses if he knows none.
int32_t BestMusicKnown(const CsvManager& tables, const Player& player) {
  const DongfuData* best = nullptr;
  for (const DongFuData& studied : player.Of<TocUpdateDongFuActiveInfo>().infos) {
    const DongfuData* music = studied.bActive ? MusicWith(tables, studied.id) : nullptr;
    if (music && (!best || music->yueli > best->yueli)) best = music;
  }
  if (!best) throw Refusal{RET_FAIL};
  return best->id;
}

// Begins a recital. `grade` is a position in recitalGrades, from 1: better recitals cost more.
void BeginRecital(Visit& visit, ShiQinInfo& zither, int32_t grade) {
  const bool isPlaying = zither.qinType != 0;
  if (isPlaying || grade < 1 || grade > std::ssize(recitalGrades)) throw Refusal{RET_FAIL};
  const int32_t music = BestMusicKnown(visit.server.tables, visit.player);
  visit.Pay(VQPROPTYPE_DIAMOND, recitalGrades[grade - 1].price);
  zither.qinType = grade;
  zither.RewardTimes = 0;
  zither.qinStartTime = int32_t(visit.server.now());
  zither.id = music;
}

// Gives the player the next music book, but only once, when he has played this piece often enough.
void GiveBook(Visit& visit, ShiQinInfo& zither, TocJiaYuanOP& reply) {
  const CsvManager& tables = visit.server.tables;
  const DongfuData& music = tables.dongfuData[zither.id];
  const DongfuData* next = MusicWith(tables, zither.id + 1);
  if (!next || zither.curExp < music.upExp ||
      std::ranges::count(zither.yueLiIds, next->inventoryid))
    return;
  zither.curExp -= music.upExp;
  zither.yueLiIds.push_back(next->inventoryid);
  reply.items = {{.id = next->inventoryid, .count = 1}};
  visit.Give(reply.items);
}

// Returns how often the piece was played since the player's last reward.
int32_t UnrewardedPlays(const GameServer& server, const ShiQinInfo& zither) {
  if (!zither.qinType) throw Refusal{RET_FAIL};
  const int64_t played =
      (server.now() - zither.qinStartTime) / recitalGrades[zither.qinType - 1].secondsPerPlay;
  return int32_t(std::min<int64_t>(played, playsOfRecital)) - zither.RewardTimes;
}

void RewardPlays(Visit& visit, ShiQinInfo& zither, TocJiaYuanOP& reply) {
  const int32_t plays = UnrewardedPlays(visit.server, zither);
  if (plays < 1) throw Refusal{RET_FIGHT_NOTHAVEGETREWARD};
  zither.RewardTimes += plays;
  zither.curExp += plays;
  const int64_t insightPerPlay = PracticeGain(visit.server.tables.dongfuData[zither.id].yueli,
                                              visit.player.props->JingjieLevel);
  reply.yueli = int32_t(plays * insightPerPlay);
  visit.Gain(VQPROPTYPE_EXP, reply.yueli);  // both names mean insight
  GiveBook(visit, zither, reply);
}

// A player who stops early is still rewarded for what he has played.
void EndRecital(Visit& visit, ShiQinInfo& zither, TocJiaYuanOP& reply) {
  if (UnrewardedPlays(visit.server, zither) > 0) RewardPlays(visit, zither, reply);
  zither.qinType = 0;
}

void PlayZither(Visit& visit, const TosJiaYuanOP& ask, TocJiaYuanOP& reply) {
  ShiQinInfo& zither = *visit.player.Of<TocUpdateJiaYuanInfo>().shiqin;
  const int32_t action = ask.params.empty() ? 0 : ask.params[0];
  const int32_t grade = ask.params.size() > 1 ? ask.params[1] : 0;
  if (action == HomeOp::Begin)
    BeginRecital(visit, zither, grade);
  else if (action == HomeOp::Claim)
    RewardPlays(visit, zither, reply);
  else if (action == HomeOp::End)
    EndRecital(visit, zither, reply);
  else
    throw Refusal{RET_FAIL};
  TellHome(visit, HomePart::Zither);
}

// Removes unstudied music books. The client would choose the best one, and then refuse to play it.
void RemoveUnstudiedMusic(const CsvManager& tables, Player& player) {
  for (const DongFuData& study : player.Of<TocUpdateDongFuActiveInfo>().infos) {
    const DongfuData* music = MusicWith(tables, study.id);
    if (!music || study.bActive) continue;
    std::erase_if(player.bags->Items, [=](const PackageItemInfo& stack) {
      return stack.configID == music->inventoryid;
    });
  }
}

}  // namespace

// Registers all that the server does about playing the zither.
void AnswerZither(GameServer& server) {
  server.AtStart([&server](Player& player, Progress progress) {
    player.Of<TocUpdateJiaYuanInfo>().shiqin = ShiQinInfo{};  // he has played nothing yet
    // Players who start in the middle of the game have all music books. The client only plays the
    // best one that they own, so they couldn't play at all until they had studied that one.
    if (progress == Progress::Middle) RemoveUnstudiedMusic(server.tables, player);
  });
  server.On(&TosJiaYuanOP::type, HomeOp::PlayZither, PlayZither);
}
