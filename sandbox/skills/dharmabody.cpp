#include "rules/dharmabody.h"

#include <algorithm>

#include "config/counted.h"
#include "config/csvmanager.h"
#include "config/item.h"
#include "config/shentong.h"
#include "core/ToolManager.h"
#include "protocol/ids.h"
#include "protocol/operations.h"
#include "protocol/ruins.h"
#include "rules/goods.h"
#include "rules/realms.h"
#include "sandbox/GameServer.h"
#include "sandbox/newplayers.h"
#include "sandbox/skills/skills.h"
#include "sandbox/stats.h"
#include "sandbox/treasures/treasures.h"

using namespace GameServerMessage;
using namespace QuorinProto;
using namespace DharmaOp;

namespace {

// One of the player's two dharma bodies (fashen), which strengthen his main character.
struct Body {
  int32_t &level, &exp, &books;
  std::vector<int32_t>& skills;
  bool isGolden;

  std::vector<ItemInfo> PriceOf(const FaShenData& row) const {
    return ToItems(isGolden ? Counted(row.tupoItemIDs02, row.topoItemNums02)
                            : Counted(row.tupoItemIDs, row.topoItemNums));
  }
};

// Returns the dharma body (index 0) or the golden body (index 1).
Body BodyOf(const Player& player, int64_t index) {
  constexpr int64_t golden = 1;
  if (index < 0 || index > golden) throw Refusal{RET_FAIL};
  FaShenInfo& info = player.Of<FaShenInfo>();
  if (index == golden) return {info.lv02, info.exp02, info.dashu02Times, info.skillIDs02, true};
  return {info.lv, info.exp, info.dashu01Times, info.skillIDs, false};
}

// The player trains two bodies. The golden one costs his hero's experience and coins, and the other
// one cultivation and pearls.
void PayForPoints(Visit& visit, bool isGolden, int64_t points) {
  if (!isGolden) {
    if (visit.player.props->JingjieCurrentXiuwei < DharmaBody::cultivation * points)
      throw Refusal{RET_DAOLV_NOTENOUGHRESOURCE};
    TakeAll(visit, {{.id = Goods::spiritPearl, .count = int32_t(DharmaBody::pearls * points)}});
    return visit.Pay(VQPROPTYPE_XIUWEI, DharmaBody::cultivation * points);
  }
  CharTotalData& hero = visit.MainCharacter();
  int64_t& exp = hero.mainData->exp;
  if (exp < DharmaBody::experience * points) throw Refusal{RET_QISHU_NOTENOUGHMAINCHAREXP};
  visit.Pay(VQPROPTYPE_MONEY, DharmaBody::coins * points);
  exp -= DharmaBody::experience * points;
  visit.PushExp(hero);
}

// What the player wants when he teaches a spirit body a skill from a book.
struct Lesson {
  int64_t book;         // its index in his bag
  int32_t way;          // Anywhere, NewPlace or ChosenPlace
  int32_t chosenPlace;  // only for ChosenPlace
};

// Returns which place gets the skill. A new one comes after those that the body has.
size_t PlaceFor(Dice& dice, const Body& body, const Lesson& lesson, int32_t skill, int32_t places,
                bool isLucky) {
  const size_t newPlace = body.skills.size();
  const bool hasRoom = int32_t(newPlace) < places;
  if (lesson.way == NewPlace) {
    if (!hasRoom) throw Refusal{};
    return newPlace;
  }
  std::vector<size_t> replaceable;  // the body can't have a skill in place of itself
  for (size_t i = 0; i < body.skills.size(); ++i)
    if (body.skills[i] != skill) replaceable.push_back(i);
  if (lesson.way == ChosenPlace) {
    if (!std::ranges::count(replaceable, size_t(lesson.chosenPlace))) throw Refusal{};
    return size_t(lesson.chosenPlace);
  }
  if (hasRoom && (isLucky || replaceable.empty())) return newPlace;
  if (replaceable.empty()) throw Refusal{};
  return replaceable[size_t(dice.Draw(0, int(replaceable.size())))];
}

// Uses a book to teach a skill to one of the player's spirit bodies. Returns false if he has no
// luck and learns nothing.
bool Learn(Visit& visit, Body& body, const Lesson& lesson) {
  const Inventory& book = visit.KindOf(lesson.book);
  // Some books fit only one of the two bodies, others (TongYong) fit both.
  const InfoType own = body.isGolden ? InfoType::JinShenSkillBook : InfoType::FaShenSkillBook;
  const InfoType use = book.infoTypes.empty() ? InfoType::None : book.infoTypes[0];
  if (use != own && use != InfoType::TongYongSkillBook) throw Refusal{};
  if (lesson.way < Anywhere || lesson.way > ChosenPlace) throw Refusal{};
  const auto [crystals, points] = DharmaBody::lessons[lesson.way];
  // Whenever the player has collected ten more points, he is certain to have luck.
  constexpr int32_t pointsPerLuck = 10;
  const bool isCertain = (body.books + points) / pointsPerLuck > body.books / pointsPerLuck;
  const bool isLucky = visit.server.dice.CheckRate(1, 2) || isCertain;
  const int32_t places = visit.server.tables.fashendata[body.level].skillNum;
  const int32_t skill = book.values.at(0);
  const size_t place = PlaceFor(visit.server.dice, body, lesson, skill, places, isLucky);
  if (crystals > 0) visit.Take(Goods::crystalShard, crystals);
  visit.TakeFrom(lesson.book);
  body.books += points;
  if (lesson.way == NewPlace && !isLucky) return false;
  body.skills.resize(std::max(body.skills.size(), place + 1));
  body.skills[place] = skill;
  return true;
}

const FaShenData& NextLevelOf(const Visit& visit, const Body& body) {
  return visit.server.tables.fashendata[std::clamp(body.level + 1, 1, DharmaBody::lastLevel)];
}

// Raises the body to its next level. A body that isn't active yet is raised to level 1.
void RaiseBody(Visit& visit, Body& body) {
  const FaShenData& next = NextLevelOf(visit, body);
  const int32_t neededExp = body.level > 0 ? next.upexp : 0;
  const BattleProperty stats = StatsOf(visit.server.tables, visit.player, visit.MainCharacter());
  if (body.level >= DharmaBody::lastLevel || body.exp < neededExp ||
      stats.xianyuanliMax < float(next.xianyuan))
    throw Refusal{};
  TakeAll(visit, body.PriceOf(next));
  body.exp -= neededExp;
  ++body.level;
}

// Buys points for the body's next level. `button` is the number of the button for a portion,
// from 1.
void CultivateBody(Visit& visit, Body& body, int32_t button) {
  using DharmaBody::portions;
  const FaShenData& next = NextLevelOf(visit, body);
  if (button < 1 || button > std::ssize(portions) || body.level >= DharmaBody::lastLevel ||
      body.exp >= next.upexp)
    throw Refusal{};
  // Points that the next level doesn't need count for the level after it. Before the last level,
  // the player can't buy more than he still needs.
  const bool isLastLevelNext = body.level + 1 >= DharmaBody::lastLevel;
  const int32_t portion = portions[button - 1];
  const int32_t gained = isLastLevelNext ? std::min(portion, next.upexp - body.exp) : portion;
  PayForPoints(visit, body.isGolden, gained);
  body.exp += gained;
}

// The player activates, raises or teaches one of his two spirit bodies. Only immortals have them.
void ChangeBody(Visit& visit, const TosFaShenOp& ask, TocFaShenOp& reply) {
  Body body = BodyOf(visit.player, ask.opType == LearnBook ? ask.param1 : ask.param2);
  const bool isActive = body.level > 0;
  const bool isImmortal = visit.player.props->JingjieLevel > lastMortalRealm;
  const bool mayChange = isImmortal && isActive == (ask.opType != Activate);
  if (ask.opType != TellAll && !mayChange) throw Refusal{};
  switch (ask.opType) {
    case BreakThrough:
    case Activate:
      RaiseBody(visit, body);
      break;
    case Cultivate:
      CultivateBody(visit, body, ask.param1);
      break;
    case LearnBook:
      reply.dashuresult =
          Learn(visit, body, {.book = ask.param2, .way = ask.param3, .chosenPlace = ask.param4});
      break;
    case TellAll:
      break;
    default:
      throw Refusal{};
  }
  visit.PushStats(visit.MainCharacter());
  reply.info = visit.player.Of<FaShenInfo>();
}

}  // namespace

