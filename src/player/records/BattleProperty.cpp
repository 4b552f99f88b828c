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
#include "rules/jobs.h"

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

float& StatOf(BattleProperty& fighter, BattleInfoType type) {
  return fighter.*stats[int(type) - firstStat].stat;
}

// Changes a stat alone, and not those that depend on it.
void AddTo(BattleProperty& fighter, BattleInfoType type, int amount) {
  if (type < AtkMax)
    fighter.*wholeStats[int(type)].stat += amount;
  else
    StatOf(fighter, type) += float(amount);
}

// Returns whether this attribute increases the attack of fighters with this job.
bool RaisesAttack(BattleInfoType attribute, int job) {
  return (attribute == Str && job == Job::Strength) ||
         (attribute == Int && job == Job::Intellect) || (attribute == Agi && job == Job::Agility);
}

// Converts an attribute such as agility to a rate in thousandths. The rate is 500 if the attribute
// equals `half`, and never reaches 1000.
int RateFrom(int attribute, float half) {
  const float value = float(attribute);
  return Truncate(value / (value + half) * 1000);
}

// The final rates say how often a fighter dodges, blocks and so on. Each is the sum of a plain rate
// and a bonus from an attribute. Recomputes the final rates that depend on the stat `changed`.
void UpdateFinalRates(BattleProperty& fighter, BattleInfoType changed) {
  const auto bonus = [](int attribute) {
    return float(std::min(RateFrom(attribute, 100000), 330));
  };
  const float ofAgility = float(std::min(RateFrom(fighter._agi, 200000), 200));
  if (changed == Str || changed == CritRate)
    fighter._final_CriteRate = fighter._critRate + bonus(fighter._str);
  if (changed == Jinm || changed == ToughRate)
    fighter._final_ToughRate = fighter._toughRate + bonus(fighter._jingm);
  if (changed == Gangq || changed == BlockRate)
    fighter._final_BlockRate = fighter._blockRate + bonus(fighter._gangq);
  if (changed == Agi || changed == DodgeRate)
    fighter._final_DodgeRate = fighter._dodgeRate + ofAgility;
  if (changed == Agi || changed == HitRate) fighter._final_HitRate = fighter._hitRate + ofAgility;
}

// Recomputes the final rates that depend on the stat `changed`, after it was changed by a
// percentage. Then constitution takes the place of two other attributes, and the bonuses are
// higher.
void UpdateFinalRatesByPercent(BattleProperty& fighter, BattleInfoType changed) {
  const auto bonus = [](int attribute) { return float(RateFrom(attribute, 5000)); };
  if (changed == Str || changed == CritRate)
    fighter._final_CriteRate = fighter._critRate + bonus(fighter._str);
  if (changed == Con || changed == ToughRate)
    fighter._final_ToughRate = fighter._toughRate + bonus(fighter._con);
  if (changed == Con || changed == BlockRate)
    fighter._final_BlockRate = fighter._blockRate + bonus(fighter._con);
  if (changed == Agi || changed == DodgeRate)
    fighter._final_DodgeRate = fighter._dodgeRate + bonus(fighter._agi);
  if (changed == HitRate) fighter._final_HitRate = fighter._hitRate;
}

}  // namespace

void BattleProperty::AddAttack(int attribute) {
  _atkMax += 1.25f * float(attribute);
  _atkMin += 0.75f * float(attribute);
}

// Changes a stat by an amount, and also the stats that depend on it.
void BattleProperty::ChangeCharacterPro(BattleInfoType type, int proNum) {
  if (!IsChangeable(type)) return;
  AddTo(*this, type, proNum);
  if (RaisesAttack(type, job)) AddAttack(proNum);

  constexpr float magicPerInt = 4, hpPerCon = 10, defencePerJinm = 0.5f, blockPerGangq = 2;
  const float added = float(proNum);
  switch (type) {
    case Agi:
      _speed += proNum;
      break;
    case Int:
      _magic += magicPerInt * added;
      _magicMax += magicPerInt * added;
      break;
    case Con:
      _hp += hpPerCon * added;
      _hpMax += hpPerCon * added;
      break;
    case Jinm:
      _crdt += defencePerJinm * added;
      break;
    case Gangq:
      _blockValue += blockPerGangq * added;
      break;
    case HpMax:
      _hp = _hpMax;  // a new maximum also fills them up
      break;
    case MagicMax:
      _magic = _magicMax;
      break;
    default:
      break;
  }
  UpdateFinalRates(*this, type);
}

