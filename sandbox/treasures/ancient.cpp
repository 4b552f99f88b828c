#include <algorithm>

#include "config/ability.h"
#include "config/counted.h"
#include "config/csvmanager.h"
#include "config/enhancement.h"
#include "config/gubao.h"
#include "config/item.h"
#include "core/ToolManager.h"
#include "player/gameparam.h"
#include "player/records/BattleProperty.h"
#include "protocol/ids.h"
#include "protocol/operations.h"
#include "protocol/treasure.h"
#include "protocol/welfare.h"
#include "rules/ancienttreasures.h"
#include "rules/parameters.h"
#include "sandbox/pairs.h"
#include "sandbox/treasures/treasures.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

std::vector<GubaoInfo>& Records(const Player& player) {
  return player.Of<TocGubaoInfos>().infos;
}

GubaoInfo& RecordOf(const Player& player, int32_t id) {
  return FindOrAdd(Records(player), &GubaoInfo::id, id);
}

// Returns the items that this star or evolution costs. The table also has empty entries.
std::vector<ItemInfo> MaterialsFor(const GubaoExtraProData& step) {
  std::vector<ItemInfo> materials = ToItems(Counted(step.costIDs, step.costNums));
  std::erase_if(materials, [](const ItemInfo& item) { return item.id < 1 || item.count < 1; });
  return materials;
}

// Returns why an ancient treasure can't rise to its next level, or 0.
int HindranceOf(const Visit& visit, const GubaoInfo& treasure, const GubaoUpgradeData& price) {
  const ActorProps& props = *visit.player.props;
  if (treasure.lv >= Ancient::LastLevelIn(props.JingjieLevel)) return RET_OTHER3_MAXLEVEL;
  if (CountOf(visit, price.costID) < price.exp) return RET_ITEM_NOTENOUGH;
  return props.Coin < price.coin ? RET_GOLD_NOT_ENOUGH : 0;
}

void RaiseLevel(Visit& visit, GubaoInfo& treasure, bool asFarAsPossible) {
  const int32_t before = treasure.lv;
  do {
    const GubaoUpgradeData& price = visit.server.tables.gubaoUpgrades[treasure.lv];
    const int hindrance = HindranceOf(visit, treasure, price);
    if (hindrance && treasure.lv == before) throw Refusal{hindrance};
    if (hindrance) return;
    visit.Take(price.costID, price.exp);
    visit.Pay(VQPROPTYPE_MONEY, price.coin);
    ++treasure.lv;
  } while (asFarAsPossible);
}

// Adds a star to a treasure. If the player has too few of its fragments, he adds common ones.
void RaiseStar(Visit& visit, GubaoInfo& treasure, const GuBaoData& row) {
  if (treasure.star >= Ancient::lastStar) throw Refusal{RET_OTHER3_MAXLEVEL};
  const GubaoExtraProData& step =
      visit.server.tables.gubaoExtraProData[Ancient::StarRow(row.quality, treasure.star + 1)];
  const int32_t own = std::min(treasure.value, step.costSuiPian);  // `value`: his fragments
  std::vector<ItemInfo> price = MaterialsFor(step);
  if (own < step.costSuiPian)
    price.push_back({.id = Ancient::CommonFragment(row.quality), .count = step.costSuiPian - own});
  TakeAll(visit, price);
  treasure.value -= own;
  ++treasure.star;
}

const AbilityExtraData& AbilityOf(const CsvManager& tables, const GubaoInfo& treasure) {
  const GuBaoData& row = tables.guBaoDatas[treasure.id];
  return tables.abilityExtraDatas[Ancient::AbilityAt(row, treasure.star)];
}

// Some ancient treasures become stronger by devouring certain items. Feeds one of them once.
void Feed(Visit& visit, GubaoInfo& treasure) {
  const AbilityExtraData& ability = AbilityOf(visit.server.tables, treasure);
  if (ability.conditionType != GrowsBy::Devouring || treasure.param >= ability.conditionMaxNum)
    throw Refusal{RET_OTHER3_MAXLEVEL};
  const int32_t food = ability.conditionParams.at(0), count = ability.conditionParams.at(1);
  TakeAll(visit, {{.id = food, .count = count}});
  ++treasure.param;
}

void ActivateTreasure(GubaoInfo& treasure, const GuBaoData& row) {
  if (treasure.value < row.activeNum) throw Refusal{RET_ITEM_NOTENOUGH};
  treasure.value -= row.activeNum;
  treasure.bActive = true;
  treasure.lv = 1;
}

void EvolveTreasure(Visit& visit, GubaoInfo& treasure) {
  if (treasure.jinhuaLv >= Ancient::lastEvolution) throw Refusal{RET_OTHER3_MAXLEVEL};
  const GubaoExtraProData& step =
      visit.server.tables.gubaoExtraProData[Ancient::EvolutionRow(treasure.jinhuaLv + 1)];
  TakeAll(visit, MaterialsFor(step));
  ++treasure.jinhuaLv;
}

