#include "player/records/BattleProperty.h"

#include "config/columns.h"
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

// Connects a stat to the field of the server's message.
template <class Value>
struct Stat {
  Value BattleProperty::*stat;
  Value ActorCombatProps::*sent;
};

// These two tables together have the order of BattleInfoType.
#define STAT(own, sent) \
  { &BattleProperty::own, &ActorCombatProps::sent }
constexpr Stat<int> wholeStats[] = {STAT(_str, str),    STAT(_agi, agi),     STAT(_int, intNum),
                                    STAT(_con, con),    STAT(_jingm, jingm), STAT(_gangq, gangq),
                                    STAT(_speed, speed)};
constexpr Stat<float> floatStats[] = {STAT(_atkMax, atkMax),
                                      STAT(_atkMin, atkMin),
                                      STAT(_crdt, crdt),
                                      STAT(_magicResist, magicResist),
                                      STAT(_hp, hp),
                                      STAT(_hpMax, hpMax),
                                      STAT(_critRate, critRate),
                                      STAT(_toughRate, toughRate),
                                      STAT(_critDamageUp, critDamageUp),
                                      STAT(_critDamageDown, critDamageDown),
                                      STAT(_hitRate, hitRate),
                                      STAT(_dodgeRate, dodgeRate),
                                      STAT(_thorns, thorns),
                                      STAT(_blockValue, blockValue),
                                      STAT(_blockRate, blockRate),
                                      STAT(_physicalDamageDown, physicalDamageDown),
                                      STAT(_magicDamageDown, magicDamageDown),
                                      STAT(_damageDeepen, damageDeepen),
                                      STAT(_relife, relife),
                                      STAT(_suckBlood, suckBlood),
                                      STAT(_killRelife, killRelife),
                                      STAT(_hitRelife, hitRelife),
                                      STAT(_mediciRelifeUp, mediciRelifeUp),
                                      STAT(_magic, magic),
                                      STAT(_magicMax, magicMax),
                                      STAT(_reMagic, reMagic),
                                      STAT(_killRemagic, killRemagic),
                                      STAT(_hitRemagic, hitRemagic),
                                      STAT(_mediciReMagicUp, mediciReMagicUp),
                                      STAT(_lucky, lucky),
                                      STAT(_expUp, expUp),
                                      STAT(_killExpAdd, killExpAdd),
                                      STAT(_coinUp, coinUp),
                                      STAT(_killCoinAdd, killCoinAdd),
                                      STAT(fanjirate, fanjirate),
                                      STAT(xianyuanliMax, xianYuanLiMax),
                                      STAT(reXianYuan, reXianYuan),
                                      STAT(xianyuanli, xianYuanLi),
                                      STAT(wuxingAtk_jin, wuxingAtkMax_Jin),
                                      STAT(wuxingAtk_mu, wuxingAtkMax_Mu),
                                      STAT(wuxingAtk_shui, wuxingAtkMax_Shui),
                                      STAT(wuxingAtk_huo, wuxingAtkMax_Huo),
                                      STAT(wuxingAtk_tu, wuxingAtkMax_Tu),
                                      STAT(wuxingDef_jin, wuxingKangXing_Jin),
                                      STAT(wuxingDef_mu, wuxingKangXing_Mu),
                                      STAT(wuxingDef_shui, wuxingKangXing_Shui),
                                      STAT(wuxingDef_huo, wuxingKangXing_Huo),
                                      STAT(wuxingDef_tu, wuxingKangXing_Tu),
                                      STAT(_xuanyunKangxing, xuanyunKangxing),
                                      STAT(_xuruoKangxing, xuruoKangxing),
                                      STAT(_meihuoKangxing, meihuoKangxing),
                                      STAT(_hunshuiKangxing, hunshuiKangxing),
                                      STAT(_jinfaKangxing, jinfaKangxing),
                                      STAT(_xuanyunValue, xuanyunValue),
                                      STAT(_xuruoValue, xuruoValue),
                                      STAT(_meihuoValue, meihuoValue),
                                      STAT(_hunshuiValue, hunshuiValue),
                                      STAT(_jinfaValue, jinfaValue)};
// These stats have no BattleInfoType.
constexpr Stat<float> finalRates[] = {
    STAT(_final_HitRate, final_HitRate), STAT(_final_DodgeRate, final_DodgeRate),
    STAT(_final_CriteRate, final_CriteRate), STAT(_final_ToughRate, final_ToughRate),
    STAT(_final_BlockRate, final_BlockRate)};

constexpr int firstFloat = std::size(wholeStats);
static_assert(firstFloat == int(AtkMax));
static_assert(firstFloat + std::size(floatStats) == int(All));

