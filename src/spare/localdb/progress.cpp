// Reads and writes the player's progress in the offline version's save file.
#include "config/boss.h"
#include "config/character.h"
#include "config/cultivationrows.h"
#include "config/home.h"
#include "config/menpai.h"
#include "config/monster.h"
#include "config/shentong.h"
#include "config/shop.h"
#include "config/story.h"
#include "config/taskrows.h"
#include "config/vip.h"
#include "core/ToolManager.h"
#include "player/records/artsrecords.h"
#include "player/records/dress.h"
#include "player/records/dungeonrecords.h"
#include "player/records/skills.h"
#include "rules/titles.h"
#include "spare/localdb/PlayerInfoManager.h"
#include "spare/localdb/localplaces.h"
#include "spare/localdb/saved.h"

using saved::Json;
using saved::RowsOf;
using saved::SavedList;
using namespace std::string_literals;

namespace {

void OnlyOne(const std::string& text, bool& flag) {
  flag = text == "1";
}
#define FLAG(field, ...) FIELD_AS(saved::ToText, OnlyOne, field, __VA_ARGS__)

const SavedList<KezhanHeroItem> heroes{
    "kezhanItem", &KezhanHeroItem::id, {FIELD(id), FIELD(times)}};
const SavedList<QiShuItem> arts{"qiShuItem", &QiShuItem::id, {FIELD(id), FIELD(lv)}};
const SavedList<DatiItem> quiz{"datiItem", &DatiItem::id, {FIELD(id), FIELD(result)}};
const SavedList<LearnedSkillDataPerChar> skills{"learnedSkillDataPerChar",
                                                &LearnedSkillDataPerChar::index,
                                                {FIELD(index), FIELD(pos), FIELD(skillID)}};
const SavedList<FubenListData> dungeons{
    "fubenListData",
    &FubenListData::fubenid,
    {FIELD(fubenid), FIELD(times)},
    [](FubenListData& dungeon) {
      dungeon.fubendata = OfflineGame().fubendata.Find(dungeon.fubenid);
      if (dungeon.fubendata) return;
      OfflineGame().Tell(fmt::format("副本id出错了：{}", dungeon.fubenid));
      throw std::runtime_error("there is no such dungeon");
    }};
const SavedList<ShopBuyTimesData> offers{
    "shopBuyTimesData",
    &ShopBuyTimesData::id,
    {FIELD(id), FIELD(dayTimes), FIELD(foreverTimes), FIELD(buyTimes, "0"), FLAG(isBuyed, "0")}};
const SavedList<DongfuDataItem> studies{
    "dongfuDataItem", &DongfuDataItem::id, {FIELD(id), FLAG(isCanwu)}};
const SavedList<BossItem> bosses{
    "bossItem", &BossItem::id, {FIELD(id), FIELD(leftHp), FIELD(step, "1")}, [](BossItem& boss) {
      boss.bossData = &OfflineGame().bossData[boss.id];
    }};
const SavedList<ChallengeServerData> towers{
    "challengeServerData",
    &ChallengeServerData::id,
    {FIELD(id), FIELD(historyFloor), FIELD(currentFloor), FIELD(leftChongzhiTimes)},
    [](ChallengeServerData& tower) {
      const ChallengeData* row = OfflineGame().challengeData.Find(tower.id);
      tower.type = row ? row->type : ChallengeType::Challenge;
    }};
const SavedList<GetTreayreItem> chests{
    "getTreasureItemList", &GetTreayreItem::id, {FIELD(id), FLAG(isFinished)}};
const SavedList<ChenghaoItem> titles{
    "chenghaoItem",
    &ChenghaoItem::id,
    {FIELD(id), FIELD(isActive), FIELD(isDressd)},
    [](ChenghaoItem& title) { title.chenghaoData = &OfflineGame().chenghaoData[title.id]; }};
const SavedList<MapSeverData> maps{
    "mapSeverData", &MapSeverData::mapID, {FIELD(mapID), FIELD(isClear), FIELD(floor)}};
const SavedList<TaskItem> quests{
    "taskItemDic",
    &TaskItem::id,
    {FIELD(id), FIELD(taskId), FIELD(param1), FIELD(step)},
    [](TaskItem& quest) { quest.task = &OfflineGame().taskData[quest.taskId]; }};
const SavedList<MenpaItem> sects{
    "menpaiItem",
    &MenpaItem::id,
    {FIELD(id), FIELD(isMeet, "0"), FIELD(isCheck, "0"), FIELD(exitTime, "0")}};

// Each row of the table needs a record of the player's progress. Creates those that the save file
// lacks.
template <class Record, class Row, class Make>
void Complete(Records<int, Record>& records, const config::Table<Row>& table, Make make) {
  for (auto [id, row] : table)
    if (!records.contains(id)) records[id] = std::make_shared<Record>(make(id, *row));
}

}  // namespace

