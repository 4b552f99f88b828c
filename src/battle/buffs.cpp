// Adds buffs to fighters, applies their effects and removes them.

#include "battle/CombatManager.h"
#include "config/csvmanager.h"
#include "engine/Backwards.h"
#include "rules/pressure.h"

namespace {

constexpr int32_t neverOnTheStrong = 301;  // a buff that bosses and immortals never get

// In the tables, these buffs say with their iParam whether they add up when they are given again.
bool AddsUp(const Buff& buff) {
  return buff.iParam == 1;
}

// What happens when a fighter who has a buff gets another one.
enum class Meeting { BothStay, OldStays, NewReplacesOld };

// Buffs of a group exclude each other: a weaker one can't replace the old one, and any other only
// does if it lasts longer. Permanent buffs that add up are the exception.
Meeting Meet(const BuffItem& old, const BuffItem& added) {
  const Buff& buff = *added.buff;
  const bool areOfSameGroup = buff.mutualid > 0 && buff.mutualid == old.buff->mutualid;
  if (!areOfSameGroup) return Meeting::BothStay;
  if (buff.mutuallv < old.buff->mutuallv) return Meeting::OldStays;
  const bool lastsLonger = !old.IsPermanent() && (added.IsPermanent() || added.times > old.times);
  if (lastsLonger) return Meeting::NewReplacesOld;
  // The table (buff.times) decides this. A buff that only a skill has made permanent doesn't count.
  const bool addsUpForever = buff.times == BuffItem::permanent && AddsUp(buff);
  return addsUpForever ? Meeting::BothStay : Meeting::OldStays;
}

// Returns whether a shield blocks this buff. Each shield can do so a certain number of times, but
// some are locked after the first time. UseShield marks them by setting leftValues above 0.
bool Blocks(const BuffItem& shield, const Buff& buff) {
  const bool isUsedUp = shield.leftMianyiTimes == 0, isLocked = shield.leftValues > 0;
  if (isUsedUp || isLocked) return false;
  const bool isAgainstAllHarm = shield.buff->buffParam2 == 1;
  if (isAgainstAllHarm) return buff.ConTainTag(BuffTag::Harmful);
  return std::ranges::any_of(shield.buff->intArrayParam1,
                             [&](int32_t tag) { return buff.ConTainTag(tag); });
}

void UseShield(BuffItem& shield) {
  if (shield.leftMianyiTimes > 0) shield.leftMianyiTimes--;
  shield.leftValues = float(shield.buff->buffParam1);  // above 0: it is locked from now on
}

bool ChangesStats(const BuffItem& item) {
  return item.Is(BuffType::ProAdd) || item.Is(BuffType::XuRuo);
}

// These two change a fighter's stats by a buff, or take the change back (sign -1). Skills can
// increase the amounts (item.buffParam), but don't choose other stats than the table (item.buff).
void ChangeByShare(BattleProperty& stats, const BuffItem& item, int sign) {
  ForEachStat(item.buff->intArrayParam1, item.buffParam.intArrayParam2,
              [&](auto stat, int share) { stats.ChangeCharacterProPercent(stat, sign * share); });
}
void ChangeByAmount(BattleProperty& stats, const BuffItem& item, int sign) {
  ForEachStat(item.buff->intArrayParam3, item.buffParam.intArrayParam4,
              [&](auto stat, int amount) { stats.ChangeCharacterPro(stat, sign * amount); });
}

}  // namespace

BuffItem* CombatCharacter::Has(BuffType type) const {
  for (const auto& item : Backwards(buffItemList))
    if (item->Is(type)) return item.get();
  return nullptr;
}

int CombatCharacter::SumOf(BuffType type, int32_t BuffParam::*param) const {
  int sum = 0;
  for (const auto& item : buffItemList)
    if (item->Is(type)) sum += item->buffParam.*param;
  return sum;
}

