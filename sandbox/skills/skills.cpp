#include "sandbox/skills/skills.h"

#include <algorithm>

#include "config/counted.h"
#include "config/csvmanager.h"
#include "config/cultivationrows.h"
#include "config/item.h"
#include "config/skill.h"
#include "protocol/bag.h"
#include "protocol/describe.h"
#include "protocol/ids.h"
#include "protocol/kinds.h"
#include "protocol/operations.h"
#include "protocol/ruins.h"
#include "protocol/treasure.h"
#include "rules/essence.h"
#include "rules/goods.h"
#include "sandbox/GameServer.h"
#include "sandbox/pairs.h"
#include "sandbox/quests/tasks.h"
#include "sandbox/treasures/treasures.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

// Skills that the player has learned from books. Their first level has cost no skill points.
struct Begun : wire::Message {
  std::vector<int32_t> byBook;
  static const wire::Schema schema;
};
MESSAGE(Begun, REP(1, byBook));

constexpr int32_t bookPoints = Paired::tianshuPoint;
constexpr int32_t unplaced = -1;  // the place of a skill that the character doesn't use

// --- Skill types. A type is a skill with all its levels, and has the id of the first one ---

const Skill& RowOf(const Visit& visit, int32_t id) {
  const Skill* row = visit.server.tables.skillData.Find(id);
  if (!row) throw Refusal{RET_SKILL_SKILLCONFIGNOTFIND};
  return *row;
}

SkillPosItemType KindOf(const Visit& visit, const Skill& row) {
  const SkillPosTypeData* type = visit.server.tables.skillPosTypeData.Find(row.skillPosTypeId);
  return type ? type->skillPosItemType : SkillPosItemType::None;
}

// Returns whether the character has learned this level of a skill. The id 0 stands for no skill.
bool HasReached(const Visit& visit, CharTotalData& character, int32_t id) {
  if (id < 1) return true;
  const CharLearnedSkillData* learned = FindLearned(visit, character, RowOf(visit, id));
  return learned && learned->skillID >= id;
}

void Tell(Visit& visit, const CharTotalData& character, std::vector<CharLearnedSkillData> skills,
          CmdPackageUpdateType type = VQPACKAGEUPDATETYPE_UPDATE) {
  visit.Push(TocUpdateCharInfo{
      .Updatetype = type, .charIndex = character.mainData->id, .skills = std::move(skills)});
}

// Takes the skill's price, multiplied by `times`, or refuses if the player can't pay all of it.
void PayFor(Visit& visit, CharTotalData& character, const Skill& row, int32_t times) {
  std::vector<ItemInfo> items;
  for (const auto& [id, count] : Counted(row.inventoryIDs, row.inventoryNums))
    items.push_back({.id = id, .count = count * times});
  const int64_t exp = int64_t{row.reqExp} * times, xiuwei = int64_t{row.reqXiuWei} * times;
  const int64_t coins = int64_t{row.reqCoin} * times;
  const ActorProps& props = *visit.player.props;
  CharMainData& main = *character.mainData;
  if (main.exp < exp || props.JingjieCurrentXiuwei < xiuwei || props.Coin < coins)
    throw Refusal{RET_DAOLV_NOTENOUGHRESOURCE};
  if (!items.empty()) TakeAll(visit, items);
  main.exp -= exp;
  visit.Push(
      TocActorCharSingle{.charIndex = main.id, .types = {CharacterPart::Exp}, .charExp = main.exp});
  visit.Pay(VQPROPTYPE_XIUWEI, xiuwei);
  visit.Pay(VQPROPTYPE_MONEY, coins);
}

// --- How skills are cast ---