// Exchanges fragments that a treasure no longer needs for common ones, which fit all of its grade.
void ConvertFragments(Visit& visit, GubaoInfo& treasure, const GuBaoData& row, TocGubaoOp& reply) {
  if (treasure.star < Ancient::firstStarToConvert || treasure.value < 1) throw Refusal{RET_FAIL};
  reply.items = {{.id = Ancient::CommonFragment(row.quality), .count = treasure.value}};
  treasure.value = 0;
  visit.Give(reply.items);
}

// Activates an ancient treasure (gubao), or improves it in the way that the request names.
void ChangeAncient(Visit& visit, const TosGubaoOp& ask, TocGubaoOp& reply) {
  using namespace GubaoOp;
  const GuBaoData* row = visit.server.tables.guBaoDatas.Find(ask.id);
  if (!row) throw Refusal{RET_FAIL};
  GubaoInfo& treasure = RecordOf(visit.player, ask.id);
  const bool mustBeActive = ask.opType != Activate;
  if (treasure.bActive != mustBeActive) throw Refusal{RET_FAIL};
  switch (ask.opType) {
    case Activate:
      ActivateTreasure(treasure, *row);
      break;
    case LevelUp:
      RaiseLevel(visit, treasure, /*asFarAsPossible=*/ask.param == 1);
      break;
    case Evolve:
      EvolveTreasure(visit, treasure);
      break;
    case StarUp:
      RaiseStar(visit, treasure, *row);
      break;
    case ConvertShards:
      ConvertFragments(visit, treasure, *row, reply);
      break;
    case Devour:
      Feed(visit, treasure);
      break;
    default:
      throw Refusal{RET_FAIL};
  }
  visit.Push(TocGubaoInfos{.infos = {treasure}});
  for (const CharTotalData& character : visit.player.chars) visit.PushStats(character);
}

// Some treasures become stronger with each victory, up to a limit.
void LearnFromVictory(Visit& visit, const CombatPoint&) {
  TocGubaoInfos push;
  for (GubaoInfo& treasure : Records(visit.player)) {
    if (!treasure.bActive) continue;
    const AbilityExtraData& ability = AbilityOf(visit.server.tables, treasure);
    const bool learnsByFights = ability.conditionType == GrowsBy::Victories ||
                                ability.conditionType == GrowsBy::EnemyGroups;
    if (!learnsByFights || treasure.param >= ability.conditionMaxNum) continue;
    ++treasure.param;
    push.infos.push_back(treasure);
  }
  if (push.infos.empty()) return;
  visit.Push(push);
  visit.PushStats(visit.MainCharacter());
}

// Returns how much stronger a treasure is if the player owns its whole set (suit). 0.1 means 10 %.
float SuitShare(const CsvManager& tables, const Player& player, const GuBaoData& row) {
  const GubaoSuitData* suit = tables.gubaoSuitDatas.Find(row.gubaoSuitID);
  if (!suit) return 0;
  constexpr int32_t missing = -1, whole = 10'000;  // the table has shares in ten-thousandths
  const auto starsOf = [&](int32_t id) {
    const std::vector<GubaoInfo>& records = Records(player);
    const auto own = std::ranges::find(records, id, &GubaoInfo::id);
    return own != records.end() && own->bActive ? own->star : missing;
  };
  // The treasure with the fewest stars decides how strong the set is.
  const int32_t fewest = starsOf(std::ranges::min(suit->gubaoIDs, {}, starsOf));
  int32_t share = 0;
  const int32_t abilities[] = {suit->abilityExtraID01, suit->abilityExtraID02,
                               suit->abilityExtraID03};
  for (size_t i = 0; i < std::size(abilities); ++i)
    if (fewest >= Ancient::starsOfSuit[i]) share += tables.abilityExtraDatas[abilities[i]].param;
  return float(share) / whole;
}

// Adds the stats that a treasure has gained by won fights or devoured items (`treasure.param`).
void AddStatsForProgress(const CsvManager& tables, const GubaoInfo& treasure,
                         BattleProperty& stats) {
  const Ability* ability = tables.abilityData.Find(AbilityOf(tables, treasure).id);
  if (!ability || ability->effectParam2 == 0) return;
  // The table says how many of these make a step (effectParam2), and how many steps count.
  const int32_t steps = std::min(treasure.param / ability->effectParam2, ability->effectParam3);
  for (const auto& [type, amount] : Counted(ability->effectArrParam1, ability->effectArrParam2))
    stats.ChangeCharacterPro(ToolManager::ProType(type), steps * amount);
}