std::unique_ptr<BuffItem> CombatCharacter::NewBuff(int32_t buffid, CombatCharacter* caster) const {
  const Buff* buff = battle.fight->tables.buffData.Find(buffid);
  return buff ? std::make_unique<BuffItem>(*buff, battle.GetBuffIndex(), caster) : nullptr;
}

// Gives the fighter a buff, unless something protects him from it.
void CombatCharacter::AddBuff(std::unique_ptr<BuffItem> item, CombatCharacter* attacker) {
  if (!item || !IsStanding()) return;
  const Buff& buff = *item->buff;
  if (buff.id == neverOnTheStrong && (IsBoss() || jingJieLv >= GreatRealm::immortal)) return;
  for (const auto& shield : buffItemList)
    if (shield->Is(BuffType::MianYiHuChi) && Blocks(*shield, buff)) return UseShield(*shield);

  // Abilities may add more harmful buffs here. The flag prevents an endless recursion.
  if (attacker && buff.ConTainTag(BuffTag::Harmful) && !attacker->isGivingHarm) {
    attacker->isGivingHarm = true;
    attacker->AbilityEffect(AbilityConditionType::AddBuliBuff, attacker, this);
    attacker->isGivingHarm = false;
  }
  // What a mark (YinJi) does depends on who has given it, so this field names him. In a taunt
  // (Chaofeng), it already names the one whom the taunted fighter must attack.
  if (buff.buttType != BuffType::Chaofeng) item->chaofengTarget = attacker;
  PlaceBuff(std::move(item));
}

// Adds a buff, unless an old one excludes it. The new one can also replace the old one.
void CombatCharacter::PlaceBuff(std::unique_ptr<BuffItem> item) {
  for (auto& old : buffItemList) {
    const Meeting meeting = Meet(*old, *item);
    if (meeting == Meeting::BothStay) continue;
    // A fighter usually has only one of the buffs that exclude each other, so this one decides.
    if (meeting == Meeting::OldStays) return;
    TakeBackStats(*old);
    buffUpdateInfos.push_back(old->Change(GameServerMessage::VQPACKAGEUPDATETYPE_DEL));
    old = std::move(item);
    return ShowAndStart(*old);
  }
  AppendBuff(std::move(item));
}

// Adds a buff after the caller has made sure that none of the fighter's buffs excludes it.
void CombatCharacter::AppendBuff(std::unique_ptr<BuffItem> item) {
  const Buff& buff = *item->buff;
  const bool isOwned =
      std::ranges::any_of(buffItemList, [&](const auto& old) { return old->buff->id == buff.id; });
  // It is a rule of the game that a bonus to stats which is given again lasts for the rest of the
  // fight. So it only changes the stats, and isn't in the list of buffs, which would end it.
  const bool lastsForever = isOwned && buff.buttType == BuffType::ProAdd && AddsUp(buff);
  if (lastsForever) return AddStats(*item);
  buffItemList.push_back(std::move(item));
  ShowAndStart(*buffItemList.back());
}

void CombatCharacter::ShowAndStart(BuffItem& item) {
  if (item.IsShown())
    buffUpdateInfos.push_back(item.Change(GameServerMessage::VQPACKAGEUPDATETYPE_UPDATE));
  if (item.buff->isCombat) StartBuff(item);
}

// Does what a buff does at once. Skills can make it stronger (item.buffParam), but the number of
// buffs that it blocks, or of hits that it makes critical, is always as in the table (item.buff).
void CombatCharacter::StartBuff(BuffItem& item) {
  switch (item.buff->buttType) {
    case BuffType::SpaceHeal:
    case BuffType::Poision:
      Tick(item);
      return CountDown(item);  // so the turn in which it is given is the first of its turns
    case BuffType::ProAdd:
    case BuffType::XuRuo:
      return AddStats(item);
    case BuffType::LingliDun:  // takes as much damage as a share of his magic, in 1/10000
      item.leftValues = float(item.buffParam.buffParam1) / 10000 * battleProperty._magic;
      break;
    case BuffType::MianYiHuChi:
      item.leftMianyiTimes = item.buff->buffParam2;  // how many other buffs it will block
      break;
    case BuffType::MustCritcal:
      item.leftValues = float(item.buff->buffParam1);  // how many hits will be critical
      break;
    default:
      break;  // it only has an effect later, for example when the fighter is hit
  }
}

