#pragma once

#include <array>
#include <string>
#include <vector>

#include "config/stats.h"
#include "player/state/Dictionary.h"

struct Ability;
struct MagicWeapon;
struct MagicWeaponPart;
struct Skill;

// What a treasure improves: attack, defence, vitality, true essence, and the resistance to stun,
// weakness, charm, sleep and silence.
inline constexpr std::array typesOfTreasureProperties = {
    BattleInfoType::AtkMax,          BattleInfoType::Crdt,
    BattleInfoType::HpMax,           BattleInfoType::MagicMax,
    BattleInfoType::XuanyunKangxing, BattleInfoType::XuruoKangxing,
    BattleInfoType::MeihuoKangxing,  BattleInfoType::HunshuiKangxing,
    BattleInfoType::JinfaKangxing};
// By how much, in the same order.
using TreasureProperties = std::array<int, typesOfTreasureProperties.size()>;

// A treasure (fabao).
struct MagicWeaopnItem {
  const MagicWeapon* magicWeapon = nullptr;
  int exp = 0, lv = 0;
  int magicSkillLocalLevel = 0;
  int specialLv = 0;  // the ascension level
  const Skill* skill = nullptr;
  int singleProLimit = 0;
  std::vector<int> groupTimesArray, startProArray;  // for each property
  std::vector<const Ability*> abilityArray;
  int content = 0;
  std::vector<int> proRateArray;  // in 1/10000, for all nine properties or for none
  std::string playerName = "尚未认主";
  int xiangxingIndex = 0;  // the number of the property that increases, from 1
  int guanmoTimes = 0;

  TreasureProperties NowProArray() const;
  TreasureProperties BaseProArray() const;  // without ascension and rates
  std::vector<int> AbilityIDArray() const;
  float GetDuJieLingLiMax() const;  // its spirit power in a tribulation
  // Binds the treasure to the player. With false, releases it, and it returns to level 1.
  void ChangeMagicWeaponPlayerName(bool chooseRenzhu);

  // For the offline version of the game (src/spare/localdb), where the client upgrades treasures.
  void AddExp(int num);
  void ChangeXiangxing();
  void Xuelian();
  int GetXuelianTimesAll() const;
  void ChangeExtraAddSkill();
  void ChangeExtraSkillTypeOnly();
};

struct MagicWeaponPartItem {
  const MagicWeaponPart* magicweaponPart = nullptr;
  std::vector<int> extraProIDs = {0, 0}, extraProValues = {0, 0};  // its hidden properties
};
