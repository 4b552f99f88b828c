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

// The record of a fight, which is computed first and shown afterwards. Positions 1 to 3 are the
// player's side, 4 to 6 the other one.

enum class CombatReultType : int32_t {
  NoramlAttack = 1,
  NoHit,
  Critcal,
  Mianyi,   // the target was immune
  Hunshui,  // asleep: the action was lost
  Xuanyun   // confused: the action was lost
};

// A fighter as he enters the fight.
class CharData {
 public:
  void SetServerInfo(const GameServerMessage::CharData& data);
  void SetCombatCharacterToCharData(const CombatCharacter& character);
  void MonsterInit(const Monster& monster);

  int32_t id{}, level{};  // a hero's or a monster's id
  std::string name;
  float hpMax{}, magicMax{}, xianyuanMax{};
  int32_t charType{};  // 1: a monster
  float hp{}, magic{}, xianyuan{};
  int32_t jingJieLv{};
  std::string combatIcon;
  int32_t monsterType = -1;  // above 0: a boss
};

// One side of a step.
struct RoundCharData {
  Shared<CharData> charData;
  float hp{}, mp{}, xianyuan{};  // after the step
  int32_t pos{};
  const Skill* skill{};  // of the acting unit; none when the tables don't know it
  int32_t wave{};
  float damaged{};  // what the acting unit did to the other
};

// What one unit did to one other (or to itself). s stands for the acting unit, d for its target.
class RoundInfo {
 public:
  // Fills the step with what both units have to show. Without a target, the action was lost.
  void SetInfo(CombatCharacter& attackChar, CombatCharacter* damgedChar, float damaged,
               CombatReultType damageType);
  void SetServerInfo(const GameServerMessage::RoundInfo& info);

  // Finds the fighters in the record. Returns false when there is nobody at one of the positions.
  bool Init(const class CombatInfo& record);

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

// What happened to one unit when a round began or ended.
class RoundSingleCharInfo {
 public:
  void SetServerInfo(const GameServerMessage::RoundSingleCharInfo& info);

  int32_t pos{};
  float zhongduHp{}, zhongduMp{}, relifeHpValue{}, relifeMPValue{};
  std::vector<GameServerMessage::BuffUpdateInfo> buffs;
};

// The same for all units of a round.
class RoundAllCharInfo {
 public:
  explicit RoundAllCharInfo(int32_t roundnum) : roundnum(roundnum) {}
  explicit RoundAllCharInfo(const GameServerMessage::RoundAllCharInfo& info);

  int32_t roundnum{};
  std::vector<RoundSingleCharInfo> roundStartdataInfos, roundEnddataInfos;
};

// A whole fight, whether it was computed here or by the server.
class CombatInfo {
 public:
  void SerServerInfo(const GameServerMessage::TocFight& fight);

  void SetResult(bool isSuccess) { IsSuccess = isSuccess; }
  // The fighter at a position; empty when there is none.
  Shared<CharData> At(int32_t pos) const;

  int32_t MapID{}, combatPointID{};
  bool IsSuccess{};
  bool isOwn = true;  // otherwise the player watches how others fight each other
  std::vector<Shared<CharData>> selfIDs, targetIDs;  // at positions 1, 2 … and 4, 5 …
  std::vector<RoundInfo> infos;  // steps of one action stand together and share its actionID
  std::vector<RoundAllCharInfo> roundAllCharInfos;
  int64_t curDmg{};  // of the whole fight, when the server tells it
};
