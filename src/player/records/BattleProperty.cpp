#include "player/records/BattleProperty.h"

#include <utility>

#include "config/monster.h"
#include "core/Notifier.h"
#include "core/ToolManager.h"
#include "core/changes.h"
#include "core/numbers.h"
#include "engine/Log.h"
#include "player/CharacterData.h"
#include "player/PlayerChange.h"
#include "player/PlayerInfoForSocket.h"
#include "protocol/dungeon.h"

using enum BattleInfoType;
using GameServerMessage::ActorCombatProps;

namespace {

struct WholeStat {
  int BattleProperty::*stat;
  int ActorCombatProps::*sent;
};

struct Stat {
  float BattleProperty::*stat;
  float ActorCombatProps::*sent;
};

// Connects stats to the fields of the server's message, in the order of BattleInfoType.
constexpr WholeStat wholeStats[] = {
    {&BattleProperty::_str, &ActorCombatProps::str},
    {&BattleProperty::_agi, &ActorCombatProps::agi},
    {&BattleProperty::_int, &ActorCombatProps::intNum},
    {&BattleProperty::_con, &ActorCombatProps::con},
    {&BattleProperty::_jingm, &ActorCombatProps::jingm},
    {&BattleProperty::_gangq, &ActorCombatProps::gangq},
    {&BattleProperty::_speed, &ActorCombatProps::speed},
};
constexpr Stat stats[] = {
    {&BattleProperty::_atkMax, &ActorCombatProps::atkMax},
    {&BattleProperty::_atkMin, &ActorCombatProps::atkMin},
    {&BattleProperty::_crdt, &ActorCombatProps::crdt},
    {&BattleProperty::_magicResist, &ActorCombatProps::magicResist},
    {&BattleProperty::_hp, &ActorCombatProps::hp},
    {&BattleProperty::_hpMax, &ActorCombatProps::hpMax},
    {&BattleProperty::_critRate, &ActorCombatProps::critRate},
    {&BattleProperty::_toughRate, &ActorCombatProps::toughRate},
    {&BattleProperty::_critDamageUp, &ActorCombatProps::critDamageUp},
    {&BattleProperty::_critDamageDown, &ActorCombatProps::critDamageDown},
    {&BattleProperty::_hitRate, &ActorCombatProps::hitRate},
    {&BattleProperty::_dodgeRate, &ActorCombatProps::dodgeRate},
    {&BattleProperty::_thorns, &ActorCombatProps::thorns},
    {&BattleProperty::_blockValue, &ActorCombatProps::blockValue},
    {&BattleProperty::_blockRate, &ActorCombatProps::blockRate},
    {&BattleProperty::_physicalDamageDown, &ActorCombatProps::physicalDamageDown},
    {&BattleProperty::_magicDamageDown, &ActorCombatProps::magicDamageDown},
    {&BattleProperty::_damageDeepen, &ActorCombatProps::damageDeepen},
    {&BattleProperty::_relife, &ActorCombatProps::relife},
    {&BattleProperty::_suckBlood, &ActorCombatProps::suckBlood},
    {&BattleProperty::_killRelife, &ActorCombatProps::killRelife},
    {&BattleProperty::_hitRelife, &ActorCombatProps::hitRelife},
    {&BattleProperty::_mediciRelifeUp, &ActorCombatProps::mediciRelifeUp},
    {&BattleProperty::_magic, &ActorCombatProps::magic},
    {&BattleProperty::_magicMax, &ActorCombatProps::magicMax},
    {&BattleProperty::_reMagic, &ActorCombatProps::reMagic},
    {&BattleProperty::_killRemagic, &ActorCombatProps::killRemagic},
    {&BattleProperty::_hitRemagic, &ActorCombatProps::hitRemagic},
    {&BattleProperty::_mediciReMagicUp, &ActorCombatProps::mediciReMagicUp},
    {&BattleProperty::_lucky, &ActorCombatProps::lucky},
    {&BattleProperty::_expUp, &ActorCombatProps::expUp},
    {&BattleProperty::_killExpAdd, &ActorCombatProps::killExpAdd},
    {&BattleProperty::_coinUp, &ActorCombatProps::coinUp},
    {&BattleProperty::_killCoinAdd, &ActorCombatProps::killCoinAdd},
    {&BattleProperty::fanjirate, &ActorCombatProps::fanjirate},
    {&BattleProperty::xianyuanliMax, &ActorCombatProps::xianYuanLiMax},
    {&BattleProperty::reXianYuan, &ActorCombatProps::reXianYuan},
    {&BattleProperty::xianyuanli, &ActorCombatProps::xianYuanLi},
    {&BattleProperty::wuxingAtk_jin, &ActorCombatProps::wuxingAtkMax_Jin},
    {&BattleProperty::wuxingAtk_mu, &ActorCombatProps::wuxingAtkMax_Mu},
    {&BattleProperty::wuxingAtk_shui, &ActorCombatProps::wuxingAtkMax_Shui},
    {&BattleProperty::wuxingAtk_huo, &ActorCombatProps::wuxingAtkMax_Huo},
    {&BattleProperty::wuxingAtk_tu, &ActorCombatProps::wuxingAtkMax_Tu},
    {&BattleProperty::wuxingDef_jin, &ActorCombatProps::wuxingKangXing_Jin},
    {&BattleProperty::wuxingDef_mu, &ActorCombatProps::wuxingKangXing_Mu},
    {&BattleProperty::wuxingDef_shui, &ActorCombatProps::wuxingKangXing_Shui},
    {&BattleProperty::wuxingDef_huo, &ActorCombatProps::wuxingKangXing_Huo},
    {&BattleProperty::wuxingDef_tu, &ActorCombatProps::wuxingKangXing_Tu},
    {&BattleProperty::_xuanyunKangxing, &ActorCombatProps::xuanyunKangxing},
    {&BattleProperty::_xuruoKangxing, &ActorCombatProps::xuruoKangxing},
    {&BattleProperty::_meihuoKangxing, &ActorCombatProps::meihuoKangxing},
    {&BattleProperty::_hunshuiKangxing, &ActorCombatProps::hunshuiKangxing},
    {&BattleProperty::_jinfaKangxing, &ActorCombatProps::jinfaKangxing},
    {&BattleProperty::_xuanyunValue, &ActorCombatProps::xuanyunValue},
    {&BattleProperty::_xuruoValue, &ActorCombatProps::xuruoValue},
    {&BattleProperty::_meihuoValue, &ActorCombatProps::meihuoValue},
    {&BattleProperty::_hunshuiValue, &ActorCombatProps::hunshuiValue},
    {&BattleProperty::_jinfaValue, &ActorCombatProps::jinfaValue},
    // The table has the order of BattleInfoType. The stats below aren't in that enum, so they stand
    // at the end.
    {&BattleProperty::_final_HitRate, &ActorCombatProps::final_HitRate},
    {&BattleProperty::_final_DodgeRate, &ActorCombatProps::final_DodgeRate},
    {&BattleProperty::_final_CriteRate, &ActorCombatProps::final_CriteRate},
    {&BattleProperty::_final_ToughRate, &ActorCombatProps::final_ToughRate},
    {&BattleProperty::_final_BlockRate, &ActorCombatProps::final_BlockRate},
};

constexpr int firstStat = std::size(wholeStats);
static_assert(firstStat == int(AtkMax));
static_assert(firstStat + std::size(stats) == int(All) + 5);

// Returns whether buffs and equipment can change a stat.
bool IsChangeable(BattleInfoType type) {
  return (type >= Str && type < FanJiRate) || (type >= XuanyunKangxing && type <= JinfaValue);
}

// Returns the position of a stat in the two tables above, counted from the beginning of the first
// one, or -1. `id` is the stat's id in messages.
int PlaceOf(int id) {
  struct Run {
    int first, last, place;
  };
  for (auto [first, last, place] :
       {Run{1, 6, int(Str)}, Run{100, 138, int(Speed)}, Run{140, 149, int(WuxingAtkMax_Jin)},
        Run{201, 205, int(XuanyunKangxing)}, Run{211, 215, int(XuanyunValue)},
        Run{301, 305, int(All)}})
    if (first <= id && id <= last) return place + id - first;
  return -1;
}

// Stores a stat from the server. Returns by how much it has changed.
int StoreStat(BattleProperty& own, int place, const ActorCombatProps& props) {
  if (place < firstStat) {
    const auto [stat, sent] = wholeStats[place];
    return props.*sent - std::exchange(own.*stat, props.*sent);
  }
  const auto [stat, sent] = stats[place - firstStat];
  return Truncate(props.*sent - std::exchange(own.*stat, props.*sent));
}

// Converts an attribute such as agility to a rate in thousandths. The rate is 500 if the attribute
// equals `half`, and never reaches 1000.
int RateFrom(int attribute, float half) {
  const float value = float(attribute);
  return Truncate(value / (value + half) * 1000);
}
int SmallBonus(int attribute) {
  return std::min(RateFrom(attribute, 200000), 200);
}
int Bonus(int attribute) {
  return std::min(RateFrom(attribute, 100000), 330);
}
int PercentBonus(int attribute) {
  return RateFrom(attribute, 5000);
}

}  // namespace

