#pragma once

#include <memory>

#include "config/stats.h"

class CharacterData;
struct Monster;

namespace GameServerMessage {
struct TocActorCombatProps;
}

// The combat stats of a character or monster. Rates are in thousandths.
class BattleProperty {
 public:
  int job = 0;  // a Job (rules/jobs.h): decides which attribute adds attack
  // The stats that the fighter had when the fight began. Changes in percent are computed from them.
  std::shared_ptr<const BattleProperty> initDataCharacter;

  int _str = 0, _agi = 0, _int = 0, _con = 0, _jingm = 0, _gangq = 0, _speed = 0;
  float _atkMax = 0, _atkMin = 0, _crdt = 0, _magicResist = 0, _hp = 0, _hpMax = 0;
  float _critRate = 0, _toughRate = 0, _critDamageUp = 0, _critDamageDown = 0;
  float _hitRate = 0, _dodgeRate = 0, _thorns = 0, _blockValue = 0, _blockRate = 0;
  float _physicalDamageDown = 0, _magicDamageDown = 0, _damageDeepen = 0;
  float _relife = 0, _suckBlood = 0, _killRelife = 0, _hitRelife = 0, _mediciRelifeUp = 0;
  float _magic = 0, _magicMax = 0;
  float _reMagic = 0, _killRemagic = 0, _hitRemagic = 0, _mediciReMagicUp = 0;
  float _lucky = 0, _expUp = 0, _killExpAdd = 0, _coinUp = 0, _killCoinAdd = 0;
  float _xingyunyijilv = 0;
  float fanjirate = 0, xianyuanli = 0, xianyuanliMax = 0, reXianYuan = 0;
  float wuxingAtk_jin = 0, wuxingAtk_mu = 0, wuxingAtk_shui = 0, wuxingAtk_huo = 0,
        wuxingAtk_tu = 0;
  float wuxingDef_jin = 0, wuxingDef_mu = 0, wuxingDef_shui = 0, wuxingDef_huo = 0,
        wuxingDef_tu = 0;
  // Resistance to stun, weakness, charm, sleep and silence, then the power to cause them.
  float _xuanyunKangxing = 0, _xuruoKangxing = 0, _meihuoKangxing = 0, _hunshuiKangxing = 0,
        _jinfaKangxing = 0;
  float _xuanyunValue = 0, _xuruoValue = 0, _meihuoValue = 0, _hunshuiValue = 0, _jinfaValue = 0;
  // These rates contain bonuses from attributes such as agility.
  float _final_HitRate = 0, _final_DodgeRate = 0, _final_CriteRate = 0, _final_ToughRate = 0,
        _final_BlockRate = 0;

  void ChangeCharacterPro(BattleInfoType type, int proNum);
  void ChangeCharacterProPercent(BattleInfoType type, int percentValue);
  float GetCharacterProValue(BattleInfoType type) const;

  void SetCharacterInfo(const CharacterData& character);
  void SetMonster(const Monster& monster);
  void SaveInitCombatCharacterData();
  void ResetProNums();

  // Returns the stat that has this number in the tables, such as AtkMax for 101.
  static BattleInfoType ProType(int id) { return ::ProType(id); }

  void UpdateShowProForServer(const GameServerMessage::TocActorCombatProps& l, bool isShowTips);

  int GetKangXing() const;  // the sum of the powers to control
  int GteAbility() const;   // the sum of the final rates

 private:
  void AddAttack(int attribute);
};
