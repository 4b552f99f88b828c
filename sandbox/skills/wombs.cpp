#include "rules/wombs.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <map>

#include "config/csvmanager.h"
#include "config/equipmentrows.h"
#include "config/shentong.h"
#include "config/skill.h"
#include "core/ToolManager.h"
#include "player/CharacterData.h"
#include "player/InventoryItem.h"
#include "player/gearstats.h"
#include "player/wombgains.h"
#include "protocol/arts.h"
#include "protocol/castle.h"
#include "protocol/contest.h"
#include "protocol/ids.h"
#include "protocol/kinds.h"
#include "protocol/operations.h"
#include "protocol/partner.h"
#include "protocol/ruins.h"
#include "protocol/treasure.h"
#include "rules/goods.h"
#include "rules/partneraptitudes.h"
#include "sandbox/GameServer.h"
#include "sandbox/pairs.h"
#include "sandbox/partners/partners.h"
#include "sandbox/skills/skills.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

// Returns a value from a partner's list. Until he gets his first one, the list may be too short.
int32_t At(const std::vector<int32_t>& list, size_t index) {
  return index < list.size() ? list[index] : 0;
}

// Returns how many stars the ability in this slot has got for the experience that it has absorbed.
int32_t StarsIn(const CsvManager& tables, const CharMainData& partner, size_t slot) {
  int32_t star = 0;
  for (const auto [number, row] : tables.shentaiStarExpDatas)
    if (row->leijiExp <= At(partner.daotaiProExPs, slot)) star = number;
  return star;
}

constexpr float tenThousandths = 10'000;  // the unit of rates in the table shentaiStarExpDatas

// How a partner has grown if the player starts near the end of the game.
struct Grown {
  int32_t rebirths, evolution, womb, exp, grade, rerolls, washes;
  size_t firstAptitude, aptitudes;  // which aptitudes of the pool he has, and how many
  int32_t percent;                  // their values, in percent of the highest
  std::vector<int32_t> abilities;   // in his slots
  std::vector<int32_t> absorbed;    // how much experience each ability has
};

// clang-format off
const std::vector<Grown> grownPartners = {
    {.rebirths = 2, .evolution = 20, .womb = 28, .exp = 40000, .grade = 6, .rerolls = 6200,
     .washes = 310, .firstAptitude = 6, .aptitudes = 6, .percent = 95,
     .abilities = {101, 102, 111, 121, 131}, .absorbed = {5200, 3400, 2100, 9700, 2100}},
    {.rebirths = 1, .evolution = 16, .womb = 18, .exp = 26000, .grade = 8, .rerolls = 26000,
     .washes = 1300, .firstAptitude = 0, .aptitudes = 8, .percent = 96,
     .abilities = {111, 112, 121, 122, 0}, .absorbed = {1100, 460, 100, 460, 0}},
    {.rebirths = 1, .evolution = 12, .womb = 12, .exp = 9000, .grade = 4, .rerolls = 800,
     .washes = 40, .firstAptitude = 4, .aptitudes = 4, .percent = 40, .abilities = {0, 0, 0, 0, 0}},
};
// clang-format on

// Gives a partner the aptitudes in `grown`, which follow each other in the pool, as if in a circle.
void AddAptitudes(const CsvManager& tables, const Grown& grown, CharMainData& partner) {
  const std::vector<int32_t>& pool = tables.proPoolData[Aptitudes::pool].skillIDs;
  for (size_t i = 0; i < grown.aptitudes; ++i) {
    const int32_t id = pool[(grown.firstAptitude + i) % pool.size()];
    partner.daotaiProIds.push_back(id);
    partner.daotaiProNums.push_back(tables.passiveSkillData[id].value2 * grown.percent / 100);
  }
}

// Gives a partner of an advanced player the values in `grown`, as if he had been trained for long.
void Grow(const CsvManager& tables, const Grown& grown, CharMainData& partner) {
  partner.zhuanshengLv = grown.rebirths;
  partner.feiShengFlag = grown.rebirths > 1;  // needed for the second rebirth
  partner.jinhuaLv = grown.evolution;
  partner.daotaiLv = grown.womb;
  partner.daotaiExp = grown.exp;
  partner.daotaiGuijieLv = grown.grade;
  partner.daotaiGuijieTimes = grown.rerolls;
  partner.daotaiLingqi = grown.washes;
  partner.daotaiShentongIds = grown.abilities;
  partner.daotaiProExPs = grown.absorbed;
  AddAptitudes(tables, grown, partner);
}

