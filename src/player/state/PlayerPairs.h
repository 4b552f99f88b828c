#pragma once

#include "player/state/Dictionary.h"

enum class PropCouple;

// Numbers about the player, such as points, which the server sends with their type, a PropCouple.
struct PlayerPairs {
  // Returns one of the numbers that have no field of their own below. Example in a panel:
  //
  //   constexpr PropCouple teaLeaves{212};
  //   UpdateOn({teaLeaves});
  //   leaves.SetText("茶叶：{}", Player().ValueOf(teaLeaves));
  int ValueOf(PropCouple pair) const {
    const auto found = otherPairs.find(pair);
    return found == otherPairs.end() ? 0 : found->second;
  }
  Dictionary<PropCouple, int> otherPairs;

  // Gifts and welfare
  // How often the player has claimed the packs for a payment of this many yuan.
  int lingqu200times = 0, lingqu500times = 0, lingqu1000times = 0, lingqu10000times = 0;
  int wuxianlingqu1000times = 0, wuxianlingqu2000times = 0;
  // Exchanges with the month card: today, and for spirit stones. The packs that he has claimed for
  // this month's payments.
  int yuekaduihuantimes = 0, diaomondPayRewardYueKaTimes = 0, yueleichong200rewardTimes = 0;
  // What he has paid this month, in spirit stones. gudaoPayNum and gudaoPayFlag aren't used.
  // buy12flag: for how many of last year's packs he has claimed a compensation.
  int MonthChongZhiValue = 0, gudaoPayNum = 0, gudaoPayFlag = 0, buy12flag = 0;

  // Spirit root and arts
  // xiandaoshu (he knows his spirit root) and fenshenshu (he can study two subjects) are 1 if he
  // has learned these arts.
  int linggenLv = 0, linggenExp = 0, xiandaoshu = 0, fenshenshu = 0;
  int sanxianLv = 0;  // how many tribulations a loose immortal has survived
  // Points for heavenly books. How often his characters have got a random ability in a dao womb,
  // and how often he has chosen one instead.
  int tianshuPoint = 0, shentongLingWuTimes = 0, shentongBaoDiTimes = 0;

  // Bonuses
  int expTotalUp = 0, coinTotalUp = 0, xiuweiAdd = 0, liandaoProUp = 0, dazuoProUp = 0;
  // extraDaZuoAdd isn't used. The others say how often he can still trade for cultivation today.
  int extraDaZuoAdd = 0, ExpTradeXiuwe = 0, CoinTradeXiuwe = 0;

  // Events
  int rewardViewMediaTimes = 0, dongfulingqivalue = 0;  // films seen today; spirit energy at home
  int huodongkaiqiTime = 0, huodongEndTime = 0, serverstarttime = 0;  // Unix time
  int hedengIndex = 0, hedengTime = 0;                                // river lanterns
  // New Year greetings and red envelopes left, and the beast that has come to the player's home.
  int BaiNianTimeS = 0, TianZunHongBaoTimes = 0, NianShouBossId = 0;
  // The temple fair: the last street of lanterns that he has solved; his guesses at riddles today;
  // the snowballs that he has thrown, and the rewards that he got for them.
  int huadengStartID = 1, DengMiTimes = 0, XueRenValue = 0, XueRenRewardTimes = 0;
  // The peach garden
  int PanTaoYuanOverTaskID = 0, PanTaoYuanTaskID = 0, PanTaoYuanFengNuValue = 0;
  int PanTaoYuanTimes = 0, PanTaoYuanTaskFinish = 0;
  // Trials of the player's arts: free ones, all of them, and those of today
  int XianJieMianFeiCiShu = 0, XianJieChouJiangTimes = 0, XianJieChouJiangLeftTimes = 0;
  // The spirit eye that the player occupies, or 0; since when; how many seconds he has left this
  // week.
  int lingyanID = 0, lingyanTime = 0, lingyanWeekLeftTime = 0;
  // xuyuanTime isn't used. maxLucky is his highest luck. The others are points for shops.
  int xuyuanTime = 0, maxLucky = 0, qiyuandian = 0, shenmiJifen = 0;

  // Teams and worlds
  int YiJiTeamID = 0, yijipackAgeNumMax = 0, kuaFuTeamID = 0;  // kuaFu: with players of all servers
  // newworldID is the world that the map shows. XianFanMapFlag is 1 while the player is in an
  // immortal world. rootworldID isn't used.
  int newworldID = 0, rootworldID = 0, XianFanMapFlag = 0;

  // The weekly contest
  // LeiTaiPerpetualScore isn't used. Points to spend, and fights left.
  int LeiTaiPerpetualScore = 0, LeiTaiLocalScore = 0, LeiTaiAtkTimes = 0;
  int LeiTaiApply = 0, LeiTaiFall = 0;  // 1 if he takes part; the number of this contest

  // Bosses and trials
  // Fights left against the boss of a map; fights against the sect's guardian; the lord's rebirths.
  int worldBoss = 0, menpaiBossTimes = 0, zhuzaiWave = 0;
  int tiandiBaoKuID = 0, tiandiBaoKuBossTimes = 0, zhuoguittimes = 0, qizongzuiBossID = 0;
  // Resets of the tower of immortals, and points of the endless trial.
  int xiantiaozhanBuy = 0, wujinlianyuscore = 0;
  bool wujinlianyuRewardFlag = false;
  Dictionary<int, int> wujinlianyufloors;  // by the type of trial, 0 to 3

  // Daily limits and counters
  int DAYMAXREDNUM = 0, DAYMAXTAIYUANNUM = 0, DAYTAIYUANNUM = 0;  // red equipment, soul crystals
  int todayKeZhanTimes = 0, todaySuanGuaTimes = 0;                // help at the inn; lots drawn

  // Battle pass (zhanling), fate card for daily items (xianyuanka), gifts for latecomers (houjin)
  int zhanLingId = 0, zhanLingLv = 0, zhanLingExp = 0, isZhanLing = 0;
  int xianyuanKaFlag = 0, XianYuanBoxOpenTimes = 0, XianYuanRewardFlag = 0;
  int houJinRewardTimes = 0, houJinRewardShiJian = 0;
  int houJinRewardTimes02 = 0, houJinRewardShiJian02 = 0;

  // The sect
  bool bGetMenPaiFenglu = false;  // this day's salary was taken
  // When the player joined the sect, in Unix time, and 1 if he can mute others.
  int joinMenpaiTimes = 0, yushiJobFlag = 0;

  int dealMoney = 0;       // the money of the auction house
  int CangKuMaxGrid = 48;  // the slots of the storehouse
  // Energy; how often he has sped up herbs today; how far he is in a chain of errands.
  int JingLi = 0, YaoYuanAddSpeedTimes = 0, PaoHuanStep = 0, PaoHuanStepMax = 0;
  int eyunFlag = 0;  // 1 while misfortune lasts
  // Three items that the player can forge only once, at his sect's forge: 1 if he has done so.
  int dazaoleihen = 0, dazaoTianMoPan = 0, dazaoZhanxianFeiDao = 0;
};
