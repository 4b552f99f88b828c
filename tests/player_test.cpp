#include <gtest/gtest.h>

#include "config/monster.h"
#include "player/CharacterData.h"
#include "player/PlayerInfoForSocket.h"
#include "protocol/dungeon.h"

using namespace GameServerMessage;
using enum BattleInfoType;

namespace {

TEST(BattleProperty, StatsBringOthersWithThem) {
  BattleProperty fighter{._hp = 10, ._hpMax = 100, ._critRate = 50};
  fighter.ChangeCharacterPro(Str, 100000);
  EXPECT_EQ(fighter._final_CriteRate, 50 + 330);
  fighter.ChangeCharacterPro(Agi, 200000);
  EXPECT_EQ(fighter._final_DodgeRate, 200);
  EXPECT_EQ(fighter._final_HitRate, 200);
  EXPECT_EQ(fighter._speed, 200000);
  fighter.ChangeCharacterPro(HpMax, 500);
  EXPECT_EQ(fighter._hp, 600);
  EXPECT_EQ(fighter._atkMax, 0) << "it has no job";
  fighter.job = 1;
  fighter.ChangeCharacterPro(Str, 100);
  EXPECT_EQ(fighter._atkMax, 125);

  fighter.ChangeCharacterPro(XianYuanLi, 50);
  EXPECT_EQ(fighter.xianyuanli, 0);
  fighter.fanjirate = 7;
  EXPECT_EQ(fighter.GetCharacterProValue(FanJiRate), 0);
  EXPECT_EQ(fighter.GetCharacterProValue(BattleInfoType(1000)), 0);
}

TEST(BattleProperty, PercentsCountFromTheSavedStats) {
  BattleProperty fighter{._con = 5000, ._hp = 400, ._hpMax = 1000};
  fighter.SaveInitCombatCharacterData();
  fighter.ChangeCharacterProPercent(Hp, 1000);
  EXPECT_EQ(fighter._hp, 440);
  fighter.ChangeCharacterProPercent(Con, 0);
  EXPECT_EQ(fighter._final_BlockRate, 500);
  EXPECT_EQ(fighter._hp, 440);
  fighter.ChangeCharacterProPercent(HpMax, 1000);
  fighter.ChangeCharacterProPercent(HpMax, 1000);
  EXPECT_EQ(fighter._hpMax, 1200) << "they add up";
  EXPECT_EQ(fighter._hp, 1200);
  fighter.ChangeCharacterProPercent(HpMax, -2000);
  EXPECT_EQ(fighter._hpMax, 1000) << "and go again";
}

TEST(BattleProperty, FightersStartWithAllTheyHave) {
  CharacterData character;
  character.battleProperty = {._hp = 1, ._hpMax = 90, ._magicMax = 70, .xianyuanliMax = 5};
  BattleProperty unit;
  unit.SetCharacterInfo(character);
  EXPECT_EQ(unit._hp, 90);
  EXPECT_EQ(unit._magic, 70);
  EXPECT_EQ(unit.xianyuanli, 5);
  EXPECT_EQ(unit.initDataCharacter->_hpMax, 90);

  unit.SetMonster({.atk = 15, .hp = 30, .proTypeArray = {201}, .proNumArray = {9}});
  EXPECT_EQ(unit._hp, 30);
  EXPECT_EQ(unit._atkMin, 13);
  EXPECT_EQ(unit._atkMax, 16);
  EXPECT_EQ(unit._xuanyunKangxing, 0) << "one resistance is none";
  unit.SetMonster({.proTypeArray = {201, 202}, .proNumArray = {9, 8}});
  EXPECT_EQ(unit._xuruoKangxing, 8);
  EXPECT_EQ(unit._meihuoKangxing, 0) << "a short list gives what it has";
}

}  // namespace