// Puts a skill into a place of the order of use in fights. A negative `ask.pos` takes it out.
void PlaceSkill(Visit& visit, const TosSkillSelect& ask) {
  CharTotalData& character = visit.Character(ask.charIndex);
  CharLearnedSkillData* chosen = FindLearned(visit, character, RowOf(visit, ask.configID));
  if (!chosen) throw Refusal{RET_SKILL_SKILLNOTLEARNED};
  const JingJieData& realm = visit.server.tables.jingJieData[visit.player.props->JingjieLevel];
  if (ask.pos >= realm.skillMaxNum) throw Refusal{RET_SKILL_SKILLMAXLIMIT};
  std::vector<CharLearnedSkillData> changed;
  // The skill that had this place loses it.
  for (CharLearnedSkillData& other : character.skills)
    if (ask.pos >= 0 && other.pos == ask.pos && &other != chosen) {
      other.pos = unplaced;
      changed.push_back(other);
    }
  chosen->pos = std::max(ask.pos, unplaced);
  changed.push_back(*chosen);
  Tell(visit, character, changed);
}

// Exchanges two places of the order in which a character uses his skills.
void SwapPlaces(Visit& visit, const TosSkillSwapPos& ask) {
  CharTotalData& character = visit.Character(ask.charIndex);
  if (ask.sPos < 0 || ask.dPos < 0) throw Refusal{RET_FAIL};
  std::vector<CharLearnedSkillData> changed;
  for (CharLearnedSkillData& skill : character.skills)
    if (skill.pos == ask.sPos || skill.pos == ask.dPos) {
      skill.pos = skill.pos == ask.sPos ? ask.dPos : ask.sPos;
      changed.push_back(skill);
    }
  Tell(visit, character, changed);
}

// Changes whether a character begins fights with a skill, or how much essence he spends on it.
void SetCasting(Visit& visit, const TosSkillSetFirst& ask, TocSkillSetFirst&) {
  CharTotalData& character = visit.Character(ask.charIndex);
  CharLearnedSkillData* known = FindLearned(visit, character, RowOf(visit, ask.configID));
  if (!known) throw Refusal{RET_SKILL_SKILLNOTLEARNED};
  if (ask.setType == Casting::First)
    known->bFirst = !known->bFirst;
  else if (ask.setType == Casting::EssenceRate && ask.param >= 1 && ask.param <= lastEssenceRate)
    known->costRate = ask.param;
  else
    throw Refusal{RET_FAIL};
  Tell(visit, character, {*known});
}

// --- Learning ---

// Returns the highest level that the player ever had in each book's skill. Up to it, he pays less.
std::vector<PackageItemInfo>& HighestLevels(const Player& player) {
  return player.Of<TocUpdateMapInfo>().items;
}

void TellHighestLevels(Visit& visit) {
  visit.Push(
      TocUpdateMapInfo{.type = CountsOf::BooksLearned, .items = HighestLevels(visit.player)});
}

// Takes the book points that a skill costs. Only a level that is new to the player costs more.
void PayForBook(Visit& visit, CharTotalData& character, const Skill& row) {
  if (visit.ValueOf(bookPoints) < row.tianshuPoint) throw Refusal{RET_SKILL_SKILLPOINTNOTENOUGH};
  int32_t& highest =
      FindOrAdd(HighestLevels(visit.player), &PackageItemInfo::configID, row.skillPosTypeId).count;
  if (row.lv > highest) {
    PayFor(visit, character, row, /*times=*/1);
    highest = row.lv;
  }
  visit.AddToValue(bookPoints, -row.tianshuPoint);
}

// Throws a Refusal unless the character fulfills all conditions of this level.
void CheckConditions(const Visit& visit, CharTotalData& character, const Skill& row) {
  const ActorProps& props = *visit.player.props;
  if (props.JingjieLevel < row.jingjieLv) throw Refusal{RET_SKILL_JINGJIENOTENOUGH};
  if (props.MenpaiWeiwang < row.weiwang) throw Refusal{RET_MENPAIJOB_NOTENOUGHWEIWANG};
  const auto hasReached = [&](int32_t id) { return HasReached(visit, character, id); };
  if (!hasReached(row.upRequiredskillID) || !std::ranges::all_of(row.needSkillIDs, hasReached))
    throw Refusal{RET_SKILL_CANNOTLEARN};
  const bool isOfBooks = KindOf(visit, row) == SkillPosItemType::TianshuSkill;
  if (isOfBooks && character.mainData->lv < row.characterLv) throw Refusal{RET_LEVEL_NOT_ENOUGH};
}

