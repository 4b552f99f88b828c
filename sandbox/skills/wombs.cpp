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

int32_t At(const std::vector<int32_t>& list, size_t index) {
  return index < list.size() ? list[index] : 0;
}

int32_t StarOf(const CsvManager& tables, const CharMainData& partner, size_t slot) {
  int32_t star = 0;
  for (const auto [number, row] : tables.shentaiStarExpDatas)
    if (row->leijiExp <= At(partner.daotaiProExPs, slot)) star = number;
  return star;
}

// --- Partners of players who start near the end of the game ---

struct Grown {
  int32_t reborn, evolved, womb, exp, grade, rerolls;
  size_t first, count;  // which aptitudes of the pool he has
  int32_t percent;      // their values, in percent of the highest
  std::vector<int32_t> kinds, absorbed;
};

const std::vector<Grown>& GrownPartners() {
  static const std::vector<Grown> grown = {
      {2,
       20,
       28,
       40000,
       6,
       6200,
       6,
       6,
       95,
       {101, 102, 111, 121, 131},
       {5200, 3400, 2100, 9700, 2100}},
      {1, 16, 18, 26000, 8, 26000, 0, 8, 96, {111, 112, 121, 122, 0}, {1100, 460, 100, 460, 0}},
      {1, 12, 12, 9000, 4, 800, 4, 4, 40, {0, 0, 0, 0, 0}, {}},
  };
  return grown;
}

void Grow(const CsvManager& tables, const Grown& grown, CharMainData& partner) {
  partner.zhuanshengLv = grown.reborn;
  partner.feiShengFlag = grown.reborn > 1;  // needed for the second rebirth
  partner.jinhuaLv = grown.evolved;
  partner.daotaiLv = grown.womb;
  partner.daotaiExp = grown.exp;
  partner.daotaiGuijieLv = grown.grade;
  partner.daotaiGuijieTimes = grown.rerolls;
  partner.daotaiLingqi = grown.rerolls / 20;
  partner.daotaiShentongIds = grown.kinds;
  partner.daotaiProExPs = grown.absorbed;
  const std::vector<int32_t>& pool = tables.proPoolData[Aptitudes::pool].skillIDs;
  for (size_t i = grown.first; i < grown.first + grown.count; ++i) {
    const int32_t id = pool[i % pool.size()];
    partner.daotaiProIds.push_back(id);
    partner.daotaiProNums.push_back(tables.passiveSkillData[id].value2 * grown.percent / 100);
  }
}

// Returns how far a partner must have evolved (jinhua) to reach this level.
int32_t EvolutionFor(int32_t level) {
  return level > 140 ? 9 : level > 90 ? (level - 51) / 10 : std::max(0, (level - 11) / 20);
}

}  // namespace

const ShentaiStarExpData* LitWomb(const CsvManager& tables, const CharMainData& partner) {
  if (partner.zhuanshengLv < 1) return nullptr;  // sealed until he is reborn
  int32_t least = std::numeric_limits<int32_t>::max();
  for (size_t slot = 0; slot < Womb::slots; ++slot)
    least =
        std::min(least, At(partner.daotaiShentongIds, slot) ? StarOf(tables, partner, slot) : 0);
  return least < 1 ? nullptr : tables.shentaiStarExpDatas.Find(least);
}

void AddWomb(const CsvManager& tables, const CharMainData& partner, BattleProperty& stats) {
  if (partner.zhuanshengLv < 1) return;
  using enum BattleInfoType;
  for (size_t i = 0; i < partner.daotaiProIds.size(); ++i) {
    const PassiveSkillData* kind = tables.passiveSkillData.Find(partner.daotaiProIds[i]);
    if (!kind) continue;
    const float value = float(At(partner.daotaiProNums, i)) * float(partner.daotaiLv) /
                        float(std::max(1, kind->units));
    const BattleInfoType type = kind->battleType;
    const bool isShare = kind->units > 1 && type == Speed;
    stats.ChangeCharacterPro(type,
                             int(isShare ? value * stats.GetCharacterProValue(Speed)
                                         : value * float(ToolManager::GetProPercentUnit(type))));
  }
  if (const ShentaiStarExpData* lit = LitWomb(tables, partner))
    for (const BattleInfoType type : {AtkMin, AtkMax, Crdt, HpMax})
      stats.ChangeCharacterPro(type,
                               int(float(lit->upRate) / 10000 * stats.GetCharacterProValue(type)));
}

