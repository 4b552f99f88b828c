#include "protocol/arts.h"

#include <array>

#include "config/csvmanager.h"
#include "config/cultivationrows.h"
#include "config/shentong.h"
#include "config/skill.h"
#include "player/records/BattleProperty.h"
#include "protocol/friends.h"
#include "protocol/ids.h"
#include "rules/masters.h"
#include "sandbox/GameServer.h"
#include "sandbox/pairs.h"
#include "sandbox/skills/skills.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

// Returns how many pieces of advice the player has from this master (1 to 5).
int32_t& AdviceOf(Player& player, int32_t master) {
  ActorProps& props = *player.props;
  const std::array advice{&props.Qishu01times, &props.Qishu02times, &props.Qishu03times,
                          &props.Qishu04times, &props.Qishu05times};
  return *advice.at(size_t(master - 1));
}

std::vector<GameServerMessage::QiShuData>& ArtsOf(const Player& player) {
  return player.Of<TocUpdateQiShuInfo>().infos;
}

// Returns the level of an art. The client, too, takes a level below 1 for the first one.
int32_t LevelOf(const GameServerMessage::QiShuData& art) {
  return std::max(art.lv, 1);
}

// The art hiddenGates brings more coins during seclusion. Returns this bonus in thousandths.
int32_t RetreatBonus(const Visit& visit) {
  const auto& arts = ArtsOf(visit.player);
  const auto art = std::ranges::find(arts, hiddenGates, &GameServerMessage::QiShuData::id);
  if (art == arts.end()) return 0;
  const CsvManager& tables = visit.server.tables;
  const int32_t effect = tables.qiShuData[art->id].passiveSkillId;
  return LevelOf(*art) * tables.passiveSkillData[effect].value1;
}

void TellAdvice(Visit& visit) {
  visit.player.props->QishuyinshiPro = RetreatBonus(visit);
  visit.PushProps({VQPROPTYPE_QISHU01TIMES, VQPROPTYPE_QISHU02TIMES, VQPROPTYPE_QISHU03TIMES,
                   VQPROPTYPE_QISHU04TIMES, VQPROPTYPE_QISHU05TIMES, VQPROPTYPE_QISHUINDEX,
                   VQPROPTYPE_QISHUYINSHIPRO});
}

void PushAllStats(Visit& visit) {
  for (const CharTotalData& character : visit.player.chars) visit.PushStats(character);
}

// The player asks the next master for advice. After getting any, he begins again with the first.
void AskNextMaster(Visit& visit, TocQiShuQingJiao& reply) {
  constexpr int32_t usualAdvice = 1, luckyAdvice = 10;
  int32_t& master = visit.player.props->QishuIndex;
  master = std::clamp(master, 1, masterCount);
  visit.PayExp(questionPrices[master - 1], RET_QISHU_NOTENOUGHMAINCHAREXP);
  reply.preIndex = master;
  const bool isLast = master == masterCount;
  // The last master always gives advice, and sometimes ten pieces at once (isDuoBao).
  reply.isDuoBao = isLast && visit.server.dice.CheckRate(1, 5);
  const bool givesAdvice = isLast || visit.server.dice.CheckRate(1, 2);
  if (givesAdvice) AdviceOf(visit.player, master) += reply.isDuoBao ? luckyAdvice : usualAdvice;
  master = givesAdvice ? 1 : master + 1;
  reply.afterIndex = master;
}

// What a level of an art costs: pairs of a master (from 1) and a number of pieces of his advice.
using Price = std::vector<std::pair<int32_t, int32_t>>;

Price PriceOf(const CsvManager& tables, int32_t art, int32_t level) {
  return tables.qiShuUpGradeData[level].PriceOf(tables.qiShuData[art]);
}

// Returns how many pieces of advice the player has ever got, including those that he has spent.
int32_t AdviceEver(const CsvManager& tables, Player& player) {
  int32_t advice = 0;
  for (int32_t master = 1; master <= masterCount; ++master) advice += AdviceOf(player, master);
  for (const auto& art : ArtsOf(player))
    for (int32_t level = 1; level < art.lv; ++level)
      for (const auto& [master, count] : PriceOf(tables, art.id, level)) advice += count;
  return advice;
}

// Teaches the player strange arts (qishu). He gets the first art when a master first gives him
// advice, the second art after ten pieces of advice, the third after twenty, and so on.
void Teach(Visit& visit) {
  constexpr int32_t advicePerArt = 10;
  const int32_t advice = AdviceEver(visit.server.tables, visit.player);
  auto& arts = ArtsOf(visit.player);
  TocUpdateQiShuInfo learned;
  for (const auto [id, row] : visit.server.tables.qiShuData) {
    if (advice < 1 || advice < advicePerArt * std::ssize(arts)) break;
    if (std::ranges::count(arts, id, &GameServerMessage::QiShuData::id) > 0) continue;
    arts.push_back({.id = id, .lv = 1});
    learned.infos.push_back(arts.back());
  }
  if (learned.infos.empty()) return;
  visit.Push(learned);
  PushAllStats(visit);
}

void AskAllMasters(Visit& visit, int32_t times) {
  constexpr int32_t advice[] = {8, 6, 4, 2, 1};  // from each master
  if (times < 1) throw Refusal{RET_FAIL};
  visit.PayExp(priceOfAllMasters * times, RET_QISHU_NOTENOUGHMAINCHAREXP);
  for (int32_t master = 1; master <= masterCount; ++master)
    AdviceOf(visit.player, master) += advice[master - 1] * times;
}

