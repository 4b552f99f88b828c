#pragma once

#include <cstdint>
#include <string>

// The player's name, progress and currencies, which the server sends at the login.
struct PlayerRole {
  int actorID = 0;
  std::string playerName, serverVersion;
  int gmFlag = 0;    // above 0: may open the game master's panel
  int sexIndex = 0;  // 0 male, 1 female, 2 demon
  int age = 0, chushengTime = 0;
  int chushengIndex = 0, hardIndex = 0, baoguiIndex = 0;

  // The player's own level (阅历). Each of his characters has another level, CharacterData::lv.
  int level = 1;
  int64_t exp = 0, power = 0;
  int jingjieLevel = 1;  // up to 72 mortal, above immortal
  int64_t jingjieCurrentXiuwei = 0;
  int biguanTime = 0;
  int mapID = 0, chuansongMapID = 0, dramaId = 0;
  int inventoryNumMax = 0;  // how many slots each bag has
  bool isAotoUpgrade = false;

  // Currencies
  int64_t coin = 0;
  int diamond = 0;  // 灵石
  int lianhuaValue = 0, wencaiValue = 0, jiyuan = 0, mingshengValue = 0;
  int64_t xiayiValue = 0;
  int xiayiLv = 0;
  int chongzhizuanshi = 0, chongzhijifen = 0;
  bool shifouChongzhi = false;
  // A player who moves from another server gets points (zhuanyiedu) to spend in a shop. If he
  // deletes his character and creates another one, he can claim the old character's points.
  int zhuanyiedu = 0, canLingQuZhuanYiJiFen = 0, zhuanYiJiFenFlag = 0;

  // The sect
  int menpaiId = 0, menpaiJobIndex = 0, menpaiWeiwang = 0, menpaiGongxian = 0, menpaiMeetNum = 0;

  // Privileges
  int vipLevel = 0, vipExp = 0, yuekaLeftDays = 0;
  int addHuihe = 0, addSpeed = 0;  // additional rounds and speed in fights
  int bosstequan = 0, tiaozhanTequan = 0, kuaisuTiaozhanTequan = 0;
  int doubleDropRate = 0, shenbingDropRatePro = 0, xiyouDropRatePro = 0, lianhuaToRedAddRate = 0;

  // Counters
  int fubenBuyTimes = 0, saodangBuyTimes = 0, tiaozhanBuyTimes = 0;
  int leijidengluDays = 0, lianxuqiandaoDays = 0, leijiqiandaoDays = 0;
  bool isTodayQiandao = false, isTodayMobai = false, isGetxinshouCDKEY = false;
  int selfBossAtkTimes = 0, selfBossBuyTimes = 0;
  int yuanzhuTimes = 0, currentZhuzaiId = 0, zhuzaiTiaozhanTimes = 0;
  int dazaoFreeShuaxinTimes = 0, kezhanFreeTimes = 0, rumengTimes = 0;
  int todayDaguaiNum = 0, todayRedEquipNum = 0;
  int zhuanpanIndex = 0, finalZhuanpanNum = 0, currentdianjinNum = 0, leftSuanguaTimes = 0;
  int leftDushiTimes = 0;         // appraisals left today
  int zhuanshengCharacterId = 0;  // the server index of the character chosen for rebirth
  int zstiaozhanTimes = 0, tumoLingjiangTimes = 0;
  int qishu01times = 0, qishu02times = 0, qishu03times = 0, qishu04times = 0, qishu05times = 0;
  int qishuIndex = 0, qishuyinshiPro = 0;
};