void AddWombSlots(const CsvManager& tables, const Player& player, const CharTotalData& character,
                  BattleProperty& stats) {
  const CharMainData& main = *character.mainData;
  if (main.zhuanshengLv < 1) return;
  CharacterData partner = Described(tables, main);
  for (const EquipInCharData& worn : character.equips)
    if (tables.inventory.Find(worn.configID)) partner.DressOn(InventoryItem::From(worn));
  std::map<int, int> arts;
  for (const auto& art : player.Of<TocUpdateQiShuInfo>().infos) arts[art.id] = art.lv;

  // If several slots have the same ability, only the one with the most stars counts.
  std::map<const ShenTaiData*, int32_t> stars;
  for (size_t slot = 0; slot < Womb::slots; ++slot)
    if (const ShenTaiData* kind = tables.shentaiDatas.Find(At(main.daotaiShentongIds, slot)))
      stars[kind] = std::max(stars[kind], StarOf(tables, main, slot));
  const auto raise = [&](BattleInfoType type, float share) {
    stats.ChangeCharacterPro(type, int(share * stats.GetCharacterProValue(type)));
  };
  using enum BattleInfoType;
  for (const auto& [kind, star] : stars) {
    for (const WombGain& gain : WombGains(partner, arts, *kind, star))
      AddStat(stats, gain.stat, gain.Sum());
    if (kind->id == Womb::SixAttributes)
      for (const BattleInfoType type : {Str, Agi, Int, Con, Jinm, Gangq})
        raise(type, WombShare(partner, *kind, star));
  }
  for (const auto& [row, percent] : WombCombinations(partner))
    for (const BattleInfoType type : row->proTypes) {
      raise(type, percent / 100);
      if (type == AtkMax) raise(AtkMin, percent / 100);
    }
  if (const ShentaiStarExpData* lit = LitWomb(tables, main))
    stats.xianyuanliMax = std::floor((stats.xianyuanliMax + float(lit->addxianyuan)) *
                                     (1 + float(lit->xianyuanli) / 10000));
}