void GoToImmortalMaster(Visit& visit) {
  int32_t& master = visit.player.props->QishuIndex;
  if (master == immortalMaster) throw Refusal{};
  visit.Pay(VQPROPTYPE_XIUWEI, priceOfImmortalMaster);
  master = immortalMaster;
}

// The player asks masters for advice, with which he learns and raises strange arts (qishu).
void SeekAdvice(Visit& visit, const TosQiShuQingJiao& ask, TocQiShuQingJiao& reply) {
  if (ask.type == VQQiShuQingJiao_LvDongBin)
    GoToImmortalMaster(visit);
  else if (ask.type == VQQiShuQingJiao_PuTong)
    AskNextMaster(visit, reply);
  else if (ask.type == VQQiShuQingJiao_DaLi)
    AskAllMasters(visit, ask.times);
  else
    throw Refusal{RET_FAIL};
  Teach(visit);
  TellAdvice(visit);
}

// Raises a strange art (qishu) by a level, for which the player pays with advice from masters. His
// spiritual root (linggen) limits its level.
void RaiseArt(Visit& visit, const TosQiShuShengJi& ask, TocQiShuShengJi&) {
  const CsvManager& tables = visit.server.tables;
  GameServerMessage::QiShuData& art =
      Find(ArtsOf(visit.player), &GameServerMessage::QiShuData::id, ask.id, RET_FAIL);
  const int32_t level = LevelOf(art);
  const LingGenData* root = tables.lingGenData.Find(visit.ValueOf(Paired::linggenLv));
  if (level >= lastLevelOfArt || !root || level >= artLevelsPerRoot * root->lv)
    throw Refusal{RET_QISHU_MAXLEVELLIMIT};
  const Price price = PriceOf(tables, art.id, level);
  for (const auto& [master, count] : price)
    if (AdviceOf(visit.player, master) < count) throw Refusal{RET_QISHU_NOTENOUGHRESOURCE};
  for (const auto& [master, count] : price) AdviceOf(visit.player, master) -= count;
  art.lv = level + 1;
  TellAdvice(visit);
  visit.Push(TocUpdateQiShuInfo{.infos = {art}});
  PushAllStats(visit);
}

// Exchanges advice from one master for advice from the next: `adviceForBetter` pieces for one. But
// the player must own at least `leastAdviceToTrade` pieces, even if he exchanges fewer.
void ExchangeAdvice(Visit& visit, const TosQiShuDuiHuan& ask, TocQiShuDuiHuan&) {
  const int32_t master = ask.type;
  if (master < 1 || master >= masterCount || ask.count < 1)
    throw Refusal{RET_QISHU_NOTENOUGHRESOURCE};
  int32_t& advice = AdviceOf(visit.player, master);
  if (advice < leastAdviceToTrade || advice / adviceForBetter < ask.count)
    throw Refusal{RET_QISHU_NOTENOUGHRESOURCE};
  advice -= adviceForBetter * ask.count;
  AdviceOf(visit.player, master + 1) += ask.count;
  TellAdvice(visit);
}

// Gives a player who starts at the end of the game strange arts, and what it takes to raise them.
void StartArts(Player& player, Progress progress) {
  if (progress != Progress::End) return;
  constexpr std::array<int32_t, masterCount> adviceOfMasters{2400, 1600, 950, 640, 420};
  constexpr int64_t expToAsk = 60'000'000, cultivationToAsk = 400'000;
  for (int32_t master = 1; master <= masterCount; ++master)
    AdviceOf(player, master) = adviceOfMasters[master - 1];
  // Two arts for the hero, one for each partner who fights with him, one for all, and hiddenGates.
  ArtsOf(player) = {{.id = 1001, .lv = 24}, {.id = 1002, .lv = 18}, {.id = 1005, .lv = 12},
                    {.id = 1008, .lv = 9},  {.id = 1012, .lv = 6},  {.id = hiddenGates, .lv = 1}};
  int64_t& exp = player.chars.at(0).mainData->exp;
  exp = std::max(exp, expToAsk);
  int64_t& cultivation = player.props->JingjieCurrentXiuwei;
  cultivation = std::max(cultivation, cultivationToAsk);
}

}  // namespace

// Adds what strange arts (qishu) bring a character. Some help only the one at a certain place.
void AddArts(const CsvManager& tables, const Player& player, const CharMainData& character,
             BattleProperty& stats) {
  for (const GameServerMessage::QiShuData& art : ArtsOf(player)) {
    const ::QiShuData* row = tables.qiShuData.Find(art.id);
    if (!row || (row->pos != 0 && row->pos != character.pos)) continue;
    const PassiveSkillData* effect = tables.passiveSkillData.Find(row->passiveSkillId);
    if (effect) stats.ChangeCharacterPro(effect->battleType, effect->value1 * LevelOf(art));
  }
}

void AnswerArts(GameServer& server) {
  server.AtStart(StartArts);
  server.AtLogin([](Visit& visit) {
    TellAdvice(visit);
    visit.Push(visit.player.Of<TocUpdateQiShuInfo>());
  });
  server.On(SeekAdvice);
  server.On(RaiseArt);
  server.On(ExchangeAdvice);
}
