#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/Shared.h"
#include "protocol/fight.h"

class CombatCharacter;
struct CombatPoint;
struct Monster;
struct Skill;

// The result of one attack, not of the whole fight.
enum class CombatReultType : int32_t {
  NoramlAttack = 1,
  NoHit,
  Critcal,
  Mianyi,   // the target was immune
  Hunshui,  // asleep: the action was lost
  Xuanyun   // charmed, without a friend to attack: the action was lost
};

// A fighter's values at the beginning of a fight, from which its replay starts.
class CharData {
 public:
  void SetServerInfo(const GameServerMessage::CharData& data);
  void SetCombatCharacterToCharData(const CombatCharacter& character);
  void MonsterInit(const Monster& monster);

  int32_t id{}, level{};  // a hero's or a monster's id
  std::string name;
  float hpMax{}, magicMax{}, xianyuanMax{};
  static constexpr int32_t monsterCharType = 1;
  int32_t charType{};
  bool IsMonster() const { return charType == monsterCharType; }
  float hp{}, magic{}, xianyuan{};
  int32_t jingJieLv{};
  std::string combatIcon;
  int32_t monsterType = -1;  // above 0: shown as a boss

 private:
  void SetHeroInfo(const GameServerMessage::CharData& data);
};

// A fighter in one step of a fight: either the one who acts or his target.
struct RoundCharData {
  Shared<CharData> charData;
  float hp{}, mp{}, xianyuan{};  // after the step
  int32_t pos{};
  const Skill* skill{};  // the skill of the acting unit, or null if it is unknown
  int32_t wave{};
  float damaged{};  // the damage that the acting unit did
};

// A step in the record of a fight. Fields with s belong to the acting unit, with d to its target.
class RoundInfo {
 public:
  // damgedChar is nullptr if the attacker couldn't act.
  void SetInfo(CombatCharacter& attackChar, CombatCharacter* damgedChar, float damaged,
               CombatReultType damageType);
  void SetServerInfo(const GameServerMessage::RoundInfo& info);

  bool Init(const class CombatInfo& record);
  // Returns whether the fighter couldn't act in this step. Then there is no target.
  bool IsLost() const {
    return damageType == CombatReultType::Hunshui || damageType == CombatReultType::Xuanyun;
  }

  CombatReultType damageType{};
  int32_t roundNum{}, actionID{}, skill{};
  bool bChuShou{};  // the acting unit's turn ends here
  int32_t sPos{};
  float szhongduHp{}, szhongduMp{}, sRelifeHpValue{}, sRelifeMPValue{};
  std::vector<GameServerMessage::BuffUpdateInfo> sBuffs;
  int32_t dPos{};        // 0: the action was lost
  float dFantanValue{};  // reflected damage, which the acting unit takes
  float dRelifeHpValue{}, dRelifeMPValue{}, dHPdamged{}, dMPdamged{}, dXPdamged{};
  float sHp{}, sMp{}, sXp{}, dHp{}, dMp{}, dXp{};  // after the step
  float dzhongduHp{}, dzhongduMp{};
  std::vector<GameServerMessage::BuffUpdateInfo> dBuffs;
  RoundCharData attackChar, damagedChar;
};

// What happened to a unit at the beginning or end of a round, such as healing.
class RoundSingleCharInfo {
 public:
  void SetServerInfo(const GameServerMessage::RoundSingleCharInfo& info);

  int32_t pos{};
  float zhongduHp{}, zhongduMp{}, relifeHpValue{}, relifeMPValue{};
  std::vector<GameServerMessage::BuffUpdateInfo> buffs;
};

class RoundAllCharInfo {
 public:
  explicit RoundAllCharInfo(int32_t roundnum) : roundnum(roundnum) {}
  explicit RoundAllCharInfo(const GameServerMessage::RoundAllCharInfo& info);

  int32_t roundnum{};
  std::vector<RoundSingleCharInfo> roundStartdataInfos, roundEnddataInfos;
};

// The record of a whole fight that the client or the server has computed.
class CombatInfo {
 public:
  void SerServerInfo(const GameServerMessage::TocFight& fight);

  void SetResult(bool isSuccess) { IsSuccess = isSuccess; }
  Shared<CharData> At(int32_t pos) const;

  int32_t MapID{}, combatPointID{};
  bool IsSuccess{};
  bool isOwn = true;  // false if the player watches a fight between others
  std::vector<Shared<CharData>> selfIDs, targetIDs;  // at positions 1, 2 … and 4, 5 …
  std::vector<RoundInfo> infos;  // the steps of an action are adjacent and share its actionID
  std::vector<RoundAllCharInfo> roundAllCharInfos;
  int64_t curDmg{};  // total damage, if the server sends it

 private:
  bool IsOfPlayer() const;
  void SetRealms();
};