// Calls `use` with the fields of a stat, which are in one of the two tables. Returns the result.
template <class Use>
auto WithFields(BattleInfoType type, const Use& use) {
  return type < AtkMax ? use(wholeStats[int(type)]) : use(floatStats[int(type) - firstFloat]);
}

// Returns whether buffs and equipment can change a stat.
bool IsChangeable(BattleInfoType type) {
  return (type >= Str && type < FanJiRate) || (type >= XuanyunKangxing && type <= JinfaValue);
}

// Returns the stat that has this number in the server's messages.
BattleInfoType TypeInMessage(int id) {
  // Consecutive numbers stand for consecutive types: 1 is Str, 2 is Agi, and so on until 6.
  return config::FromNumber(id,
                            {{1, 6, Str},
                             {100, 138, Speed},
                             {140, 149, WuxingAtkMax_Jin},
                             {201, 205, XuanyunKangxing},
                             {211, 215, XuanyunValue}},
                            None);
}

// Takes over the stat with this id from the server's message. Returns by how much it has changed.
int StoreStat(BattleProperty& fighter, int id, const ActorCombatProps& props) {
  const auto store = [&](const auto& fields) {
    const auto before = fighter.*fields.stat;
    fighter.*fields.stat = props.*fields.sent;
    return Truncate(fighter.*fields.stat - before);
  };
  const BattleInfoType type = TypeInMessage(id);
  if (type != None) return WithFields(type, store);
  // The final rates have no type. Their ids are consecutive, in the order of their table.
  constexpr int firstRate = GameServerMessage::VQCOMBATPROPERTYTYPE_finalHitRate;
  const bool isFinalRate = id >= firstRate && id < firstRate + std::ssize(finalRates);
  return isFinalRate ? store(finalRates[id - firstRate]) : 0;
}

float& StatOf(BattleProperty& fighter, BattleInfoType type) {
  return fighter.*floatStats[int(type) - firstFloat].stat;
}

// Changes a stat alone, and not those that depend on it.
void AddTo(BattleProperty& fighter, BattleInfoType type, int amount) {
  WithFields(type, [&](const auto& fields) { fighter.*fields.stat += amount; });
}

// Returns whether this attribute increases the attack of fighters with this job.
bool RaisesAttack(BattleInfoType attribute, int job) {
  return (attribute == Str && job == Job::Strength) ||
         (attribute == Int && job == Job::Intellect) || (attribute == Agi && job == Job::Agility);
}

// Returns the bonus that an attribute adds to a rate, in thousandths. It is 500 if the attribute
// equals `halfAt`, and always below 1000, because each further point adds less.
float BonusFrom(int attribute, float halfAt) {
  const float value = float(attribute);
  return float(Truncate(value / (value + halfAt) * 1000));
}