void PlayerInfoManager::ReadProgress(const Json* record) {
  const auto read = [&](const auto& list, auto& records) {
    if (!record) return false;
    if (!record->contains(list.name)) {
      Log::Info("不存在{}表", list.name);
      return false;
    }
    const Json& entries = record->at(list.name);
    if (entries.is_string()) return false;
    saved::Read(entries, list, records);
    return true;
  };
  // New players begin with lists of quests, maps, sects and so on, which ship with the client.
  // Loads one of these lists.
  const auto seed = [&](const char* name, void (PlayerInfoManager::*load)(const std::string&)) {
    Try(name, [&] { (this->*load)("InstantiateData/"s + name); });
  };

  read(bosses, bossItem);
  Complete(bossItem, bossData, [this](int id, const BossData& row) {
    return BossItem{.id = id, .bossData = &row, .leftHp = FirstMonsterHp(row.mapid)};
  });

  read(arts, qiShuItem);
  Complete(qiShuItem, qiShuData, [](int id, auto&) { return QiShuItem{.id = id, .lv = 1}; });

  read(heroes, kezhanItem);
  Complete(kezhanItem, characterLocalInfo, [](int id, auto&) { return KezhanHeroItem{.id = id}; });

  if (!read(titles, chenghaoItem)) seed(titles.name, &PlayerInfoManager::LoadChenghaoItem);
  for (int id : {Title::elderOfSect, Title::swiftHunter, Title::profiteer, Title::forBetterOrWorse,
                 Title::wingToWing, Title::famousMaster})
    if (const ChenghaoData* row = chenghaoData.Find(id); row && !chenghaoItem.contains(id))
      chenghaoItem[id] =
          std::make_shared<ChenghaoItem>(ChenghaoItem{.id = id, .chenghaoData = row});

  if (!read(dungeons, fubenListData)) seed(dungeons.name, &PlayerInfoManager::LoadFubenListData);
  Complete(fubenListData, fubendata, [](int id, const FubenData& row) {
    return FubenListData{.fubenid = id, .times = 5, .fubendata = &row};
  });
  fubenListData.erase(1006);
  fubenListData.erase(1007);

  if (isShuaxinTiaozhan == 0 || !read(towers, challengeServerData))
    seed(towers.name, &PlayerInfoManager::LoadChallengeServerData);
  Complete(challengeServerData, challengeData, [](int id, const ChallengeData& row) {
    return ChallengeServerData{.id = id, .type = row.type};
  });
  isShuaxinTiaozhan = 1;

  if (record && record->contains(quiz.name))
    read(quiz, datiItem);
  else
    InitDatiItem();

  read(offers, shopBuyTimesData);
  Complete(shopBuyTimesData, shopItemData,
           [](int id, auto&) { return ShopBuyTimesData{.id = id}; });

  read(studies, dongfuDataItem);
  Complete(dongfuDataItem, dongfuData, [](int id, auto&) { return DongfuDataItem{.id = id}; });

  // The quest 119202 now has the number 119301. A save file can contain both. Then `link` throws an
  // exception, so that the old quest is left out.
  SavedList<TaskItem> keptQuests = quests;
  keptQuests.link = [](TaskItem& quest) {
    if (quest.id == 119202) {
      if (OfflineGame().taskItemDic.contains(119301))
        throw std::runtime_error("the quest is there already");
      quest.id = quest.taskId = 119301;
    }
    quests.link(quest);
  };
  if (read(keptQuests, taskItemDic)) {
    for (int id : {106101, 111001, 202201, 120001, 121001, 122001, 123001, 124001, 127001, 129001,
                   130001, 131001}) {
      const auto known = taskItemDic.find(id);
      if (known != taskItemDic.end()) {
        if (id > 120000) known->second->step = std::max(1, known->second->step);
      } else if (const Task* row = taskData.Find(id)) {
        taskItemDic[id] =
            std::make_shared<TaskItem>(TaskItem{.id = id, .taskId = id, .task = row, .step = 1});
      }
    }
  } else {
    seed(quests.name, &PlayerInfoManager::LoadTaskItemDic);
  }

  if (!read(maps, mapSeverData)) seed(maps.name, &PlayerInfoManager::LoadMapSeverData);
  Complete(mapSeverData, mapData, [](int id, auto&) { return MapSeverData{.mapID = id}; });
  if (const auto quest = taskItemDic.find(131001); quest != taskItemDic.end() &&
                                                   quest->second->step == 3 &&
                                                   chenghaoItem.contains(Title::swiftHunter))
    chenghaoItem[Title::swiftHunter]->isActive = true;

  if (!read(sects, menpaiItem)) seed(sects.name, &PlayerInfoManager::LoadMenpaiItem);
  Complete(menpaiItem, menpaiData, [](int id, auto&) { return MenpaItem{.id = id}; });

  read(skills, learnedSkillDataPerChar);

  if (!read(chests, getTreasureItemList))
    seed("getTreasureItemListData", &PlayerInfoManager::LoadGetTreasureItemListData);
  Complete(getTreasureItemList, getTreasure,
           [](int id, auto&) { return GetTreayreItem{.id = id}; });
}