constexpr size_t sampleCount = 5;
// Returns one of the states in which a test account has treasures. `value` counts their fragments.
GubaoInfo SampleOf(int32_t id, const GuBaoData& row, size_t number) {
  const GubaoInfo samples[sampleCount] = {
      {.id = id, .value = 210, .bActive = true, .star = 5, .jinhuaLv = 3, .lv = 40},
      {.id = id, .value = 120, .bActive = true, .star = 2, .jinhuaLv = 1, .lv = 12},
      {.id = id, .value = 200, .bActive = true, .lv = 1},
      {.id = id, .value = row.activeNum - 3},  // too few to activate it
      {.id = id, .value = 200}};               // enough to activate it
  return samples[number];
}

// Gives a test account the first ancient treasures, each in another state, so that testers see all.
void GiveFirstTreasures(const CsvManager& tables, Player& player) {
  size_t given = 0;
  for (const auto [id, row] : tables.guBaoDatas) {
    if (given == sampleCount) return;
    GubaoInfo& treasure = RecordOf(player, id);
    treasure = SampleOf(id, *row, given++);
    // Most treasures grow with victories (`param`), and have grown as far as they can. The others
    // grow by devouring items, and he hasn't fed them yet.
    const AbilityExtraData& ability = AbilityOf(tables, treasure);
    const bool growsByVictories = ability.conditionType != GrowsBy::Devouring;
    if (treasure.bActive && growsByVictories) treasure.param = ability.conditionMaxNum;
  }
}

// The player pays for one or ten random prizes from a pool for ancient treasures.
void DrawPrizes(Visit& visit, const TosSuanGua& ask, TocSuanGua& reply) {
  constexpr int32_t drawnToday = Paired::todaySuanGuaTimes;
  GameServer& server = visit.server;
  if (!Ancient::IsPool(ask.index)) throw Refusal{RET_FAIL};
  const SuanguaData* pool = server.tables.suanguaData.Find(ask.index);
  if (!pool || (ask.count != 1 && ask.count != 10)) throw Refusal{RET_FAIL};
  if (visit.ValueOf(drawnToday) + ask.count > GameParamNumber(Parameter::DrawsADay))
    throw Refusal{RET_OTHER1_BUYTIMESLIMIT};
  TakeAll(visit, {{.id = pool->costID, .count = pool->costNum * ask.count}});
  for (int32_t i = 0; i < ask.count; ++i) {
    const int32_t won = server.dice.RandomFromWeight(pool->idArray, pool->weightArr);
    const auto place = std::ranges::find(pool->idArray, won) - pool->idArray.begin();
    reply.itemRewards.push_back({.id = won, .count = pool->numArray.at(size_t(place))});
  }
  visit.Give(reply.itemRewards);
  visit.AddToValue(drawnToday, ask.count);
}

}  // namespace

bool KeepFragments(Visit& visit, const Inventory& kind, int32_t count) {
  if (kind.infoTypes.empty() || kind.infoTypes[0] != InfoType::GuBaoSuiPian) return false;
  GubaoInfo& treasure = RecordOf(visit.player, kind.values.at(0));
  treasure.value += count;
  visit.Push(TocGubaoInfos{.infos = {treasure}});
  return true;
}

// Adds the stats that active ancient treasures give the main character (`isHero`) or a partner.
void AddAncient(const CsvManager& tables, const Player& player, bool isHero,
                BattleProperty& stats) {
  for (const GubaoInfo& treasure : Records(player)) {
    const GuBaoData* row = tables.guBaoDatas.Find(treasure.id);
    if (!treasure.bActive || !row) continue;
    const auto [statFactor, essenceFactor] = Ancient::GrowthOf(tables, *row, treasure);
    const float factorWithSet = statFactor * (1 + SuitShare(tables, player, *row));
    stats.xianyuanliMax +=
        std::round(essenceFactor * float(isHero ? row->xianyuanWeight01 : row->xianyuanWeight02));
    const auto& types = isHero ? row->proTypeArr01 : row->proTypeArr02;
    const auto& amounts = isHero ? row->proNumArr01 : row->proNumArr02;
    for (size_t i = 0; i < std::min(types.size(), amounts.size()); ++i)
      stats.ChangeCharacterPro(types[i], int(factorWithSet * float(amounts[i])));
    // What a treasure has gained by victories or items strengthens only its owner, the hero.
    if (isHero) AddStatsForProgress(tables, treasure, stats);
  }
}

// Registers the handlers of requests about ancient treasures (gubao).
void AnswerAncient(GameServer& server) {
  server.AtStart([&server](Player& player, Progress progress) {
    if (progress == Progress::End) GiveFirstTreasures(server.tables, player);
  });
  server.AtLogin([](Visit& visit) { visit.Push(visit.player.Of<TocGubaoInfos>()); });
  server.On(ChangeAncient);
  server.On(&TosSuanGua::specialType, DrawOf::AncientTreasures, DrawPrizes);
  server.AtVictory(LearnFromVictory);
}