// Raises a stat by a share of its value.
void Raise(BattleProperty& stats, BattleInfoType type, float share) {
  stats.ChangeCharacterPro(type, int(share * stats.GetCharacterProValue(type)));
}

// Returns the partner with everything on which the gains from his slots depend.
CharacterData WithGear(const CsvManager& tables, const CharTotalData& character) {
  CharacterData partner = ToCharacterData(tables, *character.mainData);
  for (const EquipInCharData& worn : character.equips)
    if (tables.inventory.Find(worn.configID)) partner.DressOn(InventoryItem::From(worn));
  return partner;
}

// Returns the partner's abilities, with their stars. Of equal abilities, only the best one counts.
std::map<const ShenTaiData*, int32_t> AbilitiesIn(const CsvManager& tables,
                                                  const CharMainData& partner) {
  std::map<const ShenTaiData*, int32_t> abilities;
  for (size_t slot = 0; slot < Womb::slots; ++slot)
    if (const ShenTaiData* kind = tables.shentaiDatas.Find(At(partner.daotaiShentongIds, slot)))
      abilities[kind] = std::max(abilities[kind], StarsIn(tables, partner, slot));
  return abilities;
}

// Returns how much one point from an aptitude adds to its stat. For most stats, it is 1.
float WorthOfPoint(const PassiveSkillData& aptitude, const BattleProperty& stats) {
  const BattleInfoType stat = aptitude.battleType;
  // A point of speed doubles it. But if each unit is a point, speed is a plain number.
  const bool isShareOfSpeed = stat == BattleInfoType::Speed && aptitude.units > 1;
  if (isShareOfSpeed) return stats.GetCharacterProValue(stat);
  return float(ToolManager::GetProPercentUnit(stat));  // 1000 for percentages, which means 100%
}

// Returns what an aptitude adds to its stat. The table says how many of its units bring one point:
// 200 for the critical rate, 100,000 for speed, and 0 for strength, where each unit is a point.
int GainFrom(const PassiveSkillData& aptitude, float units, const BattleProperty& stats) {
  const float points = units / float(std::max(1, aptitude.units));
  return int(points * WorthOfPoint(aptitude, stats));
}

// Adds what the abilities in the partner's slots bring his stats.
void AddAbilities(const CsvManager& tables, const Player& player, const CharMainData& main,
                  const CharacterData& partner, BattleProperty& stats) {
  std::map<int, int> arts;  // the player's strange arts, with their levels
  for (const auto& art : player.Of<TocUpdateQiShuInfo>().infos) arts[art.id] = art.lv;
  using enum BattleInfoType;
  for (const auto& [ability, stars] : AbilitiesIn(tables, main)) {
    for (const WombGain& gain : WombGains(partner, arts, *ability, stars))
      AddStat(stats, gain.stat, gain.Sum());
    if (ability->id == Womb::SixAttributes)
      for (const BattleInfoType type : {Str, Agi, Int, Con, Jinm, Gangq})
        Raise(stats, type, WombShare(partner, *ability, stars));
  }
}

// Adds what certain combinations of abilities in the partner's womb (daotai) bring his stats.
void AddCombinations(const CharacterData& partner, BattleProperty& stats) {
  using enum BattleInfoType;
  for (const auto& [combination, percent] : WombCombinations(partner))
    for (const BattleInfoType type : combination->proTypes) {
      Raise(stats, type, percent / 100.0f);
      // The table names only the greatest attack, but the least rises with it.
      if (type == AtkMax) Raise(stats, AtkMin, percent / 100.0f);
    }
}

// Returns how far a partner must have evolved (jinhua) to reach this level.
int32_t EvolutionFor(int32_t level) {
  return level > 140 ? 9 : level > 90 ? (level - 51) / 10 : std::max(0, (level - 11) / 20);
}

}  // namespace

// Returns what a partner gains if all slots of his womb (daotai) have abilities, or nullptr.
const ShentaiStarExpData* LitWomb(const CsvManager& tables, const CharMainData& partner) {
  if (partner.zhuanshengLv < 1) return nullptr;  // sealed until he is reborn
  int32_t fewestStars = std::numeric_limits<int32_t>::max();
  for (size_t slot = 0; slot < Womb::slots; ++slot) {
    const bool isFilled = At(partner.daotaiShentongIds, slot) > 0;
    fewestStars = std::min(fewestStars, isFilled ? StarsIn(tables, partner, slot) : 0);
  }
  return fewestStars < 1 ? nullptr : tables.shentaiStarExpDatas.Find(fewestStars);
}