// Adds what the player's two spirit bodies, the dharma body (index 0) and the golden one, bring his
// main character. Each realm as an immortal also brings him essence.
void AddBodies(const CsvManager& tables, const Player& player, BattleProperty& stats) {
  constexpr int32_t essencePerRealm = 50;
  const int32_t immortalRealms = std::max(0, player.props->JingjieLevel - lastMortalRealm);
  stats.xianyuanliMax += float(essencePerRealm * immortalRealms);
  for (const int64_t index : {0, 1}) {
    const Body body = BodyOf(player, index);
    const FaShenData* row = body.level > 0 ? tables.fashendata.Find(body.level) : nullptr;
    if (!row) continue;
    const auto& types = body.isGolden ? row->proTypes02 : row->proTypes;
    const auto& nums = body.isGolden ? row->proNums02 : row->proNums;
    for (size_t i = 0; i < std::min(types.size(), nums.size()); ++i) {
      // The effect of the four symbols raises the percentages of the dharma body.
      const bool isPercentage = ToolManager::GetProPercentUnit(types[i]) > 1;
      const bool isRaised = !body.isGolden && isPercentage;
      const int32_t raise = isRaised ? nums[i] * DharmaBody::percentOfSymbols / 100 : 0;
      stats.ChangeCharacterPro(types[i], nums[i] + raise);
    }
  }
}

