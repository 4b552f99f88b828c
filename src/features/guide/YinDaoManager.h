#pragma once

#include "engine/Callback.h"

class Button;
class SceneObject;

// The buttons that a beginner finds locked and that open as he grows.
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

// Keeps buttons locked until their feature opens, and tells the running guides of taps on them.
class YinDaoManager {
 public:
  // Hands a button to the guide, which calls the action at each tap once the button is open. The
  // button declares no handler of its own:
  //
  //   YinDaoManager::AddYingDaoBtn(YinDaoBtnName::FuBen, fubenBtn, {this,
  //   &HomePanel::OnFubenBtnClick});
  //
  // Without an action the button keeps its own handlers, and the guide only knows where it is.
  static void AddYingDaoBtn(YinDaoBtnName key, const Button& value, Callback<> action = {});

  static void JihuoBtn(int btnlock);  // opens that button
  // Whether that row of the unlock table is open. If not, the player reads what is missing.
  static bool CheckBtnOpen(int btnID);
  // Whether that button is open. A tap on a locked one only tells what opens it.
  static bool IsOpen(YinDaoBtnName key);
  static SceneObject* ButtonOf(int key);  // none while its panel isn't there
};

// Opens features as the player reaches their conditions.
class ButtonJiHuoManager {
 public:
  enum Kind {
    Map = 1,             // the highest map reached
    MainCharacterLevel,  // of hero 101
    Sect,                // met whenever it is announced
    Match,               // a value to match
    PlayerLevel,         // 阅历
    GuideDone,           // the id of the guide
    Partner,             // met whenever it is announced
    Ascent,              // 1 for immortals
  };
  // Call it when that condition has a new value.
  static void DeblockIng(Kind type, int num);
};
