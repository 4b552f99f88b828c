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
  int lingqu200times = 0, lingqu500times = 0, lingqu1000times = 0, lingqu10000times = 0;
  int wuxianlingqu1000times = 0, wuxianlingqu2000times = 0;
  int yuekaduihuantimes = 0, diaomondPayRewardYueKaTimes = 0, yueleichong200rewardTimes = 0;
  int MonthChongZhiValue = 0, gudaoPayNum = 0, gudaoPayFlag = 0, buy12flag = 0;

  // Spirit root and arts
  int linggenLv = 0, linggenExp = 0, xiandaoshu = 0, fenshenshu = 0;
  int sanxianLv = 0;  // how many tribulations a loose immortal has survived
  int tianshuPoint = 0, shentongLingWuTimes = 0, shentongBaoDiTimes = 0;

  // Bonuses
  int expTotalUp = 0, coinTotalUp = 0, xiuweiAdd = 0, liandaoProUp = 0, dazuoProUp = 0;
  int extraDaZuoAdd = 0, ExpTradeXiuwe = 0, CoinTradeXiuwe = 0;

  // Events
  int rewardViewMediaTimes = 0, dongfulingqivalue = 0;
  int huodongkaiqiTime = 0, huodongEndTime = 0, serverstarttime = 0;
  int hedengIndex = 0, hedengTime = 0;
  int BaiNianTimeS = 0, TianZunHongBaoTimes = 0, NianShouBossId = 0;
  int huadengStartID = 1, DengMiTimes = 0, XueRenValue = 0, XueRenRewardTimes = 0;
  int PanTaoYuanOverTaskID = 0, PanTaoYuanTaskID = 0, PanTaoYuanFengNuValue = 0;
  int PanTaoYuanTimes = 0, PanTaoYuanTaskFinish = 0;
  int XianJieMianFeiCiShu = 0, XianJieChouJiangTimes = 0, XianJieChouJiangLeftTimes = 0;
  int lingyanID = 0, lingyanTime = 0, lingyanWeekLeftTime = 0;
  int xuyuanTime = 0, maxLucky = 0, qiyuandian = 0, shenmiJifen = 0;

  // Teams and worlds
  int YiJiTeamID = 0, yijipackAgeNumMax = 0, kuaFuTeamID = 0;
  int newworldID = 0, rootworldID = 0, XianFanMapFlag = 0;

  // The weekly contest
  int LeiTaiPerpetualScore = 0, LeiTaiLocalScore = 0, LeiTaiAtkTimes = 0;
  int LeiTaiApply = 0, LeiTaiFall = 0;

  // Bosses and trials
  int worldBoss = 0, menpaiBossTimes = 0, zhuzaiWave = 0;
  int tiandiBaoKuID = 0, tiandiBaoKuBossTimes = 0, zhuoguittimes = 0, qizongzuiBossID = 0;
  int xiantiaozhanBuy = 0, wujinlianyuscore = 0;
  bool wujinlianyuRewardFlag = false;
  Dictionary<int, int> wujinlianyufloors;  // by the type of trial, 0 to 3

  // Daily limits and counters
  int DAYMAXREDNUM = 0, DAYMAXTAIYUANNUM = 0, DAYTAIYUANNUM = 0;
  int todayKeZhanTimes = 0, todaySuanGuaTimes = 0;

  // Battle pass (zhanling), fate card for daily items (xianyuanka), gifts for latecomers (houjin)
  int zhanLingId = 0, zhanLingLv = 0, zhanLingExp = 0, isZhanLing = 0;
  int xianyuanKaFlag = 0, XianYuanBoxOpenTimes = 0, XianYuanRewardFlag = 0;
  int houJinRewardTimes = 0, houJinRewardShiJian = 0;
  int houJinRewardTimes02 = 0, houJinRewardShiJian02 = 0;

  // The sect
  bool bGetMenPaiFenglu = false;  // this day's salary was taken
  int joinMenpaiTimes = 0, yushiJobFlag = 0;

  int dealMoney = 0;
  int CangKuMaxGrid = 48;  // the slots of the storehouse
  int JingLi = 0, YaoYuanAddSpeedTimes = 0, PaoHuanStep = 0, PaoHuanStepMax = 0;
  int eyunFlag = 0;  // 1 while misfortune lasts
  int dazaoleihen = 0, dazaoTianMoPan = 0, dazaoZhanxianFeiDao = 0;
};
