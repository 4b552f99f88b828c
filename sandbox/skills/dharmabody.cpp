#include "rules/dharmabody.h"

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
  int32_t &level, &exp, &lessonPoints;
  std::vector<int32_t>& skills;
  bool isGolden;

  std::vector<ItemInfo> PriceOf(const FaShenData& row) const {
    return ToItems(isGolden ? Counted(row.tupoItemIDs02, row.topoItemNums02)
                            : Counted(row.tupoItemIDs, row.topoItemNums));
  }
};

constexpr int64_t dharmaBody = 0, goldenBody = 1;  // how requests name the two
Body BodyOf(const Player& player, int64_t index) {
  if (index < dharmaBody || index > goldenBody) throw Refusal{RET_FAIL};
  FaShenInfo& info = player.Of<FaShenInfo>();
  if (index == goldenBody) return {info.lv02, info.exp02, info.dashu02Times, info.skillIDs02, true};
  return {info.lv, info.exp, info.dashu01Times, info.skillIDs, false};
}

void PayForDharmaBody(Visit& visit, int64_t points) {
  if (visit.player.props->JingjieCurrentXiuwei < DharmaBody::cultivation * points)
    throw Refusal{RET_DAOLV_NOTENOUGHRESOURCE};
  TakeAll(visit, {{.id = Goods::spiritPearl, .count = int32_t(DharmaBody::pearls * points)}});
  visit.Pay(VQPROPTYPE_XIUWEI, DharmaBody::cultivation * points);
}

void PayForGoldenBody(Visit& visit, int64_t points) {
  CharTotalData& hero = visit.MainCharacter();
  int64_t& exp = hero.mainData->exp;
  if (exp < DharmaBody::experience * points) throw Refusal{RET_QISHU_NOTENOUGHMAINCHAREXP};
  visit.Pay(VQPROPTYPE_MONEY, DharmaBody::coins * points);
  exp -= DharmaBody::experience * points;
  visit.LevelUpAndPush(hero);  // every change of his experience is sent in this way, also a loss
}

// What the player wants when he teaches a spirit body a skill from a book.
struct Lesson {
  int64_t book;         // its index in his bag
  int32_t way;          // Anywhere, NewPlace or ChosenPlace
  int32_t chosenPlace;  // only for ChosenPlace
};

// Returns which place of the body gets the skill: a new one if he has luck (NewPlace), the one that
// the player has chosen (ChosenPlace), or any (Anywhere). In the last case, luck decides between a
// new place and a random old one, unless only one of both is possible.
std::optional<size_t> PlaceFor(Visit& visit, const Body& body, const Lesson& lesson, int32_t skill,
                               bool isLucky) {
  const size_t newPlace = body.skills.size();
  const bool hasRoom = int32_t(newPlace) < visit.server.tables.fashendata[body.level].skillNum;
  std::vector<size_t> oldPlaces;  // those with another skill, since a skill can't replace itself
  for (size_t i = 0; i < body.skills.size(); ++i)
    if (body.skills[i] != skill) oldPlaces.push_back(i);
  if (lesson.way == ChosenPlace) {
    if (!std::ranges::count(oldPlaces, size_t(lesson.chosenPlace))) throw Refusal{};
    return size_t(lesson.chosenPlace);
  }
  const bool needsNewPlace = lesson.way == NewPlace || oldPlaces.empty();
  if (needsNewPlace && !hasRoom) throw Refusal{};
  if (lesson.way == NewPlace && !isLucky) return std::nullopt;
  if (needsNewPlace || (hasRoom && isLucky)) return newPlace;
  return oldPlaces[size_t(visit.server.dice.Draw(0, int(oldPlaces.size())))];
}

// Returns whether the player has luck with a lesson. With every tenth point, it is certain.
bool DrawLuck(Dice& dice, int32_t points, int32_t gained) {
  constexpr int32_t pointsPerLuck = 10;
  const bool isCertain = (points + gained) / pointsPerLuck > points / pointsPerLuck;
  return dice.CheckRate(1, 2) || isCertain;
}