void BattleProperty::AddAttack(int attribute) {
  _atkMax += 1.25f * float(attribute);
  _atkMin += 0.75f * float(attribute);
}

void BattleProperty::ChangeCharacterPro(BattleInfoType type, int proNum) {
  if (!IsChangeable(type)) return;
  const float added = float(proNum);
  if (type < AtkMax)
    this->*wholeStats[int(type)].stat += proNum;
  else
    this->*stats[int(type) - firstStat].stat += added;

  switch (type) {
    case Str:
      if (job == 1) AddAttack(proNum);
      break;
    case Agi:
      if (job == 3) AddAttack(proNum);
      _speed += proNum;
      break;
    case Int:
      if (job == 2) AddAttack(proNum);
      _magic += 4 * added;
      _magicMax += 4 * added;
      break;
    case Con:
      _hp += 10 * added;
      _hpMax += 10 * added;
      break;
    case Jinm:
      _crdt += 0.5f * added;
      break;
    case Gangq:
      _blockValue += 2 * added;
      break;
    case HpMax:
      _hp = _hpMax;
      break;
    case MagicMax:
      _magic = _magicMax;
      break;
    default:
      break;
  }

  if (type == Str || type == CritRate) _final_CriteRate = _critRate + float(Bonus(_str));
  if (type == Jinm || type == ToughRate) _final_ToughRate = _toughRate + float(Bonus(_jingm));
  if (type == Gangq || type == BlockRate) _final_BlockRate = _blockRate + float(Bonus(_gangq));
  if (type == Agi || type == DodgeRate) _final_DodgeRate = _dodgeRate + float(SmallBonus(_agi));
  if (type == Agi || type == HitRate) _final_HitRate = _hitRate + float(SmallBonus(_agi));
}

