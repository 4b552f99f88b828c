// Adds buffs to fighters, applies their effects and removes them.

#include "battle/CombatManager.h"
#include "config/csvmanager.h"
#include "engine/Backwards.h"
#include "rules/pressure.h"

namespace {

constexpr int32_t neverOnTheStrong = 301;  // a buff that bosses and immortals never get
constexpr int32_t firstImmortalRealm = 73;

bool Outlasts(const BuffItem& old, const BuffItem& other) {
  return old.IsPermanent() || (!other.IsPermanent() && old.times >= other.times);
}

// Returns whether the shield blocks the new buff. Some shields can block only a limited number of
// buffs, so call this only once for each buff.
bool Blocks(BuffItem& shield, const Buff& buff) {
  const Buff& row = *shield.buff;
  if (shield.leftMianyiTimes == 0 || shield.leftValues > 0) return false;
  if (row.buffParam2 == 1 ? !buff.ConTainTag(BuffTag::Harmful)
                          : std::ranges::none_of(row.intArrayParam1,
                                                 [&](int32_t tag) { return buff.ConTainTag(tag); }))
    return false;
  if (shield.leftMianyiTimes > 0) shield.leftMianyiTimes--;
  shield.leftValues = float(row.buffParam1);
  return true;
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
  if (buff.id == neverOnTheStrong && (IsBoss() || jingJieLv >= firstImmortalRealm)) return;
  for (const auto& shield : buffItemList)
    if (shield->Is(BuffType::MianYiHuChi) && Blocks(*shield, buff)) return;

  // Abilities may add more harmful buffs here. The flag prevents an endless recursion.
  if (attacker && buff.ConTainTag(BuffTag::Harmful) &&
      !std::exchange(attacker->isGivingHarm, true)) {
    attacker->AbilityEffect(AbilityConditionType::AddBuliBuff, attacker, this);
    attacker->isGivingHarm = false;
  }
  if (buff.buttType != BuffType::Chaofeng) item->chaofengTarget = attacker;

  using enum GameServerMessage::CmdPackageUpdateType;
  BuffItem& added = *item;
  for (auto& old : buffItemList) {
    if (buff.mutualid < 1 || old->buff->mutualid != buff.mutualid) continue;
    const bool isWeaker = buff.mutuallv < old->buff->mutuallv;
    if (isWeaker || Outlasts(*old, added)) {
      const bool isStacked = !isWeaker && buff.iParam == 1 && buff.times == -1;
      if (isStacked) continue;
      return;
    }
    ChangeStats(*old, -1);
    buffUpdateInfos.push_back(old->Change(VQPACKAGEUPDATETYPE_DEL));
    old = std::move(item);
    break;
  }
  const bool isStacked =
      item && buff.buttType == BuffType::ProAdd && buff.iParam == 1 &&
      std::ranges::any_of(buffItemList, [&](const auto& old) { return old->buff->id == buff.id; });
  if (item && !isStacked) buffItemList.push_back(std::move(item));
  if (!isStacked && added.IsShown())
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
    case BuffType::LingliDun:
      item.leftValues = float(item.buffParam.buffParam1) / 10000 * battleProperty._magic;
      break;
    case BuffType::MianYiHuChi:
      item.leftMianyiTimes = buff.buffParam2;
      break;
    case BuffType::MustCritcal:
      item.leftValues = float(buff.buffParam1);
      break;
    default:
      break;  // nothing happens when it starts
  }
}

void CombatCharacter::ChangeStats(const BuffItem& item, int sign) {
  if (!item.Is(BuffType::ProAdd) && !item.Is(BuffType::XuRuo)) return;
  const auto change = [&](const std::vector<int32_t>& types, const std::vector<int32_t>& amounts,
                          void (BattleProperty::*by)(BattleInfoType, int)) {
    for (size_t i = 0; i < std::min(types.size(), amounts.size()); i++)
      (battleProperty.*by)(BattleProperty::ProType(types[i]), sign * amounts[i]);
  };
  const auto changeShares = [&] {
    change(item.buff->intArrayParam1, item.buffParam.intArrayParam2,
           &BattleProperty::ChangeCharacterProPercent);
  };
  if (sign > 0) changeShares();
  change(item.buff->intArrayParam3, item.buffParam.intArrayParam4,
         &BattleProperty::ChangeCharacterPro);
  if (sign < 0) changeShares();
}

void CombatCharacter::Tick(const BuffItem& item) {
  const int32_t kind = item.buff->iParam;
  const float max = kind == 1 ? battleProperty._hpMax : battleProperty._magicMax;
  const float amount =
      float(item.buffParam.buffParam2) + max * float(item.buffParam.buffParam3) / 10000;
  OnHealth(kind, item.buff->buttType == BuffType::Poision ? -amount : amount);
}

void CombatCharacter::CountDown(BuffItem& item) {
  item.ChangeTimes(Passes(AbilityEffectType::ChangeBuffTimes) ? 2 : 1);
}

void CombatCharacter::RemoveBuff(const BuffItem& item) {
  ChangeStats(item, -1);
  buffUpdateInfos.push_back(item.Change(GameServerMessage::VQPACKAGEUPDATETYPE_DEL));
  std::erase_if(buffItemList, [&](const auto& held) { return held.get() == &item; });
}

void CombatCharacter::ClearBuffItemList() {
  // Removing a buff may change the hit points and magic points, so both get their old values back
  // at the end.
  const float hp = battleProperty._hp, magic = battleProperty._magic;
  std::vector<const BuffItem*> ended;
  for (const auto& item : buffItemList)
    if (!item->Is(BuffType::UnRelive)) ended.push_back(item.get());
  for (const BuffItem* item : ended) RemoveBuff(*item);
  battleProperty._hp = hp;
  battleProperty._magic = magic;
}

void CombatCharacter::ValueAddBuff(int32_t buffid, CombatCharacter& target, int addValue,
                                   int kangxingType) {
  int distance = 0;
  if (target.IsEnemy()) {
    if (jingJieLv > 0 && target.jingJieLv > 0)
      distance = 100 * std::max(0, target.jingJieLv / 9 - jingJieLv / 9);
    else
      distance = Pressure::resistance.Of(target.level - battle.fight->player.level);
  }
  const auto stat = [](const CombatCharacter& unit, int type) {
    return unit.battleProperty.GetCharacterProValue(BattleProperty::ProType(type));
  };
  if (float(addValue) + stat(*this, kangxingType + 10) >=
      float(distance) + stat(target, kangxingType))
    target.AddBuff(buffid, this);
}