// --- The lists in text files ---

void PlayerInfoManager::LoadChenghaoItem(const std::string& filePath) {
  saved::Read(RowsOf(filePath), titles, chenghaoItem);
}

void PlayerInfoManager::LoadTaskItemDic(const std::string& filePath) {
  saved::Read(RowsOf(filePath), quests, taskItemDic);
}

void PlayerInfoManager::LoadMapSeverData(const std::string& filePath) {
  saved::Read(RowsOf(filePath), maps, mapSeverData);
}

// Loads the list of sects for a new player. The file has only the ids of the sects, so the other
// fields aren't read.
void PlayerInfoManager::LoadMenpaiItem(const std::string& filePath) {
  saved::Read(RowsOf(filePath), {sects.name, sects.key, {sects.fields[0]}}, menpaiItem);
}

void PlayerInfoManager::LoadGetTreasureItemListData(const std::string& filePath) {
  saved::Read(RowsOf(filePath), chests, getTreasureItemList);
}

void PlayerInfoManager::LoadChallengeServerData(const std::string& filePath) {
  const Json rows = RowsOf(filePath);
  challengeServerData.clear();
  saved::Read(rows, towers, challengeServerData);
}

void PlayerInfoManager::LoadFubenListData(const std::string& filePath) {
  const Json rows = RowsOf(filePath);
  fubenListData.clear();
  saved::Read(rows, dungeons, fubenListData);
}

bool PlayerInfoManager::SaveFubenListData(const std::string& filePath) {
  return saved::WriteRows(filePath, dungeons.fields, fubenListData);
}

void PlayerInfoManager::LoadBossItem(const std::string& filePath) {
  const Json rows = RowsOf(filePath);
  bossItem.clear();
  saved::Read(rows, {bosses.name, bosses.key, {FIELD(id), FIELD(leftHp)}, bosses.link}, bossItem);
  for (const auto& [id, boss] : bossItem) boss->step = 0;
}

bool PlayerInfoManager::SaveShopBuyTimesData(const std::string& filePath) {
  return saved::WriteRows(
      filePath, {FIELD(id), FIELD(dayTimes), FIELD(foreverTimes), FIELD(isBuyed), FIELD(buyTimes)},
      shopBuyTimesData);
}

void PlayerInfoManager::WriteProgress(Json& record) const {
  saved::Write(record, heroes, kezhanItem);
  saved::Write(record, arts, qiShuItem);
  saved::Write(record, quiz, datiItem);
  WriteItems(record);
  saved::Write(record, skills, learnedSkillDataPerChar);
  saved::Write(record, dungeons, fubenListData);
  saved::Write(record, offers, shopBuyTimesData);
  saved::Write(record, studies, dongfuDataItem);
  saved::Write(record, bosses, bossItem);
  saved::Write(record, towers, challengeServerData);
  saved::Write(record, chests, getTreasureItemList);
  Json& list = record[chests.name];  // unlike the others, this list is an array
  if (!list.is_string()) {
    Json entries = Json::array();
    for (Json& entry : list) entries.push_back(std::move(entry));
    list = std::move(entries);
  }
  saved::Write(record, titles, chenghaoItem);
  saved::Write(record, maps, mapSeverData);
  saved::Write(record, quests, taskItemDic);
  saved::Write(record, sects, menpaiItem);
}

void PlayerInfoManager::InitDatiItem() {
  datiItem.clear();
  std::vector<int> ids;
  for (auto [id, row] : questionAnswer) ids.push_back(id);
  for (size_t i = 0; i < ids.size(); ++i) {
    const int last = int(ids.size());
    std::swap(ids[ToolManager::RandomRange(0, last)], ids[ToolManager::RandomRange(0, last)]);
  }
  ids.resize(std::min<size_t>(ids.size(), 30));
  for (int id : ids) datiItem[id] = std::make_shared<DatiItem>(DatiItem{.id = id});
}

float PlayerInfoManager::FirstMonsterHp(int mapID) const {
  const MapData* map = mapData.Find(mapID);
  if (!map || map->combatPointIDs.empty()) return 0;
  const CombatPoint* point = combatPoint.Find(map->combatPointIDs[0]);
  if (!point || point->monsteridArray.empty()) return 0;
  const Monster* first = monster.Find(point->monsteridArray[0]);
  return first ? first->hp : 0;
}