void BattleProperty::ChangeCharacterProPercent(BattleInfoType type, int percentValue) {
  if (!IsChangeable(type) || type == Jinm || type == Gangq) return;
  if (!initDataCharacter) SaveInitCombatCharacterData();
  const BattleProperty& base = *initDataCharacter;
  const float rate = float(percentValue) / 10000;
  const auto part = [rate](auto of) { return Truncate(rate * float(of)); };

  if (type < AtkMax) {
    int BattleProperty::*stat = wholeStats[int(type)].stat;
    this->*stat += part(base.*stat);
  } else {
    float BattleProperty::*stat = stats[int(type) - firstStat].stat;
    const bool isSpent = type == Hp || type == Magic;  // a share of what is left
    this->*stat += float(part((isSpent ? *this : base).*stat));
  }

  switch (type) {
    case Str:
      if (job == 1) AddAttack(part(base._str));
      _crdt += 0.5f * float(part(base._crdt));
      break;
    case Agi:
      if (job == 3) AddAttack(part(base._agi));
      _crdt += 0.25f * float(part(base._crdt));
      _magicResist += 0.025f * float(part(base._magicResist));
      break;
    case Int:
      if (job == 2) AddAttack(part(base._int));
      _magicResist += 0.05f * float(part(base._magicResist));
      _magicMax += 10 * float(part(base._magicMax));
      break;
    case Con:
      _hpMax += 25 * float(part(base._hpMax));
      _final_BlockRate = _blockRate + float(PercentBonus(_con));
      _final_ToughRate = _toughRate + float(PercentBonus(_con));
      break;
    case HpMax:
      _hp = _hpMax;
      break;
    case MagicMax:
      _magic = _magicMax;
      break;
    case HitRate:
      _final_HitRate = _hitRate;
      break;
    case ToughRate:
      _final_ToughRate = _toughRate + float(PercentBonus(_con));
      break;
    case BlockRate:
      _final_BlockRate = _blockRate + float(PercentBonus(_con));
      break;
    default:
      break;
  }
  if (type == Str || type == CritRate) _final_CriteRate = _critRate + float(PercentBonus(_str));
  if (type == Agi || type == DodgeRate) _final_DodgeRate = _dodgeRate + float(PercentBonus(_agi));
}

