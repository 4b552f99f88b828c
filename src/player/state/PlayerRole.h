#pragma once

#include <cstdint>
#include <string>

// The player's name, progress and currencies, which the server sends at the login.
struct PlayerRole {
  int actorID = 0;
  std::string playerName, serverVersion;
  int gmFlag = 0;                 // above 0: may open the game master's panel
  int sexIndex = 0;               // 0 male, 1 female, 2 demon
  int age = 0, chushengTime = 0;  // `age` isn't used; the character's birth, in Unix time
  int chushengIndex = 0, hardIndex = 0, baoguiIndex = 0;  // not used

  // The player's own level (阅历). Each of his characters has another level, CharacterData::lv.
  int level = 1;
  int64_t exp = 0, power = 0;
  int jingjieLevel = 1;              // up to 72 mortal, above immortal
  int64_t jingjieCurrentXiuwei = 0;  // cultivation (修为)
  int biguanTime = 0;                // not used
  // Where he fights; where a charm has taken him, or 0; his latest chapter of the story.
  int mapID = 0, chuansongMapID = 0, dramaId = 0;
  int inventoryNumMax = 0;     // how many slots each bag has
  bool isAotoUpgrade = false;  // the main character levels up by itself

  // Currencies
  int64_t coin = 0;
  int diamond = 0;  // 灵石
  // Smelting points, culture (points for the quiz), chance and fame, see ShopSaleType.
  int lianhuaValue = 0, wencaiValue = 0, jiyuan = 0, mingshengValue = 0;
  int64_t xiayiValue = 0;  // chivalry
  int xiayiLv = 0;
  // What he has ever paid, in spirit stones, and points that he got for it.
  int chongzhizuanshi = 0, chongzhijifen = 0;
  bool shifouChongzhi = false;  // not used
  // A player who moves from another server gets points (zhuanyiedu) to spend in a shop. If he
  // deletes his character and creates another one, he can claim the old character's points.
  int zhuanyiedu = 0, canLingQuZhuanYiJiFen = 0, zhuanYiJiFenFlag = 0;

  // The sect. menpaiJobIndex is his office. menpaiWeiwang is his standing, menpaiGongxian his
  // contribution, which he can spend. menpaiMeetNum counts the sects to which fate has led him.
  int menpaiId = 0, menpaiJobIndex = 0, menpaiWeiwang = 0, menpaiGongxian = 0, menpaiMeetNum = 0;

  // Privileges
  int vipLevel = 0, vipExp = 0, yuekaLeftDays = 0;
  int addHuihe = 0, addSpeed = 0;  // additional rounds and speed in fights
  // 1 if his party goes on by itself after a fight against one of his own bosses, or in a tower,
  // and if he can skip the fights in towers.
  int bosstequan = 0, tiaozhanTequan = 0, kuaisuTiaozhanTequan = 0;
  // Not used:
  int doubleDropRate = 0, shenbingDropRatePro = 0, xiyouDropRatePro = 0, lianhuaToRedAddRate = 0;

  // Counters for today, unless the comment says something else
  int fubenBuyTimes = 0, saodangBuyTimes = 0, tiaozhanBuyTimes = 0;
  // Days on which he has logged in, and signed in: without a break, and in all.
  int leijidengluDays = 0, lianxuqiandaoDays = 0, leijiqiandaoDays = 0;
  bool isTodayQiandao = false, isTodayMobai = false, isGetxinshouCDKEY = false;
  int selfBossAtkTimes = 0, selfBossBuyTimes = 0;
  // Fights left for helping others. The present lord, and fights left against him.
  int yuanzhuTimes = 0, currentZhuzaiId = 0, zhuzaiTiaozhanTimes = 0;
  // Free turns at the forge and at the inn; how often he has dreamed at home.
  int dazaoFreeShuaxinTimes = 0, kezhanFreeTimes = 0, rumengTimes = 0;
  int todayDaguaiNum = 0, todayRedEquipNum = 0;  // defeated monsters; red equipment from smelting
  // Turns of the wheel of fortune, and its last prize; the use of alchemy. leftSuanguaTimes isn't
  // used.
  int zhuanpanIndex = 0, finalZhuanpanNum = 0, currentdianjinNum = 0, leftSuanguaTimes = 0;
  int leftDushiTimes = 0;         // appraisals left today
  int zhuanshengCharacterId = 0;  // the server index of the character chosen for rebirth
  int zstiaozhanTimes = 0, tumoLingjiangTimes = 0;  // not used
  // The lessons in strange arts that the player has from each of the five masters, and the master
  // whom he can ask now.
  int qishu01times = 0, qishu02times = 0, qishu03times = 0, qishu04times = 0, qishu05times = 0;
  int qishuIndex = 0, qishuyinshiPro = 0;  // qishuyinshiPro: more coins from reading poems
};
