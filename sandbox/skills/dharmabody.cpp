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
    std::vector<ItemInfo> price;
    for (const auto& [id, count] : Counted(isGolden ? row.tupoItemIDs02 : row.tupoItemIDs,
                                           isGolden ? row.topoItemNums02 : row.topoItemNums))
      price.push_back({.id = id, .count = count});
    return price;
  }
};

Body BodyOf(const Player& player, int64_t index) {
  if (index < 0 || index > 1) throw Refusal{RET_FAIL};
  FaShenInfo& info = player.Of<FaShenInfo>();
  if (index == 1) return {info.lv02, info.exp02, info.dashu02Times, info.skillIDs02, true};
  return {info.lv, info.exp, info.dashu01Times, info.skillIDs, false};
}

void PayForEssence(Visit& visit, bool isGolden, int64_t points) {
  if (!isGolden) {
    if (visit.player.props->JingjieCurrentXiuwei < DharmaBody::cultivation * points)
      throw Refusal{RET_DAOLV_NOTENOUGHRESOURCE};
    TakeAll(visit, {{.id = Goods::spiritPearl, .count = int32_t(DharmaBody::pearls * points)}});
    return visit.Pay(VQPROPTYPE_XIUWEI, DharmaBody::cultivation * points);
  }
  CharTotalData& hero = visit.Character(1);
  int64_t& exp = hero.mainData->exp;
  if (exp < DharmaBody::experience * points) throw Refusal{RET_QISHU_NOTENOUGHMAINCHAREXP};
  visit.Pay(VQPROPTYPE_MONEY, DharmaBody::coins * points);
  exp -= DharmaBody::experience * points;
  visit.PushExp(hero);
}

// Uses a book to teach a skill to one of the player's spirit bodies. Returns false if he has no
// luck and learns nothing.
bool Learn(Visit& visit, const TosFaShenOp& ask, Body& body, int32_t places) {
  const Inventory& book = visit.KindOf(ask.param2);
  const InfoType own = body.isGolden ? InfoType::JinShenSkillBook : InfoType::FaShenSkillBook;
  const InfoType use = book.infoTypes.empty() ? InfoType::None : book.infoTypes[0];
  if (use != own && use != InfoType::TongYongSkillBook) throw Refusal{};
  const bool hasRoom = std::ssize(body.skills) < places;
  constexpr int32_t perGuarantee = 10;
  if (ask.param3 < Anywhere || ask.param3 > ChosenPlace) throw Refusal{};
  const auto [crystals, counted] = DharmaBody::lessons[ask.param3];
  const bool isDue = (body.books + counted) / perGuarantee > body.books / perGuarantee;
  const bool isLucky = visit.server.dice.CheckRate(1, 2) || isDue;
  size_t place = body.skills.size();
  switch (ask.param3) {
    case Anywhere: {
      std::vector<size_t> others;  // places that have another ability than this
      for (size_t i = 0; i < body.skills.size(); ++i)
        if (body.skills[i] != book.values.at(0)) others.push_back(i);
      if (!hasRoom && others.empty()) throw Refusal{};
      if (!others.empty() && (!hasRoom || !isLucky))
        place = others[size_t(visit.server.dice.Draw(0, int(others.size())))];
      break;
    }
    case NewPlace:
      if (!hasRoom) throw Refusal{};
      visit.Take(Goods::crystalShard, crystals);
      break;
    case ChosenPlace:
      if (ask.param4 < 0 || ask.param4 >= std::ssize(body.skills) ||
          body.skills[size_t(ask.param4)] == book.values.at(0))
        throw Refusal{};
      visit.Take(Goods::crystalShard, crystals);
      place = size_t(ask.param4);
      break;
    default:
      throw Refusal{};
  }
  visit.TakeFrom(ask.param2);
  body.books += counted;
  if (ask.param3 == NewPlace && !isLucky) return false;
  if (place == body.skills.size()) body.skills.push_back(0);
  body.skills[place] = book.values.at(0);
  return true;
}

