#pragma once

#include <cstdint>
#include <string>

// The player's state, for example his name, his level and his money. It is saved on the device.
struct PlayerValues {
  std::string playername;
  int sexIndex = 0, nianling = 0, hardIndex = 0;
  int chushengIndex = 0, baoguiIndex = 0;  // what the player chose for his character's birth
  int isFirstEnterGame = 0, dramaId = 0, gonggaoId = 0, shebeiType = 3, dayPassCheck = 0;
  std::string serverVersion = "2.5.0";
  bool isVolumnOpen = false;

  // Levels and money
  int level = 0, exp = 0;
  int jingjieLevel = 1, jingjieXiuwei = 0, jingjieCurrentXiuwei = 0, worldLevel = 155;
  int64_t coin = 0, diamondCost = 0, pozb = 0;
  int diamond = 0, chongzhizuanshi = 0, lianhuaValue = 0, wencaiValue = 0, jiyuan = 0;
  int mingshengValue = 0, xiayiValue = 0, xiayiLv = 0;
  int64_t power = 0;  // of the party
  int inventoryNumMax = 48, isAotoUpgrade = 0;

  // Privileges
  int vipLv = 0, vipExp = 0, yuekaLeftDays = 0;
  int combatSpeed = 0, waitTime = 0, fubenTimesLimit = 0, saodangTimesLimit = 0, leaveTime = 0;
  int tiaozhanTequan = 0, bosstequan = 0, kuaisuTiaozhanTequan = 0, kuaisuBossTequan = 0;
  int addHuihe = 0, addSpeed = 0, shifouChongzhi = 0, isGetxinshouCDKEY = 0;
  int equipShizhuangIndex = 0, shizhuangActive = 0;

  // Daily values
  int leijidengluDays = 0, lianxuqiandaoDays = 0, leijiqiandaoDays = 0;
  int isTodayQiandao = 0, isTodayGetYueka = 0, isTodayMobai = 0;
  int todayDaguaiNum = 0, todayBiguanTime = 0, todayRedEquipNum = 0, todayBuguaTimes = 0,
      todayKezhanTimes = 0, todayChengHeHongTimes = 0;
  int fubenBuyTimes = 0, saodangBuyTimes = 0, tiaozhanBuyTimes = 0, rumengTimes = 0,
      joinMenpaiTimes = 0, kezhanFreeTimes = 0, zstiaozhanTimes = 0, yuanzhuTimes = 0,
      fenjieTimesToday = 0, ronglianTimesToday = 0, zhuzaiTiaozhanTimes = 0, tumoLingjiangTimes = 0;
  int leftDushiTimes = 0, leftSuanguaTimes = 0, currentdianjinNum = 0;
  int slefBossAtkTimes = 0, slefBossBuyTimes = 0, redEquipMaxNum = 5;
  int xianzhiJiXiang = 0;  // lucky items found today; at most nine are allowed

  // Places and fights
  int mapID = 0, chuansongMapID = 0, currentZhuzaiId = 0, isShuaxinTiaozhan = 0;
  float hpPos01 = 0, hpPos02 = 0, hpPos03 = 0;  // hit points of the enemies at the golden-core gate
  float expUpTotal = 0, expAddTotal = 0, coinUpTotal = 0, coinAddTotal = 0;
  int doubleDropRate = 0, xiyouDropRatePro = 0, shenbingDropRatePro = 0, saleEquipPrice = 0,
      lianhuaToRedAddRate = 0;

  // Here dazao is forging, biguan meditation, zhuanpan the lottery wheel, and qishu a strange art.
  // The four values from dazaoqiankunshan on are 1 if the player has forged the item of this name.
  int dazaoFreeShuaxinTimes = 3;
  int dazaoqiankunshan = 0, dazaozhenwuqi = 0, dazaozhenshouzhuo = 0, dazaozhenjiezhi = 0;
  bool isCanwuing = false;
  float biguanTime = 0;
  int currentChosenBiguanid = 0, zhuanpanIndex = 0, finalZhuanpanNum = 0;
  int qishu01times = 0, qishu02times = 0, qishu03times = 0, qishu04times = 0, qishu05times = 0,
      qishuIndex = 0, qishuyinshiPro = 0;
  int zhuanshengCharacterId = 0;  // the partner who is being reborn

  // The sect
  int menpaiId = 0, menpaiLevel = 0, menpaiJobIndex = 0, menpaiWeiwang = 0, menpaiGongxian = 0,
      menpaijindiTime = 0, menpaiMeetNum = 0;

  // Saved, but not used
  std::string dongfuWordArray, userName, password;
  bool canPauseActive = false;
};