void PayForLevel(Visit& visit, CharTotalData& character, const Skill& row) {
  using enum SkillPosItemType;
  const SkillPosItemType kind = KindOf(visit, row);
  if (kind == TianshuSkill) return PayForBook(visit, character, row);
  const bool costsPoints = kind == OrlavinSkill || kind == MenPai || kind == StuntSkill;
  if (!costsPoints) throw Refusal{RET_SKILL_CANNOTLEARN};
  ChangeSkillPoints(visit, character, -row.skillPointCost);
}

// Teaches a character the next level of a skill.
void Learn(Visit& visit, const TosSkillLearn& ask, TocSkillLearn&) {
  const Skill& row = RowOf(visit, ask.skillID);
  CharTotalData& character = visit.Character(ask.charIndex);
  CharLearnedSkillData* learned = FindLearned(visit, character, row);
  const int32_t firstLevel = row.skillPosTypeId;  // a type has the id of its first level
  const int32_t next = learned ? RowOf(visit, learned->skillID).nextSkillID : firstLevel;
  if (row.id != next) throw Refusal{RET_FAIL};
  CheckConditions(visit, character, row);
  PayForLevel(visit, character, row);
  if (learned) {
    learned->skillID = row.id;
    learned->AddLevel = 0;  // levels lent by treasures: LendArts adds them after each request
  } else {
    // In fights, he spends as much essence on a new skill as possible, until the player changes it.
    learned = &character.skills.emplace_back(
        CharLearnedSkillData{.pos = unplaced, .skillID = row.id, .costRate = lastEssenceRate});
  }
  Tell(visit, character, {*learned});
}

// Teaches a character the skill of a book, and uses up the book.
void LearnFromBook(Visit& visit, const TosSkillBookLearn& ask, TocSkillBookLearn&) {
  const Inventory& book = visit.KindOf(ask.itemIndex);
  CharTotalData& character = visit.Character(ask.charIndex);
  if (book.InventoryType != InventoryType::SkillBook || book.values.empty()) throw Refusal{};
  // Such books only teach the player's dharma bodies, which are spirits.
  constexpr InfoType ofBodies[] = {InfoType::JinShenSkillBook, InfoType::FaShenSkillBook,
                                   InfoType::TongYongSkillBook};
  if (std::ranges::find_first_of(book.infoTypes, ofBodies) != book.infoTypes.end())
    throw Refusal{RET_SKILL_CANNOTLEARN};
  const Skill& row = RowOf(visit, book.values[0]);
  if (FindLearned(visit, character, row)) throw Refusal{};
  if (visit.player.props->JingjieLevel < row.jingjieLv) throw Refusal{RET_SKILL_JINGJIENOTENOUGH};
  visit.TakeFrom(ask.itemIndex);
  character.skills.push_back({.pos = unplaced, .skillID = row.id});
  // He hasn't paid skill points for this level, so he gets none back when he forgets the skill.
  visit.player.Of<Begun>().byBook.push_back(row.skillPosTypeId);
  Tell(visit, character, {character.skills.back()});
}

// Returns how much experience a skill needs from this level to its last one.
int32_t ExpToLastLevel(const Visit& visit, const Skill& row) {
  int32_t needed = 0;
  for (const Skill* level = &row; level->nextSkillID > 0; level = &RowOf(visit, level->nextSkillID))
    needed += level->upExp;
  return needed;
}

// Raises a skill as far as its experience and the player's realm allow.
void RaiseByExp(const Visit& visit, CharLearnedSkillData& learned) {
  const Skill* level = &RowOf(visit, learned.skillID);
  while (learned.exp >= level->upExp && level->nextSkillID > 0 &&
         visit.player.props->JingjieLevel >= level->jingjieLv) {
    learned.exp -= level->upExp;
    learned.skillID = level->nextSkillID;
    level = &RowOf(visit, learned.skillID);
  }
}

constexpr int32_t expPerStep = 20;  // of training

// Returns how many steps of training bring a skill with this experience to its last level. It can
// have enough experience already, but wait for the player's next realm. Then one step raises it.
int32_t UsefulSteps(const Visit& visit, const Skill& row, int32_t exp) {
  const int32_t neededExp = ExpToLastLevel(visit, row) - exp;
  return std::max((neededExp + expPerStep - 1) / expPerStep, 1);
}

