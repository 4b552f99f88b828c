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

// How far a newcomer has come with ZhiYinPanel, which leads him to his first boss.
enum class ZhiYinStep { StepNone, Step01, Step02, Step03, Step04 };

// What single features keep of the server's state. A record is missing when the server hasn't sent
// it, or has taken it back.
struct PlayerFeatures {
  bool isEnterGame = false;  // from the first frame of the game scene on
  ZhiYinStep zhiyinStep = ZhiYinStep::StepNone;
  bool updateYindaoDataOver = false;  // the server has told which steps of the guide are done

  // Tasks by chain. The second one has only those of the map's NPCs, by NPC and chain.
  Records<int, TaskItem> taskItemDic;
  Dictionary<int, Records<int, TaskItem>> NpcTaskItemDic;
  // 1 while a finished task waits for its reward: any task of the list, an achievement, or one of
  // the peach garden.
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
  Dictionary<int, bool> equipSellSetDataDic;  // which qualities of gear are sold automatically

  // The world map: castles by map and id; the ruins and their teams
  Dictionary<int, Records<int, GameServerMessage::CastleInfo>> mapCastleInfos;
  struct TilePlayerPosInfo TilePlayerPosInfo;
  Shared<YiJiTeamData> multipleInstanceTeamData;
  std::vector<int> YiJiShenQingList;  // teams that the player has asked to take him in
  int YiJiTimes = 0, YiJiKuaFuTanXianTeamID = 0;

  // Pills that were taken and heavenly books that were read, by the id of the item.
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

  // The ring contest. LeiTaiYaBaos has the player's bets by list and stage, LeiTaiParams the list
  // and the edition that the page shows.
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
