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

// The steps of ZhiYinPanel, the tutorial that leads a new player to his first boss.
enum class ZhiYinStep { StepNone, Step01, Step02, Step03, Step04 };

// The player's tasks, dungeons and other features. Records that the server hasn't sent are null.
struct PlayerFeatures {
  bool isEnterGame = false;  // from the first frame of the game scene on
  ZhiYinStep zhiyinStep = ZhiYinStep::StepNone;
  bool updateYindaoDataOver = false;  // the server has sent the finished tutorial steps

  // The player's active tasks, by the id of their chain. A chain has only one active task.
  Records<int, TaskItem> taskItemDic;
  // Tasks from NPCs, by the NPC's id and then by the task's chain.
  Dictionary<int, Records<int, TaskItem>> NpcTaskItemDic;
  // 1 while the player can claim a reward: for any task, an achievement, a task of the peach garden
  int taskTipsNum = 0, achiveTaskTipsNum = 0, otherTaskTipsNum = 0;

  Records<int, ChenghaoItem> chenghaoItem;    // titles
  Shared<ChenghaoItem> dressChenghaoItem;     // the title that the player wears
  Records<int, ShizhuangItem> shizhuangItem;  // costumes

  // Dungeons, towers, bosses
  Records<int, FubenListData> fubenListData;
  std::vector<int> listActiveFuBenIDs;  // open dungeons for several players
  Records<int, ChallengeServerData> challengeServerData;
  Records<GameServerMessage::CmdRankType, ChallengeNumberOneRankInfo> challengeNumberOneRankInfo;
  Records<int, BossItem> bossItem;
  int lastChallengTime = 0;  // time of the last fight against a boss
  Shared<GameServerMessage::JinShuBossInfo> jinshuInfo;

  // The daily quiz (dati).
  std::vector<Shared<DatiItem>> datiItem;
  int datiFinishCount = 0, rightNum = 0;

  Records<int, QiShuItem> qiShuItem;        // strange arts
  Records<int, KezhanHeroItem> kezhanItem;  // heroes at the inn
  Records<int, DongfuDataItem> dongfuDataItem;
  Shared<DongFuCanWuInfo> dongFuCanWuInfo;    // studies in the cave; never null
  Dictionary<int, bool> equipSellSetDataDic;  // which qualities of equipment are sold automatically

  // The places on each world map, by map and place id.
  Dictionary<int, Records<int, GameServerMessage::CastleInfo>> mapCastleInfos;
  struct TilePlayerPosInfo TilePlayerPosInfo;
  Shared<YiJiTeamData> multipleInstanceTeamData;
  std::vector<int> YiJiShenQingList;              // teams that the player has asked to join
  int YiJiTimes = 0, YiJiKuaFuTanXianTeamID = 0;  // YiJiTimes: visits to ruins that are left

  // listDanYaoInfo says how many elixirs of each type the player has taken, by item id.
  // tianshuLearnLv has the highest level that he has ever learned of each skill, by skillPosTypeId.
  Records<int, GameServerMessage::PackageItemInfo> listDanYaoInfo, tianshuLearnLv;

  // The home
  std::vector<GameServerMessage::YaoYuanInfo> listYaoYuanInfo;
  std::vector<GameServerMessage::LianDanLuData> listLianHuaLuData;
  std::vector<int> listPeiFangIDs, jiajuIDs;
  // How often the player has used each recipe. By realm, how often he has chosen a special effect
  // for equipment, and how often he has passed effects on to other equipment.
  Dictionary<int, int> peifangDaZaoTimes, jingjieZhiDingZhuRuTimes, jingjieZhiDingChuanChengTimes;
  Shared<GameServerMessage::GongXianQianFeiInfo> qianfeiInfo;  // paid lessons in forging
  Shared<GameServerMessage::HanYuChuangInfo> hanyuchuang;
  Shared<GameServerMessage::LingPuInfo> lingPuInfo;
  Shared<GameServerMessage::ShiQinInfo> shiQinInfo;

  // The names of the player's palace and of the one that he visits.
  std::string daochangName, EnjoyName;
  int daochangAnima = 0;            // spirit energy that the buildings don't use
  int XianJieStep = 0, JKTime = 0;  // 1 if he has a palace; when its mine was last emptied

  // The weekly contest (leitai), which ranks the players in four lists.
  std::vector<GameServerMessage::LeiTaiSaiPaiHangBangInfo> LeiTaiPaiHangBangS;
  std::vector<GameServerMessage::LeiTaiSaiMemberInfo> LeiTaiMembers;
  std::vector<GameServerMessage::LeiTaiSaiFightInfo> LeiTaiInfos;
  int LeiTaiState = 0;  // the stage of its finals, from 1 to 4
  // The player's bets on the finals of the contest. Each of its four lists has its own finals, so
  // the first key is the number of the list, and the second one the stage.
  Dictionary<int, Dictionary<int, std::vector<GameServerMessage::LeiTaiSaiYaBaoInfo>>> LeiTaiYaBaos;
  std::array<int, 2> LeiTaiParams{};  // the list and the week that the panel shows
  Shared<GameServerMessage::ArenaPlaerBaseInfo> arenaPlayerInfo;

  Shared<GameServerMessage::XianZhiInfo> MyXianZhiInfo;
  Shared<GameServerMessage::FaShenInfo> fashenInfo;
  Shared<GameServerMessage::DuJiePlayerInfo> duJiePlayerinfo;
  std::vector<GameServerMessage::CangJingGeSkillInfo> cangjinggeinfos;
  Records<int, GameServerMessage::TianshuqitanInfo> tianshuqitanItems;
  Records<int, GameServerMessage::GubaoInfo> gubaoInfos;
  std::vector<float> jinNiuTime;  // times in the race of the golden bulls, in seconds
  int lastZhuanShengTime = 0;     // always 0
};