// Changes a stat by a percentage of its value at the beginning of the fight. So several changes add
// up, and the opposite change takes one back.
void BattleProperty::ChangeCharacterProPercent(BattleInfoType type, int percentValue) {
  if (!IsChangeable(type) || type == Jinm || type == Gangq) return;
  if (!initDataCharacter) SaveInitCombatCharacterData();
  const auto shareOf = [percentValue](const BattleProperty& fighter, BattleInfoType stat) {
    return Truncate(float(percentValue) / 10000 * fighter.GetCharacterProValue(stat));
  };
  // Hit points and magic are used up during the fight, so the percentage is one of what is left.
  const bool isUsedUp = type == Hp || type == Magic;
  const int added = shareOf(isUsedUp ? *this : *initDataCharacter, type);
  AddTo(*this, type, added);
  if (RaisesAttack(type, job)) AddAttack(added);

  // An attribute also raises other stats, by a multiple of its own percentage.
  struct Raise {
    BattleInfoType attribute, raised;
    float factor;
  };
  constexpr Raise raises[] = {{Str, Crdt, 0.5f},          {Agi, Crdt, 0.25f},
                              {Agi, MagicResist, 0.025f}, {Int, MagicResist, 0.05f},
                              {Int, MagicMax, 10},        {Con, HpMax, 25}};
  for (const auto& [attribute, raised, factor] : raises)
    if (attribute == type)
      StatOf(*this, raised) += factor * float(shareOf(*initDataCharacter, raised));
  if (type == HpMax) _hp = _hpMax;  // a new maximum also fills them up
  if (type == MagicMax) _magic = _magicMax;
  UpdateFinalRatesByPercent(*this, type);
}

float BattleProperty::GetCharacterProValue(BattleInfoType type) const {
  if (!IsChangeable(type)) return 0;
  return type < AtkMax ? float(this->*wholeStats[int(type)].stat)
                       : this->*stats[int(type) - firstStat].stat;
}

// Takes over the stats of a hero, who begins the fight with all his hit points, magic points and
// immortal essence.
void BattleProperty::SetCharacterInfo(const CharacterData& character) {
  BattleProperty unit = character.battleProperty;
  // These three belong to the fighter and not to the character, so he keeps his own.
  unit.job = job;
  unit._xingyunyijilv = _xingyunyijilv;
  unit.fanjirate = fanjirate;
  unit._hp = unit._hpMax;
  unit._magic = unit._magicMax;
  unit.xianyuanli = unit.xianyuanliMax;
  *this = unit;
  SaveInitCombatCharacterData();
}

// The table has a single number for the attack of a monster. Its lowest and its highest attack are
// 10 % below and above that. Monsters have no attributes such as strength.
void BattleProperty::SetMonster(const Monster& monster) {
  constexpr float magic = 10000;  // the same for all monsters
  *this = {._speed = monster.speed,
           ._atkMax = float(Truncate(monster.atk * 1.1)),
           ._atkMin = float(Truncate(monster.atk * 0.9)),
           ._crdt = monster.crdt,
           ._hp = monster.hp,
           ._hpMax = monster.hp,
           ._critDamageDown = float(monster.critDmgDown),
           ._physicalDamageDown = float(monster.physicalDamageDown),
           ._magicDamageDown = float(monster.magicDamageDown),
           ._damageDeepen = float(monster.damagedeepen),
           ._magic = magic,
           ._magicMax = magic,
           .xianyuanli = float(monster.xianyuan),
           .xianyuanliMax = float(monster.xianyuan),
           ._final_HitRate = float(monster.hitRate),
           ._final_DodgeRate = float(monster.dodgeRate),
           ._final_CriteRate = float(monster.critRate),
           ._final_ToughRate = float(monster.toughRate)};

  constexpr BattleInfoType resistances[] = {XuanyunKangxing, XuruoKangxing, MeihuoKangxing,
                                            HunshuiKangxing, JinfaKangxing};
  const bool hasNone = monster.proTypeArray.size() < 2;  // the table writes an empty list as 0
  const size_t count = hasNone ? 0 : std::min(std::size(resistances), monster.proNumArray.size());
  for (size_t i = 0; i < count; ++i) StatOf(*this, resistances[i]) = float(monster.proNumArray[i]);
  SaveInitCombatCharacterData();
}

// Remembers the present stats. Later changes by a percentage refer to them.
void BattleProperty::SaveInitCombatCharacterData() {
  initDataCharacter = nullptr;  // otherwise the copy would keep the one before it
  initDataCharacter = std::make_shared<BattleProperty>(*this);
}

// Sets all stats to 0, except the rates of lucky hits (xingyunyiji) and of counter-attacks (fanji).
void BattleProperty::ResetProNums() {
  BattleProperty cleared;
  cleared.job = job;
  cleared.initDataCharacter = std::move(initDataCharacter);
  cleared._xingyunyijilv = _xingyunyijilv;
  cleared.fanjirate = fanjirate;
  *this = std::move(cleared);
}

// Stores the stats that the server has changed. If isShowTips is true, toasts tell the player how
// his main character has changed.
void BattleProperty::UpdateShowProForServer(const GameServerMessage::TocActorCombatProps& l,
                                            bool isShowTips) {
  const auto& heroes = PlayerInfoForSocket::_instance->characterDataIndexForId;
  const auto hero = heroes.find(l.index);
  const bool isMainCharacter = hero != heroes.end() && hero->second == CharacterData::mainCharacter;

  for (const ActorCombatProps& props : l.props) {
    for (const int id : props.propTypes) {
      const int place = PlaceOf(id);
      if (place < 0) continue;
      const int change = StoreStat(*this, place, props);
      if (place == int(XianYuanLi)) Log::Info("{}, this.xianyuanli:{}", l.index, xianyuanli);
      const bool changesOften = place == int(Hp) || place == int(Magic);
      if (!isShowTips || !isMainCharacter || changesOften || change == 0) continue;
      const std::string name = ToolManager::BattleProToString(ProType(id));
      if (!name.empty()) ShowChange(name, change);
    }
  }
  Notifier::Notify(PlayerChange::Combat);
}