float BattleProperty::GetCharacterProValue(BattleInfoType type) const {
  if (!IsChangeable(type)) return 0;
  return type < AtkMax ? float(this->*wholeStats[int(type)].stat)
                       : this->*stats[int(type) - firstStat].stat;
}

void BattleProperty::SetCharacterInfo(const CharacterData& character) {
  BattleProperty unit = character.battleProperty;
  unit.job = job;
  unit._xingyunyijilv = _xingyunyijilv;
  unit.fanjirate = fanjirate;
  unit._hp = unit._hpMax;
  unit._magic = unit._magicMax;
  unit.xianyuanli = unit.xianyuanliMax;
  *this = unit;
  SaveInitCombatCharacterData();
}

void BattleProperty::SetMonster(const Monster& monster) {
  for (const WholeStat& each : wholeStats) this->*each.stat = 0;
  for (BattleInfoType type :
       {MagicResist,    CritDamageUp,    BlockValue,      BlockRate,       Relife,
        SuckBlood,      KillRelife,      HitrRelife,      MediciRelifeUp,  Remagic,
        KillRemagic,    HitrRemagic,     MediciRemagicUp, Lucky,           ExpUp,
        KillExpAdd,     CoinUp,          KillCoinAdd,     XuanyunKangxing, XuruoKangxing,
        MeihuoKangxing, HunshuiKangxing, JinfaKangxing,   XuanyunValue,    XuruoValue,
        MeihuoValue,    HunshuiValue,    JinfaValue})
    this->*stats[int(type) - firstStat].stat = 0;

  _magicMax = _magic = 10000;
  _atkMin = float(Truncate(monster.atk * 0.9));
  _atkMax = float(Truncate(monster.atk * 1.1));
  _hpMax = _hp = monster.hp;
  _crdt = monster.crdt;
  _speed = monster.speed;
  _damageDeepen = float(monster.damagedeepen);
  _final_HitRate = float(monster.hitRate);
  _final_DodgeRate = float(monster.dodgeRate);
  _final_CriteRate = float(monster.critRate);
  _final_ToughRate = float(monster.toughRate);
  _physicalDamageDown = float(monster.physicalDamageDown);
  _magicDamageDown = float(monster.magicDamageDown);
  _critDamageDown = float(monster.critDmgDown);
  xianyuanliMax = xianyuanli = float(monster.xianyuan);
  if (monster.proTypeArray.size() >= 2)
    for (size_t i = 0; i < std::min<size_t>(monster.proNumArray.size(), 5); ++i)
      this->*stats[int(XuanyunKangxing) - firstStat + i].stat = float(monster.proNumArray[i]);
  SaveInitCombatCharacterData();
}

void BattleProperty::SaveInitCombatCharacterData() {
  auto base = std::make_shared<BattleProperty>(*this);
  base->initDataCharacter = nullptr;
  base->job = 0;
  base->_xingyunyijilv = 0;
  for (BattleInfoType type : {Hp, Magic}) (*base).*stats[int(type) - firstStat].stat = 0;
  for (int type = int(FanJiRate); type <= int(WuxingKangXing_Tu); ++type)
    (*base).*stats[type - firstStat].stat = 0;
  initDataCharacter = std::move(base);
}

void BattleProperty::ResetProNums() {
  BattleProperty cleared;
  cleared.job = job;
  cleared.initDataCharacter = std::move(initDataCharacter);
  cleared._xingyunyijilv = _xingyunyijilv;
  cleared.fanjirate = fanjirate;
  *this = std::move(cleared);
}

void BattleProperty::UpdateShowProForServer(const GameServerMessage::TocActorCombatProps& l,
                                            bool isShowTips) {
  const auto& characters = PlayerInfoForSocket::_instance->characterDataIndexForId;
  const auto character = characters.find(l.index);
  isShowTips &= character != characters.end() && character->second == CharacterData::mainCharacter;

  for (const ActorCombatProps& props : l.props) {
    for (const int id : props.propTypes) {
      const int place = PlaceOf(id);
      if (place < 0) continue;
      const int change = StoreStat(*this, place, props);
      if (place == int(XianYuanLi)) Log::Info("{}, this.xianyuanli:{}", l.index, xianyuanli);
      const bool isCurrent = place == int(Hp) || place == int(Magic);  // no message for these
      if (!isShowTips || isCurrent || change == 0) continue;
      const std::string name = ToolManager::BattleProToString(ProType(id));
      if (!name.empty()) ShowChange(name, change);
    }
  }
  Notifier::Notify(PlayerChange::Combat);
}