// The final rates say in thousandths how often a fighter dodges, blocks and so on. Each is the sum
// of a plain rate and a bonus from an attribute. Recomputes those that depend on `changed`.
void UpdateFinalRates(BattleProperty& fighter, BattleInfoType changed) {
  // The bonus is never higher than 330 thousandths, or 200 from agility.
  const auto bonus = [](int attribute) {
    return std::min(BonusFrom(attribute, /*halfAt=*/100'000), 330.0f);
  };
  const float ofAgility = std::min(BonusFrom(fighter._agi, /*halfAt=*/200'000), 200.0f);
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

// Recomputes the final rates that depend on `changed`, after a change by a percentage. The game has
// other rules for this than for UpdateFinalRates: attributes give much higher bonuses, and
// constitution takes the place of meridians (Jinm) and vigour (Gangq).
void UpdateFinalRatesByPercent(BattleProperty& fighter, BattleInfoType changed) {
  const auto bonus = [](int attribute) { return BonusFrom(attribute, /*halfAt=*/5'000); };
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

// Returns `percentValue` ten-thousandths of a stat, rounded towards 0.
int PartOf(const BattleProperty& fighter, BattleInfoType stat, int percentValue) {
  return Truncate(float(percentValue) / 10000 * fighter.GetCharacterProValue(stat));
}

// An attribute that is changed by a percentage also raises other stats, by a multiple of the same
// percentage: 10 % more constitution (Con) brings 250 % more hit points, because the factor is 25.
void RaiseDefenceAndMaximums(BattleProperty& fighter, BattleInfoType changed, int percentValue) {
  struct Raise {
    BattleInfoType attribute, raised;
    float factor;
  };
  constexpr Raise raises[] = {{Str, Crdt, 0.5f},          {Agi, Crdt, 0.25f},
                              {Agi, MagicResist, 0.025f}, {Int, MagicResist, 0.05f},
                              {Int, MagicMax, 10},        {Con, HpMax, 25}};
  for (const auto& [attribute, raised, factor] : raises)
    if (attribute == changed)
      StatOf(fighter, raised) +=
          factor * float(PartOf(*fighter.initDataCharacter, raised, percentValue));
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
  if (type == Agi) _speed += proNum;
  if (type == Int) {
    _magic += magicPerInt * added;
    _magicMax += magicPerInt * added;
  }
  if (type == Con) {
    _hp += hpPerCon * added;
    _hpMax += hpPerCon * added;
  }
  if (type == Jinm) _crdt += defencePerJinm * added;
  if (type == Gangq) _blockValue += blockPerGangq * added;
  if (type == HpMax) _hp = _hpMax;  // a new maximum also fills them up
  if (type == MagicMax) _magic = _magicMax;
  UpdateFinalRates(*this, type);
}

// Changes a stat by percentValue ten-thousandths of its value at the beginning of the fight. So
// several changes add up. Attributes such as strength also change the stats that depend on them.
void BattleProperty::ChangeCharacterProPercent(BattleInfoType type, int percentValue) {
  const bool isFixed = type == Jinm || type == Gangq;  // no percentage changes these attributes
  if (!IsChangeable(type) || isFixed) return;
  if (!initDataCharacter) SaveInitCombatCharacterData();
  // Hit points and magic are used up during the fight, so the percentage is one of what is left.
  const bool isUsedUp = type == Hp || type == Magic;
  const int added = PartOf(isUsedUp ? *this : *initDataCharacter, type, percentValue);
  AddTo(*this, type, added);
  if (RaisesAttack(type, job)) AddAttack(added);
  RaiseDefenceAndMaximums(*this, type, percentValue);
  if (type == HpMax) _hp = _hpMax;  // a new maximum also fills them up
  if (type == MagicMax) _magic = _magicMax;
  UpdateFinalRatesByPercent(*this, type);
}

float BattleProperty::GetCharacterProValue(BattleInfoType type) const {
  if (!IsChangeable(type)) return 0;
  return WithFields(type, [this](const auto& fields) { return float(this->*fields.stat); });
}

// Takes over the stats of a hero. He begins with full hit points, magic and immortal essence.
void BattleProperty::SetCharacterInfo(const CharacterData& character) {
  BattleProperty unit = character.battleProperty;
  // By the rules of these fights, three values aren't taken over from the hero.
  unit.job = job;                        // without it, no attribute that changes raises his attack
  unit._xingyunyijilv = _xingyunyijilv;  // he has no lucky hits
  unit.fanjirate = fanjirate;            // and no counter-attacks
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

  // The table always lists the resistances in this order. A monster without any has a single 0.
  constexpr BattleInfoType resistances[] = {XuanyunKangxing, XuruoKangxing, MeihuoKangxing,
                                            HunshuiKangxing, JinfaKangxing};
  const bool hasNone = monster.proTypeArray.size() < 2;
  const size_t count = hasNone ? 0 : std::min(std::size(resistances), monster.proNumArray.size());
  for (size_t i = 0; i < count; ++i) StatOf(*this, resistances[i]) = float(monster.proNumArray[i]);
  SaveInitCombatCharacterData();
}

// Remembers the present stats. Later changes by a percentage refer to them.
void BattleProperty::SaveInitCombatCharacterData() {
  initDataCharacter = nullptr;  // otherwise the copy would keep the one before it
  initDataCharacter = std::make_shared<BattleProperty>(*this);
}

// Sets the stats to 0 before they are added up anew. The rates of lucky hits (xingyunyiji) and of
// counter-attacks (fanji) stay, because nothing that is added up changes them.
void BattleProperty::ResetProNums() {
  BattleProperty cleared;
  cleared.job = job;
  cleared.initDataCharacter = std::move(initDataCharacter);
  cleared._xingyunyijilv = _xingyunyijilv;
  cleared.fanjirate = fanjirate;
  *this = std::move(cleared);
}

// Stores stats that the server has changed. isShowTips shows toasts for the main character's stats.
void BattleProperty::UpdateShowProForServer(const GameServerMessage::TocActorCombatProps& l,
                                            bool isShowTips) {
  const auto& heroes = PlayerInfoForSocket::_instance->characterDataIndexForId;
  const auto hero = heroes.find(l.index);
  const bool isMainCharacter = hero != heroes.end() && hero->second == CharacterData::mainCharacter;
  const bool hasToasts = isShowTips && isMainCharacter;
  for (const ActorCombatProps& props : l.props) {
    for (const int id : props.propTypes) {
      const int change = StoreStat(*this, id, props);
      const BattleInfoType type = ProType(id);
      if (type == XianYuanLi) Log::Info("{}, this.xianyuanli:{}", l.index, xianyuanli);
      const bool changesOften = type == Hp || type == Magic;
      if (!hasToasts || changesOften || change == 0) continue;
      const std::string name = ToolManager::BattleProToString(type);
      if (!name.empty()) ShowChange(name, change);
    }
  }
  Notifier::Notify(PlayerChange::Combat);
}