// Adds what a reborn partner's womb (daotai) brings his stats: random bonuses, called aptitudes,
// which grow with its level, and more if all its slots hold abilities.
void AddWomb(const CsvManager& tables, const CharMainData& partner, BattleProperty& stats) {
  if (partner.zhuanshengLv < 1) return;
  for (size_t i = 0; i < partner.daotaiProIds.size(); ++i) {
    const PassiveSkillData* aptitude = tables.passiveSkillData.Find(partner.daotaiProIds[i]);
    if (!aptitude) continue;
    const float units = float(At(partner.daotaiProNums, i)) * float(partner.daotaiLv);
    stats.ChangeCharacterPro(aptitude->battleType, GainFrom(*aptitude, units, stats));
  }
  using enum BattleInfoType;
  if (const ShentaiStarExpData* bonusIfFull = LitWomb(tables, partner))
    for (const BattleInfoType type : {AtkMin, AtkMax, Crdt, HpMax})
      Raise(stats, type, float(bonusIfFull->upRate) / tenThousandths);
}

// A reborn partner's womb (daotai) has slots for abilities. Adds what these abilities, certain
// combinations of them, and a full womb bring his stats.
void AddWombSlots(const CsvManager& tables, const Player& player, const CharTotalData& character,
                  BattleProperty& stats) {
  const CharMainData& main = *character.mainData;
  if (main.zhuanshengLv < 1) return;
  const CharacterData partner = WithGear(tables, character);
  AddAbilities(tables, player, main, partner, stats);
  AddCombinations(partner, stats);
  if (const ShentaiStarExpData* full = LitWomb(tables, main)) {
    const float essence = stats.xianyuanliMax + float(full->addxianyuan);
    stats.xianyuanliMax = std::floor(essence * (1 + float(full->xianyuanli) / tenThousandths));
  }
}