bool Fits(const Inventory& book, const Body& body) {
  const InfoType own = body.isGolden ? InfoType::JinShenSkillBook : InfoType::FaShenSkillBook;
  const InfoType use = book.infoTypes.empty() ? InfoType::None : book.infoTypes[0];
  return use == own || use == InfoType::TongYongSkillBook;  // the latter fits both bodies
}

// Teaches a spirit body a skill from a book. For a new place (NewPlace), the player needs luck.
// Without it, the book is lost, and this returns false. Lessons bring points, and with every tenth
// point, luck is certain.
bool Learn(Visit& visit, Body& body, const Lesson& lesson) {
  const Inventory& book = visit.KindOf(lesson.book);
  const bool isWayKnown = lesson.way >= Anywhere && lesson.way <= ChosenPlace;
  if (!Fits(book, body) || !isWayKnown) throw Refusal{};
  const auto [crystals, addedPoints] = DharmaBody::lessons[lesson.way];
  const bool isLucky = DrawLuck(visit.server.dice, body.lessonPoints, addedPoints);
  const int32_t skill = book.values.at(0);
  const auto place = PlaceFor(visit, body, lesson, skill, isLucky);  // may refuse the request
  if (crystals > 0) visit.Take(Goods::crystalShard, crystals);
  visit.TakeFrom(lesson.book);
  body.lessonPoints += addedPoints;
  if (!place) return false;
  body.skills.resize(std::max(body.skills.size(), *place + 1));
  body.skills[*place] = skill;
  return true;
}

const FaShenData& NextLevelOf(const Visit& visit, const Body& body) {
  if (body.level >= DharmaBody::lastLevel) throw Refusal{};
  return visit.server.tables.fashendata[body.level + 1];
}

// Raises the body to its next level. Level 1, which activates the body, needs no points.
void RaiseBody(Visit& visit, Body& body) {
  const FaShenData& next = NextLevelOf(visit, body);
  const int32_t neededExp = body.level > 0 ? next.upexp : 0;
  if (body.exp < neededExp) throw Refusal{};
  const BattleProperty stats = StatsOf(visit.server.tables, visit.player, visit.MainCharacter());
  if (stats.xianyuanliMax < float(next.xianyuan)) throw Refusal{};
  TakeAll(visit, body.PriceOf(next));
  body.exp -= neededExp;
  ++body.level;
}

// Buys points for the body's next level. Each button (from 1) buys another portion.
void CultivateBody(Visit& visit, Body& body, int32_t button) {
  using DharmaBody::portions;
  const FaShenData& next = NextLevelOf(visit, body);
  if (button < 1 || button > std::ssize(portions) || body.exp >= next.upexp) throw Refusal{};
  // Points left over count for the level after that. Before the last level, none may be left over.
  const bool isLastLevelNext = body.level + 1 >= DharmaBody::lastLevel;
  const int32_t portion = portions[button - 1];
  const int32_t gained = isLastLevelNext ? std::min(portion, next.upexp - body.exp) : portion;
  if (body.isGolden)
    PayForGoldenBody(visit, gained);
  else
    PayForDharmaBody(visit, gained);
  body.exp += gained;
}

void TellBodies(Visit& visit, TocFaShenOp& reply) {
  visit.PushStats(visit.MainCharacter());
  reply.info = visit.player.Of<FaShenInfo>();
}

// Shows the player both of his spirit bodies, although the request names one of them (in param2).
void ShowBodies(Visit& visit, const TosFaShenOp& ask, TocFaShenOp& reply) {
  BodyOf(visit.player, ask.param2);  // refuses a wrong index
  TellBodies(visit, reply);
}

// Returns one of the player's spirit bodies if he can change it now. Only immortals have them. He
// can activate a body only once, and everything else needs an active one.
Body BodyToChange(const Player& player, int64_t index, int32_t operation) {
  const Body body = BodyOf(player, index);
  const bool isActive = body.level > 0;
  const bool isReady = operation == Activate ? !isActive : isActive;
  if (!isReady || player.props->JingjieLevel <= lastMortalRealm) throw Refusal{};
  return body;
}