// Trains a skill for immortals, once or ten times. Steps that would have no effect cost nothing.
void Train(Visit& visit, const TosSkillBookLearn& ask, TocSkillBookLearn&) {
  const int32_t skillID = ask.params.at(0);
  const int32_t wantedSteps = ask.params.at(1) == ArtOp::Ten ? 10 : 1;
  const Skill& row = RowOf(visit, skillID);
  CharTotalData& character = visit.Character(ask.charIndex);
  CharLearnedSkillData* learned = FindLearned(visit, character, row);
  if (!learned || learned->skillID != skillID || row.nextSkillID < 1 ||
      KindOf(visit, row) != SkillPosItemType::Fairy)
    throw Refusal{};
  const int32_t steps = std::min(wantedSteps, UsefulSteps(visit, row, learned->exp));
  const ActorProps& props = *visit.player.props;
  if (props.MenpaiWeiwang < row.weiwang * steps) throw Refusal{RET_MENPAIJOB_NOTENOUGHWEIWANG};
  if (props.JingjieLevel < row.jingjieLv) throw Refusal{RET_SKILL_JINGJIENOTENOUGH};
  PayFor(visit, character, row, steps);
  learned->exp += expPerStep * steps;
  RaiseByExp(visit, *learned);
  Tell(visit, character, {*learned});
}

// --- Forgetting ---

// Makes a character forget all skills from the heavenly books, or all usual ones.
void Reset(Visit& visit, const TosSkillReset& ask, TocSkillReset&) {
  const bool areOfBooks = ask.param == ArtsOf::Books;
  const auto kind = areOfBooks ? SkillPosItemType::TianshuSkill : SkillPosItemType::OrlavinSkill;
  const auto isForgotten = [&](const Skill& row) { return KindOf(visit, row) == kind; };
  CharTotalData& character = visit.Character(ask.charIndex);
  if (std::ranges::none_of(character.skills, [&](const CharLearnedSkillData& learned) {
        return isForgotten(RowOf(visit, learned.skillID));
      }))
    throw Refusal{RET_SKILL_SKILLNOTLEARNED};
  visit.Take(areOfBooks ? Goods::oblivionPill : Goods::heartPill);
  ForgetSkills(visit, character, isForgotten);
  if (areOfBooks) TellHighestLevels(visit);  // up to these, learning them again costs less
}

// --- Players who start near the end of the game ---

// Gives the main character of an advanced player some skills, three of which he uses in fights.
void TeachVeteran(const CsvManager& tables, Player& player) {
  std::vector<CharLearnedSkillData>& skills = player.chars.at(0).skills;
  const auto teach = [&](int32_t type, int32_t level, int32_t place) {
    const auto known = std::ranges::find_if(skills, [&](const CharLearnedSkillData& learned) {
      return tables.skillData[learned.skillID].skillPosTypeId == type;
    });
    CharLearnedSkillData& skill = known == skills.end() ? skills.emplace_back() : *known;
    // The levels of a skill have ids that follow each other, beginning with its type.
    skill = {.pos = place, .skillID = type + level - 1, .costRate = 1};
  };
  constexpr int32_t swords = 101001, rain = 101021, heal = 101101, cloudStep = 103001,
                    brewer = 104021, gardener = 104041, stunt = 106001;
  teach(swords, 10, 0);
  teach(rain, 8, 1);
  teach(heal, 6, 2);
  teach(cloudStep, 2, unplaced);
  teach(stunt, 1, unplaced);
  teach(brewer, 5, unplaced);
  teach(gardener, 5, unplaced);
}

// Ends a chain of tasks as if the player had been rewarded for all of them.
void CloseChain(Player& player, int32_t first, int32_t last) {
  for (TaskInfo& task : player.Of<Tasks>().all)
    if (task.taskID == first) task = {.taskID = last, .status = VQTASKSTATUS_REWARD};
}