namespace {

constexpr int32_t comprehended = Paired::shentongLingWuTimes,
                  guaranteed = Paired::shentongBaoDiTimes;

CharTotalData& Reborn(Visit& visit, int32_t charIndex) {
  CharTotalData& partner = visit.Character(charIndex);
  if (charIndex == 1 || partner.mainData->zhuanshengLv < 1)
    throw Refusal{RET_SHENTONG_DAOLVHAVENOTZHUANSHENG};
  return partner;
}

void Tell(Visit& visit, const CharTotalData& partner) {
  visit.Push(TocActorCharSingle{.charIndex = partner.mainData->id,
                                .types = {CharacterPart::Main},
                                .mainData = partner.mainData});
  visit.PushStats(partner);
}

void Spend(CharMainData& partner, int32_t exp) {
  if (partner.daotaiExp < exp) throw Refusal{RET_SHENTONG_DAOTAIEXPNOTENOUGH};
  partner.daotaiExp -= exp;
}

void RaiseLevel(Visit& visit, const TosShenTongShengJi& ask, TocShenTongShengJi&) {
  constexpr auto& caps = Womb::levelCaps;
  CharTotalData& partner = Reborn(visit, ask.charIndex);
  CharMainData& main = *partner.mainData;
  if (main.zhuanshengLv >= std::ssize(caps) || main.daotaiLv >= caps[main.zhuanshengLv])
    throw Refusal{RET_SHENTONG_DAOTAILVLIMIT};
  Spend(main, visit.server.tables.shentongUpgradeData[main.daotaiLv].exp);
  ++main.daotaiLv;
  Tell(visit, partner);
}

// A partner has random aptitudes. With WombOp::Choose, the player chooses which aptitudes he wants
// to get when he next draws new ones. With WombOp::WashAnew, he keeps the aptitudes but sets their
// values back to the minimum. In return, he can draw new values for free.
void Customize(Visit& visit, const TosShenTongDingZhiGuiJieIds& ask, TocShenTongDingZhiGuiJieIds&) {
  CharTotalData& partner = Reborn(visit, ask.charIndex);
  CharMainData& main = *partner.mainData;
  if (ask.opType == WombOp::Choose) {
    const auto open = std::ranges::count_if(
        Womb::gradesWithChoice, [&](int32_t grade) { return main.daotaiGuijieLv >= grade; });
    const auto chosen = std::ranges::count_if(ask.dingzhiIds, [](int32_t id) { return id > 0; });
    const std::vector<int32_t>& pool = visit.server.tables.proPoolData[Aptitudes::pool].skillIDs;
    const auto isKnown = [&](int32_t id) { return id < 1 || std::ranges::count(pool, id) > 0; };
    if (open < 1 || chosen > open || !std::ranges::all_of(ask.dingzhiIds, isKnown))
      throw Refusal{RET_FAIL};
    main.daotaiDingZhiIds = ask.dingzhiIds;
  } else {
    if (ask.opType != WombOp::WashAnew || main.daotaiLingqi < Womb::leastWashed)
      throw Refusal{RET_FAIL};
    if (main.xisuiChongZhiFreeTimes == 0)
      main.xisuiChongZhiFreeTimes = 1;
    else
      visit.Take(Goods::returnPill, Womb::PillsToWashAnew(main.daotaiLingqi));
    main.daotaiFanhuiLingqi += std::exchange(main.daotaiLingqi, 0);
    ForgetWashed(visit.player, main.id);
    for (size_t i = 0; i < main.daotaiProNums.size(); ++i)
      main.daotaiProNums[i] = visit.server.tables.passiveSkillData[main.daotaiProIds[i]].value1;
  }
  Tell(visit, partner);
}

bool HaveDifferentWombs(const CharMainData& one, const CharMainData& other) {
  for (size_t slot = 0; slot < Womb::slots; ++slot)
    if (At(one.daotaiShentongIds, slot) != At(other.daotaiShentongIds, slot) ||
        At(one.daotaiProExPs, slot) != At(other.daotaiProExPs, slot))
      return true;
  return false;
}

void Exchange(Visit& visit, const TosShenTongJiaoHuan& ask, TocShenTongJiaoHuan&) {
  CharTotalData& first = Reborn(visit, ask.charIndex01);
  CharTotalData& second = Reborn(visit, ask.charIndex02);
  if (&first == &second || !HaveDifferentWombs(*first.mainData, *second.mainData))
    throw Refusal{RET_FAIL};
  visit.Take(Goods::crystalShard, Womb::crystalsToExchange);
  std::swap(first.mainData->daotaiShentongIds, second.mainData->daotaiShentongIds);
  std::swap(first.mainData->daotaiProExPs, second.mainData->daotaiProExPs);
  Tell(visit, first);
  Tell(visit, second);
}

// --- Slots ---

size_t SlotOf(const TosDaoLvSpecialOP& ask) {
  const int32_t slot = ask.params.empty() ? -1 : ask.params[0];
  if (slot < 0 || slot >= int32_t(Womb::slots)) throw Refusal{RET_FAIL};
  return size_t(slot);
}

CharTotalData& Ripe(Visit& visit, int32_t charIndex) {
  CharTotalData& partner = Reborn(visit, charIndex);
  if (partner.mainData->daotaiLv < Womb::firstLevelWithAbilities) throw Refusal{RET_FAIL};
  return partner;
}

void Fill(Visit& visit, CharTotalData& partner, size_t slot, int32_t kind) {
  CharMainData& main = *partner.mainData;
  main.daotaiShentongIds.resize(Womb::slots);
  main.daotaiShentongIds[slot] = kind;
  Tell(visit, partner);
}

// Puts a random new ability into one of the partner's slots for abilities. The old one is lost.
void ComprehendAny(Visit& visit, const TosDaoLvSpecialOP& ask, TocDaoLvSpecialOP&) {
  CharTotalData& partner = Ripe(visit, ask.charIndex);
  const size_t slot = SlotOf(ask);
  if (partner.mainData->daotaiExp < Womb::expToFill) throw Refusal{RET_SHENTONG_DAOTAIEXPNOTENOUGH};
  if (visit.player.props->Coin < Womb::coinsToFill) throw Refusal{RET_GOLD_NOT_ENOUGH};
  visit.Take(Goods::crystalShard, Womb::crystalsToFill);
  visit.Pay(VQPROPTYPE_MONEY, Womb::coinsToFill);
  Spend(*partner.mainData, Womb::expToFill);
  std::vector<int32_t> kinds;
  for (const auto [kind, row] : visit.server.tables.shentaiDatas)
    if (kind != At(partner.mainData->daotaiShentongIds, slot)) kinds.push_back(kind);
  Fill(visit, partner, slot, kinds[size_t(visit.server.dice.Draw(0, int(kinds.size())))]);
  visit.AddToPair(comprehended);
}

// After drawing `fillingsPerChoice` random abilities, the player can choose one ability himself.
void ComprehendChosen(Visit& visit, const TosDaoLvSpecialOP& ask, TocDaoLvSpecialOP&) {
  CharTotalData& partner = Ripe(visit, ask.charIndex);
  const size_t slot = SlotOf(ask);
  if (ask.params.size() < 2 || !visit.server.tables.shentaiDatas.Find(ask.params[1]) ||
      ask.params[1] == At(partner.mainData->daotaiShentongIds, slot) ||
      visit.Pair(comprehended) - Womb::fillingsPerChoice * visit.Pair(guaranteed) <
          Womb::fillingsPerChoice)
    throw Refusal{RET_FAIL};
  Fill(visit, partner, slot, ask.params[1]);
  visit.AddToPair(guaranteed);
}

void Absorb(Visit& visit, const TosDaoLvSpecialOP& ask, TocDaoLvSpecialOP&) {
  CharTotalData& partner = Ripe(visit, ask.charIndex);
  CharMainData& main = *partner.mainData;
  const size_t slot = SlotOf(ask);
  int32_t top = 0;
  for (const auto [star, row] : visit.server.tables.shentaiStarExpDatas) top = star;
  if (!At(main.daotaiShentongIds, slot) || StarOf(visit.server.tables, main, slot) >= top)
    throw Refusal{RET_FAIL};
  Spend(main, Womb::expToRaise);
  main.daotaiProExPs.resize(Womb::slots);
  main.daotaiProExPs[slot] += Womb::expToRaise;
  Tell(visit, partner);
}

}  // namespace

void AnswerWombs(GameServer& server) {
  server.AtStart([&server](Player& player, Progress progress) {
    for (size_t i = 1; i < player.chars.size(); ++i) {
      CharMainData& partner = *player.chars[i].mainData;
      if (progress == Progress::End && i <= GrownPartners().size())
        Grow(server.tables, GrownPartners()[i - 1], partner);
      else
        partner.jinhuaLv = std::max(partner.jinhuaLv, EvolutionFor(partner.lv));
    }
    if (progress != Progress::End) return;
    player.SetPair(comprehended, 65);
    player.SetPair(guaranteed, 1);
  });
  server.On(RaiseLevel);
  server.On(Customize);
  server.On(Exchange);
  server.On(&TosDaoLvSpecialOP::type, PartnerOp::ComprehendAny, ComprehendAny);
  server.On(&TosDaoLvSpecialOP::type, PartnerOp::RaiseStar, Absorb);
  server.On(&TosDaoLvSpecialOP::type, PartnerOp::ComprehendChosen, ComprehendChosen);
}
