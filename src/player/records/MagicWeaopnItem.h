#pragma once

#include <array>
#include <string>
#include <vector>

#include "player/state/Dictionary.h"

struct Ability;
struct MagicWeapon;
struct MagicWeaponPart;
struct Skill;

// The nine properties of a treasure: attack, defence, vitality, true essence, and the resistances
// against stun, weakness, charm, sleep and silence.
using TreasureProperties = std::array<int, 9>;

// What makes one treasure differ from another of its kind.
struct MagicWeaopnItem {
  const MagicWeapon* magicWeapon = nullptr;
  int exp = 0, lv = 0;
  int magicSkillLocalLevel = 0;
  int specialLv = 0;  // of its ascension
  const Skill* skill = nullptr;
  int singleProLimit = 0;
  std::vector<int> groupTimesArray, startProArray;  // for each property
  std::vector<const Ability*> abilityArray;
  int content = 0;
  std::vector<int> proRateArray;  // in 1/10000, for all nine properties or for none
  std::string playerName = "尚未认主";
  int xiangxingIndex = 0;  // the property that grows, counted from 1
  int guanmoTimes = 0;

  TreasureProperties NowProArray() const;
  TreasureProperties BaseProArray() const;  // without ascension and rates
  std::vector<int> AbilityIDArray() const;
  float GetDuJieLingLiMax() const;  // what it counts in a tribulation
  // Makes the player the owner. With false nobody owns the treasure any more, and it starts anew.
  void ChangeMagicWeaponPlayerName(bool chooseRenzhu);

  // For the game without a server (src/spare/localdb), where the client grows the treasures.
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