void Do(Visit& visit, const TosFaShenOp& ask, TocFaShenOp& reply) {
  const CsvManager& tables = visit.server.tables;
  Body body = BodyOf(visit.player, ask.opType == LearnBook ? ask.param1 : ask.param2);
  const bool isMortal = visit.player.props->JingjieLevel <= lastMortalRealm;
  if (ask.opType != TellAll && (isMortal || (body.level > 0) != (ask.opType != Activate)))
    throw Refusal{};
  const FaShenData& next = tables.fashendata[std::clamp(body.level + 1, 1, DharmaBody::lastLevel)];
  CharTotalData& hero = visit.Character(1);
  const auto hasEssence = [&] {
    return StatsOf(tables, visit.player, hero).xianyuanliMax >= float(next.xianyuan);
  };
  switch (ask.opType) {
    case BreakThrough:
      if (body.level >= DharmaBody::lastLevel || body.exp < next.upexp || !hasEssence())
        throw Refusal{};
      TakeAll(visit, body.PriceOf(next));
      body.exp -= next.upexp;
      ++body.level;
      break;
    case Activate:
      if (!hasEssence()) throw Refusal{};
      TakeAll(visit, body.PriceOf(next));
      body.level = 1;
      break;
    case Cultivate: {
      using DharmaBody::portions;
      if (ask.param1 < 1 || ask.param1 > std::ssize(portions) ||
          body.level >= DharmaBody::lastLevel || body.exp >= next.upexp)
        throw Refusal{};
      // The player may buy more essence than the next level needs, because the rest counts for the
      // level after it. `portions[2]` is the largest portion, so it doesn't limit him. Before the
      // last level, he can't buy more than he still needs.
      const int32_t useful =
          body.level + 1 < DharmaBody::lastLevel ? portions[2] : next.upexp - body.exp;
      const int32_t gained = std::min(portions[ask.param1 - 1], useful);
      PayForEssence(visit, body.isGolden, gained);
      body.exp += gained;
      break;
    }
    case LearnBook:
      reply.dashuresult = Learn(visit, ask, body, tables.fashendata[body.level].skillNum);
      break;
    case TellAll:
      break;
    default:
      throw Refusal{};
  }
  visit.PushStats(hero);
  reply.info = visit.player.Of<FaShenInfo>();
}

}  // namespace

void AddBodies(const CsvManager& tables, const Player& player, BattleProperty& stats) {
  constexpr int32_t perRealm = 50;
  stats.xianyuanliMax +=
      float(perRealm * std::max(0, player.props->JingjieLevel - lastMortalRealm));
  for (const int64_t index : {0, 1}) {
    const Body body = BodyOf(player, index);
    const FaShenData* row = body.level > 0 ? tables.fashendata.Find(body.level) : nullptr;
    if (!row) continue;
    const auto& types = body.isGolden ? row->proTypes02 : row->proTypes;
    const auto& nums = body.isGolden ? row->proNums02 : row->proNums;
    for (size_t i = 0; i < std::min(types.size(), nums.size()); ++i) {
      const bool isRaised = !body.isGolden && ToolManager::GetProPercentUnit(types[i]) > 1;
      stats.ChangeCharacterPro(
          types[i], isRaised ? nums[i] * (100 + DharmaBody::percentOfSymbols) / 100 : nums[i]);
    }
  }
}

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

std::vector<int32_t> SkillsOfBodies(const Player& player) {
  std::vector<int32_t> skills;
  for (const int64_t index : {0, 1}) {
    const Body body = BodyOf(player, index);
    skills.insert(skills.end(), body.skills.begin(), body.skills.end());
  }
  return skills;
}

void AnswerDharmaBody(GameServer& server) {
  server.AtStart([](Player& player, Progress progress) {
    if (progress != Progress::End) return;
    constexpr int32_t swordOfHeaven = 107001;
    Bring(player, Goods::spiritPearl, 9000);
    player.Of<FaShenInfo>() = {
        .lv = 6, .exp = 81000, .skillIDs = {swordOfHeaven}, .dashu01Times = 7};
  });
  server.AtLogin([](Visit& visit) {
    visit.Push(
        TocFaShenOp{.opType = TellAll, .bSuccess = true, .info = visit.player.Of<FaShenInfo>()});
  });
  server.On(Do);
}