// The player can train two bodies, the dharma body (index 0) and the golden one. Returns the
// abilities that he has from them.
std::vector<int32_t> AbilitiesOfBodies(const CsvManager& tables, const Player& player) {
  std::vector<int32_t> abilities;
  for (const int64_t index : {0, 1}) {
    const Body body = BodyOf(player, index);
    const FaShenData* row = body.level > 0 ? tables.fashendata.Find(body.level) : nullptr;
    if (!row) continue;
    const auto& own = body.isGolden ? row->abilityIDs02 : row->abilityIDs;
    abilities.insert(abilities.end(), own.begin(), own.end());
  }
  return abilities;
}

// Returns the skills of the player's two spirit bodies, the dharma body (index 0) and the golden
// one.
std::vector<int32_t> SkillsOfBodies(const Player& player) {
  std::vector<int32_t> skills;
  for (const int64_t index : {0, 1}) {
    const Body body = BodyOf(player, index);
    skills.insert(skills.end(), body.skills.begin(), body.skills.end());
  }
  return skills;
}

// Registers the handlers of requests about the player's two spirit bodies.
void AnswerDharmaBody(GameServer& server) {
  server.AtStart([](Player& player, Progress progress) {
    if (progress != Progress::End) return;
    constexpr int32_t swordOfHeaven = 107001;
    EnsureAtLeast(player, Goods::spiritPearl, 9000);
    player.Of<FaShenInfo>() = {
        .lv = 6, .exp = 81000, .skillIDs = {swordOfHeaven}, .dashu01Times = 7};
  });
  server.AtLogin([](Visit& visit) {
    visit.Push(
        TocFaShenOp{.opType = TellAll, .bSuccess = true, .info = visit.player.Of<FaShenInfo>()});
  });
  server.On(ChangeBody);
}
