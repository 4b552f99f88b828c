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

// What an old buff does when a new one comes. Buffs of a group exclude each other: the stronger one
// stays, or else the one that lasts longer.
enum class Meeting { Ignores, Refuses, Yields };

Meeting Meet(const BuffItem& old, const BuffItem& added) {
  const Buff& buff = *added.buff;
  const bool areRivals = buff.mutualid > 0 && buff.mutualid == old.buff->mutualid;
  if (!areRivals) return Meeting::Ignores;
  if (buff.mutuallv < old.buff->mutuallv) return Meeting::Refuses;
  if (!old.IsPermanent() && (added.IsPermanent() || added.times > old.times))
    return Meeting::Yields;
  const bool joinsOthers = buff.times == -1 && AddsUp(buff);
  return joinsOthers ? Meeting::Ignores : Meeting::Refuses;
}

// Returns whether a shield blocks this buff. A shield can be used up, or locked for the rest of the
// fight.
bool Blocks(const BuffItem& shield, const Buff& buff) {
  const bool isLocked = shield.leftValues > 0;
  if (shield.leftMianyiTimes == 0 || isLocked) return false;
  const bool isAgainstAllHarm = shield.buff->buffParam2 == 1;
  if (isAgainstAllHarm) return buff.ConTainTag(BuffTag::Harmful);
  return std::ranges::any_of(shield.buff->intArrayParam1,
                             [&](int32_t tag) { return buff.ConTainTag(tag); });
}

void UseShield(BuffItem& shield) {
  if (shield.leftMianyiTimes > 0) shield.leftMianyiTimes--;
  shield.leftValues = float(shield.buff->buffParam1);  // locks it if the table says so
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
  // A taunt already knows its target.
  if (buff.buttType != BuffType::Chaofeng) item->chaofengTarget = attacker;

  PlaceBuff(std::move(item));
}

void CombatCharacter::PlaceBuff(std::unique_ptr<BuffItem> item) {
  BuffItem& added = *item;
  const Buff& buff = *added.buff;
  const auto rival = std::ranges::find_if(
      buffItemList, [&](const auto& old) { return Meet(*old, added) != Meeting::Ignores; });
  const bool hasRival = rival != buffItemList.end();
  if (hasRival && Meet(**rival, added) == Meeting::Refuses) return;

  using enum GameServerMessage::CmdPackageUpdateType;
  const auto isSame = [&](const auto& old) { return old->buff->id == buff.id; };
  // Such a buff adds up, but stands in the list only once.
  const bool isListed = !hasRival && buff.buttType == BuffType::ProAdd && AddsUp(buff) &&
                        std::ranges::any_of(buffItemList, isSame);
  if (hasRival) {
    ChangeStats(**rival, -1);
    buffUpdateInfos.push_back((*rival)->Change(VQPACKAGEUPDATETYPE_DEL));
    *rival = std::move(item);
  } else if (!isListed) {
    buffItemList.push_back(std::move(item));
  }
  if (!isListed && added.IsShown())
    buffUpdateInfos.push_back(added.Change(VQPACKAGEUPDATETYPE_UPDATE));
  if (buff.isCombat) StartBuff(added);
}

void CombatCharacter::StartBuff(BuffItem& item) {
  const Buff& buff = *item.buff;
  switch (buff.buttType) {
    case BuffType::SpaceHeal:
    case BuffType::Poision:
      Tick(item);
      CountDown(item);
      break;
    case BuffType::ProAdd:
    case BuffType::XuRuo:
      ChangeStats(item, 1);
      break;
    case BuffType::LingliDun:  // the damage that the shield can take
      item.leftValues = float(item.buffParam.buffParam1) / 10000 * battleProperty._magic;
      break;
    case BuffType::MianYiHuChi:
      item.leftMianyiTimes = buff.buffParam2;
      break;
    case BuffType::MustCritcal:  // how many hits will be critical
      item.leftValues = float(buff.buffParam1);
      break;
    default:
      break;  // nothing happens when it starts
  }
}

void CombatCharacter::ChangeStats(const BuffItem& item, int sign) {
  if (!item.Is(BuffType::ProAdd) && !item.Is(BuffType::XuRuo)) return;
  const auto changeShares = [&] {
    ForEachStat(item.buff->intArrayParam1, item.buffParam.intArrayParam2,
                [&](BattleInfoType stat, int32_t percent) {
                  battleProperty.ChangeCharacterProPercent(stat, sign * percent);
                });
  };
  const auto changeAmounts = [&] {
    ForEachStat(item.buff->intArrayParam3, item.buffParam.intArrayParam4,
                [&](BattleInfoType stat, int32_t amount) {
                  battleProperty.ChangeCharacterPro(stat, sign * amount);
                });
  };
  // The end of a buff takes back its changes in the opposite order.
  const bool isEnd = sign < 0;
  if (!isEnd) changeShares();
  changeAmounts();
  if (isEnd) changeShares();
}

void CombatCharacter::Tick(const BuffItem& item) {
  const int32_t pool = item.buff->iParam;
  const float amount =
      float(item.buffParam.buffParam2) + PartOfMax(pool, item.buffParam.buffParam3);
  const bool isPoison = item.buff->buttType == BuffType::Poision;
  OnHealth(pool, isPoison ? -amount : amount);
}

void CombatCharacter::CountDown(BuffItem& item) {
  item.ChangeTimes(Passes(AbilityEffectType::ChangeBuffTimes) ? 2 : 1);
}

void CombatCharacter::RemoveBuff(const BuffItem& item) {
  ChangeStats(item, -1);
  buffUpdateInfos.push_back(item.Change(GameServerMessage::VQPACKAGEUPDATETYPE_DEL));
  std::erase_if(buffItemList, [&](const auto& held) { return held.get() == &item; });
}

void CombatCharacter::RemoveBuffsIf(bool (*isOver)(const BuffItem&)) {
  std::vector<const BuffItem*> ended;  // RemoveBuff changes buffItemList
  for (const auto& item : buffItemList)
    if (isOver(*item)) ended.push_back(item.get());
  for (const BuffItem* item : ended) RemoveBuff(*item);
}

void CombatCharacter::ClearBuffItemList() {
  // Removing a buff may change the hit points and magic points, so both get their old values back
  // at the end.
  const float hp = battleProperty._hp, magic = battleProperty._magic;
  RemoveBuffsIf([](const BuffItem& item) { return !item.Is(BuffType::UnRelive); });
  battleProperty._hp = hp;
  battleProperty._magic = magic;
}

void CombatCharacter::ValueAddBuff(int32_t buffid, CombatCharacter& target, int addValue,
                                   int kangxingType) {
  // Enemies of a higher realm or level resist better.
  int pressure = 0;
  const bool haveRealms = jingJieLv > 0 && target.jingJieLv > 0;
  if (target.IsEnemy() && haveRealms)
    pressure = 100 * std::max(0, target.RealmStep() - RealmStep());
  else if (target.IsEnemy())
    pressure = Pressure::resistance.Of(target.level - battle.fight->player.level);

  const auto stat = [](const CombatCharacter& unit, int type) {
    return unit.battleProperty.GetCharacterProValue(BattleProperty::ProType(type));
  };
  // In the tables, the power to cause a state has the number of the resistance to it, plus 10.
  const float power = float(addValue) + stat(*this, kangxingType + 10);
  const float resistance = float(pressure) + stat(target, kangxingType);
  if (power >= resistance) target.AddBuff(buffid, this);
}