// The player activates, raises or teaches one of his two spirit bodies.
void ChangeBody(Visit& visit, const TosFaShenOp& ask, TocFaShenOp& reply) {
  // To teach a body, the request names it in param1. For everything else, it does so in param2.
  const int64_t index = ask.opType == LearnBook ? ask.param1 : ask.param2;
  Body body = BodyToChange(visit.player, index, ask.opType);
  if (ask.opType == Activate || ask.opType == BreakThrough)
    RaiseBody(visit, body);
  else if (ask.opType == Cultivate)
    CultivateBody(visit, body, /*button=*/ask.param1);
  else if (ask.opType == LearnBook)
    reply.dashuresult =
        Learn(visit, body, {.book = ask.param2, .way = ask.param3, .chosenPlace = ask.param4});
  else
    throw Refusal{};
  TellBodies(visit, reply);
}

// Gives a player who starts at the end of the game a dharma body that is ready for its next level.
void GiveTrainedBody(Player& player, Progress progress) {
  if (progress != Progress::End) return;
  constexpr int32_t swordOfHeaven = 107001, expForLevel7 = 81'000, expToBuy = 3'000;
  // Ten lesson points bring certain luck. His first lesson for a new place brings the last of them.
  constexpr int32_t pointsOfFirstLesson = DharmaBody::lessons[NewPlace].points;
  constexpr int32_t lessonPoints = 10 - pointsOfFirstLesson;
  EnsureAtLeast(player, Goods::spiritPearl, expToBuy * DharmaBody::pearls);
  player.Of<FaShenInfo>() = {
      .lv = 6, .exp = expForLevel7, .skillIDs = {swordOfHeaven}, .dashu01Times = lessonPoints};
}

}  // namespace

// Adds what his two spirit bodies and his realms as an immortal bring the main character.
void AddBodies(const CsvManager& tables, const Player& player, BattleProperty& stats) {
  constexpr int32_t essencePerRealm = 50;
  const int32_t immortalRealms = std::max(0, player.props->JingjieLevel - lastMortalRealm);
  stats.xianyuanliMax += float(essencePerRealm * immortalRealms);
  for (const int64_t index : {dharmaBody, goldenBody}) {
    const Body body = BodyOf(player, index);
    const FaShenData* row = body.level > 0 ? tables.fashendata.Find(body.level) : nullptr;
    if (!row) continue;
    const auto& types = body.isGolden ? row->proTypes02 : row->proTypes;
    const auto& nums = body.isGolden ? row->proNums02 : row->proNums;
    for (size_t i = 0; i < std::min(types.size(), nums.size()); ++i) {
      // The effect of the four symbols raises the percentages of the dharma body.
      const bool isRaised = !body.isGolden && ToolManager::GetProPercentUnit(types[i]) > 1;
      const int32_t raise = isRaised ? nums[i] * DharmaBody::percentOfSymbols / 100 : 0;
      stats.ChangeCharacterPro(types[i], nums[i] + raise);
    }
  }
}

// Returns the abilities that the player's dharma body and golden body have at their present levels.
std::vector<int32_t> AbilitiesOfBodies(const CsvManager& tables, const Player& player) {
  std::vector<int32_t> abilities;
  for (const int64_t index : {dharmaBody, goldenBody}) {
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
  for (const int64_t index : {dharmaBody, goldenBody})
    std::ranges::copy(BodyOf(player, index).skills, std::back_inserter(skills));
  return skills;
}

// Registers all that the server does about dharma bodies, which make the player's hero stronger.
void AnswerDharmaBody(GameServer& server) {
  server.AtStart(GiveTrainedBody);
  server.AtLogin([](Visit& visit) {
    visit.Push(
        TocFaShenOp{.opType = TellAll, .bSuccess = true, .info = visit.player.Of<FaShenInfo>()});
  });
  server.On(&TosFaShenOp::opType, TellAll, ShowBodies);
  server.On(ChangeBody);  // all other requests about them
}
