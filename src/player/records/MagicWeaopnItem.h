#pragma once

#include <array>
#include <string>
#include <vector>

#include "player/state/Dictionary.h"

struct Ability;
struct MagicWeapon;
struct MagicWeaponPart;
struct Skill;

// Attack, defence, vitality, true essence, resistance to stun, weakness, charm, sleep and silence.
using TreasureProperties = std::array<int, 9>;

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
