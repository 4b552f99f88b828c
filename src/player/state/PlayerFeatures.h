#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "player/records/TilePlayerPosInfo.h"
#include "player/state/Dictionary.h"
#include "protocol/enums.h"

struct BossItem;
struct ChallengeNumberOneRankInfo;
struct ChallengeServerData;
struct ChenghaoItem;
struct DatiItem;
struct DongFuCanWuInfo;
struct DongfuDataItem;
struct FubenListData;
struct KezhanHeroItem;
struct QiShuItem;
struct ShizhuangItem;
struct TaskItem;
struct YiJiTeamData;

namespace GameServerMessage {
struct ArenaPlaerBaseInfo;
struct CangJingGeSkillInfo;
struct CastleInfo;
struct DuJiePlayerInfo;
struct FaShenInfo;
struct GongXianQianFeiInfo;
struct GubaoInfo;
struct HanYuChuangInfo;
struct JinShuBossInfo;
struct LeiTaiSaiFightInfo;
struct LeiTaiSaiMemberInfo;
struct LeiTaiSaiPaiHangBangInfo;
struct LeiTaiSaiYaBaoInfo;
struct LianDanLuData;
struct LingPuInfo;
struct PackageItemInfo;
struct ShiQinInfo;
struct TianshuqitanInfo;
struct XianZhiInfo;
struct YaoYuanInfo;
}  // namespace GameServerMessage

// Where the beginner's walk through the game stands.
enum class ZhiYinStep { StepNone, Step01, Step02, Step03, Step04 };

// What single features keep of the server's state. A record that is missing is one that the server
// has not sent, or has taken back.
struct PlayerFeatures {
  bool isEnterGame = false;  // from the first frame of the game scene on
  ZhiYinStep zhiyinStep = ZhiYinStep::StepNone;
  bool updateYindaoDataOver = false;  // the server has told which steps of the guide are done

  // Tasks by chain, and those that an NPC of the map gives by NPC and chain.
  Records<int, TaskItem> taskItemDic;
  Dictionary<int, Records<int, TaskItem>> NpcTaskItemDic;
  // 1 while a task waits for its reward: any that is shown, an achievement, one of the peach
  // garden.
  int taskTipsNum = 0, achiveTaskTipsNum = 0, otherTaskTipsNum = 0;

  Records<int, ChenghaoItem> chenghaoItem;    // titles
  Shared<ChenghaoItem> dressChenghaoItem;     // the one that is worn
  Records<int, ShizhuangItem> shizhuangItem;  // fashions

  // Dungeons, towers, bosses
  Records<int, FubenListData> fubenListData;
  std::vector<int> listActiveFuBenIDs;  // those for several players that are open
  Records<int, ChallengeServerData> challengeServerData;
  Records<GameServerMessage::CmdRankType, ChallengeNumberOneRankInfo> challengeNumberOneRankInfo;
  Records<int, BossItem> bossItem;
  int lastChallengTime = 0;  // the last fight against any boss
  Shared<GameServerMessage::JinShuBossInfo> jinshuInfo;

  // The quiz of the day
  std::vector<Shared<DatiItem>> datiItem;
  int datiFinishCount = 0, rightNum = 0;

  Records<int, QiShuItem> qiShuItem;        // strange arts
  Records<int, KezhanHeroItem> kezhanItem;  // heroes at the inn
  Records<int, DongfuDataItem> dongfuDataItem;
  Shared<DongFuCanWuInfo> dongFuCanWuInfo;    // what is studied in the cave; there is always one
  Dictionary<int, bool> equipSellSetDataDic;  // sells equipment of a quality by itself

  // The world map: castles by map and id; the ruins and their teams
  Dictionary<int, Records<int, GameServerMessage::CastleInfo>> mapCastleInfos;
  struct TilePlayerPosInfo TilePlayerPosInfo;
  Shared<YiJiTeamData> multipleInstanceTeamData;
  std::vector<int> YiJiShenQingList;  // teams that have not answered yet
  int YiJiTimes = 0, YiJiKuaFuTanXianTeamID = 0;

  // By the id of the item.
  Records<int, GameServerMessage::PackageItemInfo> listDanYaoInfo, tianshuLearnLv;

  // The home
  std::vector<GameServerMessage::YaoYuanInfo> listYaoYuanInfo;
  std::vector<GameServerMessage::LianDanLuData> listLianHuaLuData;
  std::vector<int> listPeiFangIDs, jiajuIDs;
  Dictionary<int, int> peifangDaZaoTimes, jingjieZhiDingZhuRuTimes, jingjieZhiDingChuanChengTimes;
  Shared<GameServerMessage::GongXianQianFeiInfo> qianfeiInfo;
  Shared<GameServerMessage::HanYuChuangInfo> hanyuchuang;
  Shared<GameServerMessage::LingPuInfo> lingPuInfo;
  Shared<GameServerMessage::ShiQinInfo> shiQinInfo;

  // The palace
  std::string daochangName, EnjoyName;  // one's own, and the visited one's
  int daochangAnima = 0;                // the spirit energy that is left (DaoChangAnima)
  int XianJieStep = 0, JKTime = 0;

  // The ring contest. Bets by kind and stage; params: the level band and the edition shown last.
  std::vector<GameServerMessage::LeiTaiSaiPaiHangBangInfo> LeiTaiPaiHangBangS;
  std::vector<GameServerMessage::LeiTaiSaiMemberInfo> LeiTaiMembers;
  std::vector<GameServerMessage::LeiTaiSaiFightInfo> LeiTaiInfos;
  int LeiTaiState = 0;
  Dictionary<int, Dictionary<int, std::vector<GameServerMessage::LeiTaiSaiYaBaoInfo>>> LeiTaiYaBaos;
  std::array<int, 2> LeiTaiParams{};
  Shared<GameServerMessage::ArenaPlaerBaseInfo> arenaPlayerInfo;

  Shared<GameServerMessage::XianZhiInfo> MyXianZhiInfo;  // the post at the heavenly court
  Shared<GameServerMessage::FaShenInfo> fashenInfo;
  Shared<GameServerMessage::DuJiePlayerInfo> duJiePlayerinfo;
  std::vector<GameServerMessage::CangJingGeSkillInfo> cangjinggeinfos;
  Records<int, GameServerMessage::TianshuqitanInfo> tianshuqitanItems;
  Records<int, GameServerMessage::GubaoInfo> gubaoInfos;
  std::vector<float> jinNiuTime;  // the race of the golden bulls, in seconds
  int lastZhuanShengTime = 0;
};
