#pragma once

#include "engine/Callback.h"

class Button;
class SceneObject;

// The buttons at which tutorials point. Many are locked for a new player.
enum class YinDaoBtnName {
  KuaFu = 3,
  YaoQing = 4,
  QieHuanMap = 5,
  KuaiSuZhanDou = 6,
  YeWaiShouLing = 7,
  TanSuoMap = 8,
  Home = 9,
  ComBat = 11,
  Player = 12,
  DaoLv = 13,
  LianHua = 14,
  FangShi = 15,
  FuBen = 16,
  TiaoZhan = 17,
  DongFu = 18,
  MenPai = 19,
  SheJiao = 20,
  DuJie = 21,
  TiaoZhanShouLing = 22,
  HuanZhuang = 23,
  Skill = 24,
  Weapon = 25,
  StudySkill = 26,
  DaoLvJihuo = 28,
  DaoLvShangZhen = 29,
  DaoLvIcon = 31,
  BeiBaoLianQi = 32,
  RongLian = 33,
  QianXiuShi = 37,
  CanWu = 38,
  PingFenZuiGao = 39,
  DressSkill = 40,
  ShengJiSkill = 41,
  ShaoXiaBtn = 44,
  DaoLvXiangQingBtn = 45,
  DaoLvShengJiBtn = 46,
  ShaoXiaRewardBtn = 47,
};

// Locks the buttons of features that a new player can't use yet.
class YinDaoManager {
 public:
  // Locks a button until its feature is unlocked. After that, a tap calls the action:
  //
  //   YinDaoManager::AddYingDaoBtn(YinDaoBtnName::FuBen, fubenBtn,
  //                                {this, &HomePanel::OnFubenBtnClick});
  static void AddYingDaoBtn(YinDaoBtnName key, const Button& value, Callback<> action = {});

  static void JihuoBtn(int btnlock);    // Unlocks the button with this id.
  static bool CheckBtnOpen(int btnID);  // `btnID` is an id in dic_deblockindata
  // Returns whether a tap on this button works. Unlike CheckBtnOpen, this shows no message.
  static bool IsOpen(YinDaoBtnName key);
  static SceneObject* ButtonOf(int key);  // nullptr if its panel doesn't exist
};

// Unlocks features when the player has reached a certain level or map.
class ButtonJiHuoManager {
 public:
  enum Kind {
    Map = 1,  // the id of the highest map that the player has reached
    MainCharacterLevel,
    Sect,         // needs no number: calling DeblockIng unlocks the features
    Match,        // needs exactly the number in the table, not a higher one
    PlayerLevel,  // the level of the player's insight (阅历)
    GuideDone,    // the id of a tutorial that the player has done
    Partner,      // needs no number, like Sect
    Ascent,       // 1 when the player has become an immortal
  };
  static void DeblockIng(Kind type, int num);
};
