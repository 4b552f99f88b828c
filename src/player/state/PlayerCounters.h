#pragma once

#include <cstdint>

// Numbers that the server sends after the login, and again whenever they change.
struct PlayerCounters {
  // For the whole server
  int worldLevel = 120;
  int totalExpRate = 0, totalCoinRate = 0, totalEquipRate = 0;

  int nianling = 0, maxMapID = 0, teamID = 0;
  int zhanhunPoint = 0, fuhuoTimes = 0;
  int chongzhizuanshiDayly = 0, yuekaLeftRewardTimes = 0, kuaisubosstequan = 0;
  int yewaiBossAtkTimes = 0, yewaiBossBuyTimes = 0;
  int todayChouqianTimes = 0, fenxiangReward = 0;
  int tianjiChongzhiTimes = 0;
  int menpaishiwuid = 0, menpaishiwujindu = 0, menpaiJobchanggeID = 0, menpaidabiFlag = 0;
  // Four items that the player can forge only once, at his sect's forge: 1 if he has done so.
  int dazaoqiankunshan = 0, dazaozhenwuqi = 0, dazaozhenshouzhuo = 0, dazaozhenjiezhi = 0;

  // Master and apprentice
  int shideValue = 0, taoliValue = 0;
  int64_t shideLeijiValue = 0;
  int shitumingshengLv = 0, shituValue = 0;
  int shiTuMoBaiTimes = 0, shiTuChuShiBoss = 0, shituBossIndex = 0;

  // What the player's VIP level allows him.
  int combatSpeed = 0, waitTime = 0, fubenTimesLimit = 0, saodangTimesLimit = 0;
};
