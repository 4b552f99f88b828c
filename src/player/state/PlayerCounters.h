#pragma once

#include <cstdint>

// Numbers that the server sends after the login, and again whenever they change.
struct PlayerCounters {
  // For the whole server
  int worldLevel = 120;
  // What all players gain by an event when they defeat monsters, in thousandths: experience,
  // coins and finds.
  int totalExpRate = 0, totalCoinRate = 0, totalEquipRate = 0;

  // The age of the player's character, the farthest map, and the team for a dungeon.
  int nianling = 0, maxMapID = 0, teamID = 0;
  int zhanhunPoint = 0, fuhuoTimes = 0;  // battle souls, a currency; fuhuoTimes isn't used
  // What the player has paid today, in spirit stones; gifts that he can claim with the month card;
  // 1 if he can skip fights against bosses.
  int chongzhizuanshiDayly = 0, yuekaLeftRewardTimes = 0, kuaisubosstequan = 0;
  // Fights against field bosses: how many are left, and how many he has bought.
  int yewaiBossAtkTimes = 0, yewaiBossBuyTimes = 0;
  int todayChouqianTimes = 0, fenxiangReward = 0;  // lots drawn today; fenxiangReward isn't used
  int tianjiChongzhiTimes = 0;  // how often he can start again at the golden-core gate today
  // The duty that he does for his sect; the number of its fights so far, or the time of its end;
  // the office that he wants; 1 while the contest for offices is on.
  int menpaishiwuid = 0, menpaishiwujindu = 0, menpaiJobchanggeID = 0, menpaidabiFlag = 0;
  // Four items that the player can forge only once, at his sect's forge: 1 if he has done so.
  int dazaoqiankunshan = 0, dazaozhenwuqi = 0, dazaozhenshouzhuo = 0, dazaozhenjiezhi = 0;

  // Master and apprentice: the master's merit (a currency), and the number of his best pupils.
  int shideValue = 0, taoliValue = 0;
  int64_t shideLeijiValue = 0;               // all the merit that he has ever earned
  int shitumingshengLv = 0, shituValue = 0;  // his fame as a master; shituValue isn't used
  // 1 if he has studied with his master today; 1 if the graduation boss is defeated; how many other
  // bosses for pupils are.
  int shiTuMoBaiTimes = 0, shiTuChuShiBoss = 0, shituBossIndex = 0;

  // What the player's VIP level allows him, see VipData.
  int combatSpeed = 0, waitTime = 0, fubenTimesLimit = 0, saodangTimesLimit = 0;
};