void CombatCharacter::AddStats(const BuffItem& item) {
  if (!ChangesStats(item)) return;
  ChangeByShare(battleProperty, item, /*sign=*/1);
  ChangeByAmount(battleProperty, item, /*sign=*/1);
}

// Undoes AddStats, in the opposite order, because a share of the hit points counts from those left.
void CombatCharacter::TakeBackStats(const BuffItem& item) {
  if (!ChangesStats(item)) return;
  ChangeByAmount(battleProperty, item, /*sign=*/-1);
  ChangeByShare(battleProperty, item, /*sign=*/-1);
}

// Heals or poisons the fighter by a buff, as it does in each of his rounds.
void CombatCharacter::Tick(const BuffItem& item) {
  const int32_t pool = item.buff->iParam, fixed = item.buffParam.buffParam2,
                shareOfMax = item.buffParam.buffParam3;
  const float amount = float(fixed) + PartOfMax(pool, shareOfMax);
  const bool isPoison = item.buff->buttType == BuffType::Poision;
  OnHealth(pool, isPoison ? -amount : amount);
}

void CombatCharacter::CountDown(BuffItem& item) {
  item.ChangeTimes(Passes(AbilityEffectType::ChangeBuffTimes) ? 2 : 1);
}

void CombatCharacter::RemoveBuff(const BuffItem& item) {
  TakeBackStats(item);
  buffUpdateInfos.push_back(item.Change(GameServerMessage::VQPACKAGEUPDATETYPE_DEL));
  std::erase_if(buffItemList, [&](const auto& held) { return held.get() == &item; });
}

void CombatCharacter::RemoveBuffsIf(bool (*isOver)(const BuffItem&)) {
  std::vector<const BuffItem*> ended;  // RemoveBuff changes buffItemList
  for (const auto& item : buffItemList)
    if (isOver(*item)) ended.push_back(item.get());
  for (const BuffItem* item : ended) RemoveBuff(*item);
}

// Removes all buffs, except the one that keeps the unit from being revived.
void CombatCharacter::ClearBuffItemList() {
  // Removing a buff may change these two, so they get their old values back at the end.
  const float hp = battleProperty._hp, magic = battleProperty._magic;
  RemoveBuffsIf([](const BuffItem& item) { return !item.Is(BuffType::UnRelive); });
  battleProperty._hp = hp;
  battleProperty._magic = magic;
}

// Gives the target a buff such as a stun, unless his resistance to it (kangxing) is too high.
void CombatCharacter::ValueAddBuff(int32_t buffid, CombatCharacter& target, int addValue,
                                   int kangxingType) {
  const auto stat = [](const CombatCharacter& unit, int type) {
    return unit.battleProperty.GetCharacterProValue(BattleProperty::ProType(type));
  };
  // In the tables, the power to cause a state has the number of the resistance to it, plus 10.
  const float power = float(addValue) + stat(*this, kangxingType + 10);
  const float resistance = float(ResistanceByRank(target)) + stat(target, kangxingType);
  if (power >= resistance) target.AddBuff(buffid, this);
}

// Returns the resistance that a target gains if his rank is above this attacker's. Only enemies
// gain it. If both fighters have a realm, the realms are compared, and otherwise the levels.
int CombatCharacter::ResistanceByRank(const CombatCharacter& target) const {
  if (!target.IsEnemy()) return 0;
  constexpr int perRealmStep = 100;
  const bool haveRealms = jingJieLv > 0 && target.jingJieLv > 0;
  if (haveRealms) return perRealmStep * std::max(0, target.RealmStep() - RealmStep());
  // The level of the player's main character counts for his whole party.
  return Pressure::resistance.Of(target.level - battle.fight->player.level);
}