namespace {

constexpr int32_t abilitiesDrawn = Paired::shentongLingWuTimes,
                  abilitiesChosen = Paired::shentongBaoDiTimes;

// Returns the partner with this index. Refuses if he was never reborn, because he has no womb then.
CharTotalData& RebornPartner(Visit& visit, int32_t charIndex) {
  CharTotalData& partner = visit.Character(charIndex);
  if (charIndex == mainCharIndex || partner.mainData->zhuanshengLv < 1)
    throw Refusal{RET_SHENTONG_DAOLVHAVENOTZHUANSHENG};
  return partner;
}

void Tell(Visit& visit, const CharTotalData& partner) {
  visit.Push(TocActorCharSingle{.charIndex = partner.mainData->id,
                                .types = {CharacterPart::Main},
                                .mainData = partner.mainData});
  visit.PushStats(partner);
}

void SpendExp(CharMainData& partner, int32_t exp) {
  if (partner.daotaiExp < exp) throw Refusal{RET_SHENTONG_DAOTAIEXPNOTENOUGH};
  partner.daotaiExp -= exp;
}

// Raises the level of a reborn partner's womb (daotai). Each rebirth allows higher levels.
void RaiseLevel(Visit& visit, const TosShenTongShengJi& ask, TocShenTongShengJi&) {
  constexpr auto& caps = Womb::levelCaps;
  CharTotalData& partner = RebornPartner(visit, ask.charIndex);
  CharMainData& main = *partner.mainData;
  if (main.zhuanshengLv >= std::ssize(caps) || main.daotaiLv >= caps[main.zhuanshengLv])
    throw Refusal{RET_SHENTONG_DAOTAILVLIMIT};
  SpendExp(main, visit.server.tables.shentongUpgradeData[main.daotaiLv].exp);
  ++main.daotaiLv;
  Tell(visit, partner);
}

// The player chooses some of the aptitudes that a partner's next draw brings: more at high grades.
void ChooseAptitudes(const CsvManager& tables, CharMainData& partner,
                     const std::vector<int32_t>& choice) {
  const auto mayChoose = std::ranges::count_if(
      Womb::gradesWithChoice, [&](int32_t grade) { return partner.daotaiGuijieLv >= grade; });
  const auto chosen = std::ranges::count_if(choice, [](int32_t id) { return id > 0; });
  const std::vector<int32_t>& pool = tables.proPoolData[Aptitudes::pool].skillIDs;
  const auto isKnown = [&](int32_t id) { return id < 1 || std::ranges::count(pool, id) > 0; };
  if (mayChoose < 1 || chosen > mayChoose || !std::ranges::all_of(choice, isKnown))
    throw Refusal{RET_FAIL};
  partner.daotaiDingZhiIds = choice;
}

// The player pays to wash a partner's aptitudes, which draws new random values for them. Lets him
// start again: the values fall to their minimum, and he can repeat all these washes for free.
void StartWashingAgain(Visit& visit, CharMainData& partner) {
  int32_t& washes = partner.daotaiLingqi;
  int32_t& freeWashes = partner.daotaiFanhuiLingqi;
  int32_t& freeStartsUsed = partner.xisuiChongZhiFreeTimes;
  if (washes < Womb::leastWashed) throw Refusal{RET_FAIL};
  if (freeStartsUsed == 0)
    freeStartsUsed = 1;
  else
    visit.Take(Goods::returnPill, Womb::PillsToWashAnew(washes));
  freeWashes += washes;
  washes = 0;
  ForgetWashed(visit.player, partner.id);  // values that the player hasn't accepted yet
  for (size_t i = 0; i < partner.daotaiProNums.size(); ++i) {
    const int32_t minimum = visit.server.tables.passiveSkillData[partner.daotaiProIds[i]].value1;
    partner.daotaiProNums[i] = minimum;
  }
}

// The player chooses some of a partner's next aptitudes, or sets the values of the old ones back.
void ChangeAptitudes(Visit& visit, const TosShenTongDingZhiGuiJieIds& ask,
                     TocShenTongDingZhiGuiJieIds&) {
  CharTotalData& partner = RebornPartner(visit, ask.charIndex);
  if (ask.opType == WombOp::Choose)
    ChooseAptitudes(visit.server.tables, *partner.mainData, ask.dingzhiIds);
  else if (ask.opType == WombOp::WashAnew)
    StartWashingAgain(visit, *partner.mainData);
  else
    throw Refusal{RET_FAIL};
  Tell(visit, partner);
}

bool HaveDifferentAbilities(const CharMainData& one, const CharMainData& other) {
  for (size_t slot = 0; slot < Womb::slots; ++slot)
    if (At(one.daotaiShentongIds, slot) != At(other.daotaiShentongIds, slot) ||
        At(one.daotaiProExPs, slot) != At(other.daotaiProExPs, slot))
      return true;
  return false;
}

// Two reborn partners exchange the abilities of their wombs (daotai), unless these are the same.
void ExchangeAbilities(Visit& visit, const TosShenTongJiaoHuan& ask, TocShenTongJiaoHuan&) {
  CharTotalData& first = RebornPartner(visit, ask.charIndex01);
  CharTotalData& second = RebornPartner(visit, ask.charIndex02);
  if (&first == &second || !HaveDifferentAbilities(*first.mainData, *second.mainData))
    throw Refusal{RET_FAIL};
  visit.Take(Goods::crystalShard, Womb::crystalsToExchange);
  std::swap(first.mainData->daotaiShentongIds, second.mainData->daotaiShentongIds);
  std::swap(first.mainData->daotaiProExPs, second.mainData->daotaiProExPs);
  Tell(visit, first);
  Tell(visit, second);
}

size_t SlotOf(const TosDaoLvSpecialOP& ask) {
  const int32_t slot = ask.params.empty() ? -1 : ask.params[0];
  if (slot < 0 || slot >= int32_t(Womb::slots)) throw Refusal{RET_FAIL};
  return size_t(slot);
}

// Returns the partner with this index. Refuses if his womb can't have abilities yet.
CharTotalData& PartnerWithSlots(Visit& visit, int32_t charIndex) {
  CharTotalData& partner = RebornPartner(visit, charIndex);
  if (partner.mainData->daotaiLv < Womb::firstLevelWithAbilities) throw Refusal{RET_FAIL};
  return partner;
}

void FillSlot(Visit& visit, CharTotalData& partner, size_t slot, int32_t kind) {
  CharMainData& main = *partner.mainData;
  main.daotaiShentongIds.resize(Womb::slots);
  main.daotaiShentongIds[slot] = kind;
  Tell(visit, partner);
}

// Draws a random ability other than `old`.
int32_t DrawAbility(GameServer& server, int32_t old) {
  std::vector<int32_t> others;
  for (const auto [ability, row] : server.tables.shentaiDatas)
    if (ability != old) others.push_back(ability);
  return others[size_t(server.dice.Draw(0, int(others.size())))];
}

// Puts a random new ability into one of the partner's slots for abilities. The old one is lost.
void ComprehendAny(Visit& visit, const TosDaoLvSpecialOP& ask, TocDaoLvSpecialOP&) {
  CharTotalData& partner = PartnerWithSlots(visit, ask.charIndex);
  const size_t slot = SlotOf(ask);
  if (partner.mainData->daotaiExp < Womb::expToFill) throw Refusal{RET_SHENTONG_DAOTAIEXPNOTENOUGH};
  if (visit.player.props->Coin < Womb::coinsToFill) throw Refusal{RET_GOLD_NOT_ENOUGH};
  visit.Take(Goods::crystalShard, Womb::crystalsToFill);
  visit.Pay(VQPROPTYPE_MONEY, Womb::coinsToFill);
  SpendExp(*partner.mainData, Womb::expToFill);
  const int32_t old = At(partner.mainData->daotaiShentongIds, slot);
  FillSlot(visit, partner, slot, DrawAbility(visit.server, old));
  visit.AddToValue(abilitiesDrawn);
}

// After drawing `fillingsPerChoice` random abilities, the player can choose one ability himself.
void ComprehendChosen(Visit& visit, const TosDaoLvSpecialOP& ask, TocDaoLvSpecialOP&) {
  CharTotalData& partner = PartnerWithSlots(visit, ask.charIndex);
  const size_t slot = SlotOf(ask);
  const int32_t kind = ask.params.size() < 2 ? 0 : ask.params[1];
  const int32_t choicesEarned = visit.ValueOf(abilitiesDrawn) / Womb::fillingsPerChoice;
  if (!visit.server.tables.shentaiDatas.Find(kind) ||
      kind == At(partner.mainData->daotaiShentongIds, slot) ||
      visit.ValueOf(abilitiesChosen) >= choicesEarned)
    throw Refusal{RET_FAIL};
  FillSlot(visit, partner, slot, kind);
  visit.AddToValue(abilitiesChosen);
}

int32_t LastStar(const CsvManager& tables) {
  int32_t last = 0;
  for (const auto [star, row] : tables.shentaiStarExpDatas) last = std::max(last, star);
  return last;
}

// Spends experience of a partner's womb (daotai), which brings an ability closer to its next star.
void RaiseStar(Visit& visit, const TosDaoLvSpecialOP& ask, TocDaoLvSpecialOP&) {
  const CsvManager& tables = visit.server.tables;
  CharTotalData& partner = PartnerWithSlots(visit, ask.charIndex);
  CharMainData& main = *partner.mainData;
  const size_t slot = SlotOf(ask);
  const bool isEmpty = !At(main.daotaiShentongIds, slot);
  const bool hasNextStar = StarsIn(tables, main, slot) < LastStar(tables);
  if (isEmpty || !hasNextStar) throw Refusal{RET_FAIL};
  SpendExp(main, Womb::expToRaise);
  main.daotaiProExPs.resize(Womb::slots);
  main.daotaiProExPs[slot] += Womb::expToRaise;
  Tell(visit, partner);
}

// Prepares a test account that starts near the end of the game: its first partners were reborn.
void StartWombs(const CsvManager& tables, Player& player) {
  for (size_t i = 0; i < grownPartners.size() && i + 1 < player.chars.size(); ++i)
    Grow(tables, grownPartners[i], *player.chars[i + 1].mainData);  // after the main character
  // The player has drawn enough abilities to choose two himself. One of these choices is left.
  player.SetValue(abilitiesDrawn, 2 * Womb::fillingsPerChoice + 5);  // 5 towards a third choice
  player.SetValue(abilitiesChosen, 1);
}

// Only test accounts, which can start later in the game, have partners from the beginning. Lets
// each of them evolve as far as his level requires, and near the game's end also improves wombs.
void TrainFirstPartners(const CsvManager& tables, Player& player, Progress progress) {
  for (size_t i = 1; i < player.chars.size(); ++i) {  // after the main character
    CharMainData& partner = *player.chars[i].mainData;
    partner.jinhuaLv = std::max(partner.jinhuaLv, EvolutionFor(partner.lv));
  }
  if (progress == Progress::End) StartWombs(tables, player);
}

}  // namespace

// Registers the handlers of requests about wombs (daotai), which strengthen reborn partners.
void AnswerWombs(GameServer& server) {
  server.AtStart([&server](Player& player, Progress progress) {
    TrainFirstPartners(server.tables, player, progress);
  });
  server.On(RaiseLevel);
  server.On(ChangeAptitudes);
  server.On(ExchangeAbilities);
  server.On(&TosDaoLvSpecialOP::type, PartnerOp::ComprehendAny, ComprehendAny);
  server.On(&TosDaoLvSpecialOP::type, PartnerOp::RaiseStar, RaiseStar);
  server.On(&TosDaoLvSpecialOP::type, PartnerOp::ComprehendChosen, ComprehendChosen);
}