// Gives a player at the end of the game some skills, and opens the first two heavenly books.
void StartSkills(const CsvManager& tables, Player& player) {
  TeachVeteran(tables, player);
  player.SetValue(bookPoints, 40);
  CloseChain(player, 2004, 2008);  // the tasks for the Book of Man
  CloseChain(player, 3121, 3125);  // the tasks for the Book of Earth
}

// Uses pages of a heavenly book, which bring points for its skills.
void UsePages(Visit& visit, const TosUsePackageItem& ask, TocUsePackageItem&) {
  const Inventory& page = visit.TakeFrom(ask.index, ask.count);
  visit.AddToValue(bookPoints, page.values.at(0) * ask.count);
}

// Returns what the levels of a skill up to this one have cost. The first may have been free.
int32_t PaidFor(const Visit& visit, const Skill& row, bool wasFirstFree,
                int32_t Skill::*priceOfLevel) {
  const int32_t firstLevel = row.skillPosTypeId;  // the other levels have the next ids
  int32_t paid = 0;
  for (int32_t id = wasFirstFree ? firstLevel + 1 : firstLevel; id <= row.id; ++id)
    paid += RowOf(visit, id).*priceOfLevel;
  return paid;
}

}  // namespace

CharLearnedSkillData* FindLearned(const Visit& visit, CharTotalData& character, const Skill& row) {
  for (CharLearnedSkillData& learned : character.skills)
    if (RowOf(visit, learned.skillID).skillPosTypeId == row.skillPosTypeId) return &learned;
  return nullptr;
}

void ChangeSkillPoints(Visit& visit, CharTotalData& character, int32_t by) {
  CharMainData& main = *character.mainData;
  if (main.skillPoint + by < 0) throw Refusal{RET_SKILL_SKILLPOINTNOTENOUGH};
  main.skillPoint += by;
  visit.Push(TocActorCharSingle{
      .charIndex = main.id, .types = {CharacterPart::ArtPoints}, .skillPosPoint = main.skillPoint});
}

// Makes a character forget skills, and gives back the points that they have cost.
void ForgetSkills(Visit& visit, CharTotalData& character,
                  const std::function<bool(const Skill&)>& isForgotten) {
  const auto isKept = [&](const CharLearnedSkillData& learned) {
    return !isForgotten(RowOf(visit, learned.skillID));
  };
  const auto forgotten = std::ranges::stable_partition(character.skills, isKept);
  if (forgotten.empty()) return;
  int32_t points = 0, pointsOfBooks = 0;
  for (const CharLearnedSkillData& learned : forgotten) {
    const Skill& row = RowOf(visit, learned.skillID);
    const bool wasFirstFree = std::erase(visit.player.Of<Begun>().byBook, row.skillPosTypeId) > 0;
    if (KindOf(visit, row) == SkillPosItemType::TianshuSkill)
      pointsOfBooks += PaidFor(visit, row, wasFirstFree, &Skill::tianshuPoint);
    else
      points += PaidFor(visit, row, wasFirstFree, &Skill::skillPointCost);
  }
  Tell(visit, character, {forgotten.begin(), forgotten.end()}, VQPACKAGEUPDATETYPE_DEL);
  character.skills.erase(forgotten.begin(), forgotten.end());
  if (pointsOfBooks) visit.AddToValue(bookPoints, pointsOfBooks);
  if (points) ChangeSkillPoints(visit, character, points);
}

// Registers the handlers about skills. For partners, partners/training.cpp has handlers of its own.
void AnswerSkills(GameServer& server) {
  constexpr int32_t pageOfBook = 508;
  server.AtStart([&server](Player& player, Progress progress) {
    if (progress == Progress::End) StartSkills(server.tables, player);
  });
  server.AtLogin(TellHighestLevels);
  server.On(PlaceSkill);
  server.On(SwapPlaces);
  server.On(&TosSkillLearn::charIndex, mainCharIndex, Learn);
  server.On(&TosSkillBookLearn::opType, ArtOp::LearnFromBook, LearnFromBook);
  server.On(&TosSkillBookLearn::opType, ArtOp::Train, Train);
  server.On(&TosSkillReset::charIndex, mainCharIndex, Reset);
  server.On(SetCasting);
  server.On(&TosUsePackageItem::configID, pageOfBook, UsePages);
}
