// Reads and writes the player's progress in the offline version's save file.
#include "config/boss.h"
#include "config/cultivationrows.h"
#include "config/monster.h"
#include "config/shop.h"
#include "config/taskrows.h"
#include "config/vip.h"
#include "core/ToolManager.h"
#include "player/records/artsrecords.h"
#include "player/records/dress.h"
#include "player/records/dungeonrecords.h"
#include "player/records/skills.h"
#include "player/state/Find.h"
#include "rules/quiz.h"
#include "rules/titles.h"
#include "spare/localdb/PlayerInfoManager.h"
#include "spare/localdb/localplaces.h"
#include "spare/localdb/saved.h"

using saved::Json;
using saved::RowsOf;
using saved::SavedList;
using namespace std::string_literals;
using Game = PlayerInfoManager;

namespace {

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

// Creates a record of the player's progress for each row of the table that has none.
template <class Record, class Row, class Make>
void AddMissing(Records<int, Record>& records, const config::Table<Row>& table, Make make) {
  for (auto [id, row] : table)
    if (!records.contains(id)) records[id] = std::make_shared<Record>(make(id, *row));
}

// Reads a list of the player's progress. Returns false if the saved game lacks it or it is empty.
template <class Record>
bool ReadList(const Json* record, const SavedList<Record>& list, Records<int, Record>& records) {
  if (!record) return false;
  if (!record->contains(list.name)) {
    Log::Info("不存在{}表", list.name);
    return false;
  }
  const Json& entries = record->at(list.name);
  if (saved::IsEmpty(entries)) return false;
  saved::Read(entries, list, records);
  return true;
}

// Turns a list from an object, with the ids of the records as keys, into an array without them.
void ToArray(Json& list) {
  if (saved::IsEmpty(list)) return;
  Json entries = Json::array();
  for (Json& entry : list) entries.push_back(std::move(entry));
  list = std::move(entries);
}

// The quest 119202 is now 119301. If a file has both, this throws, and the old one is left out.
void LinkAndRenumber(TaskItem& quest) {
  constexpr int oldNumber = 119202, newNumber = 119301;
  if (quest.id == oldNumber) {
    if (OfflineGame().taskItemDic.contains(newNumber))
      throw std::runtime_error("the quest is there already");
    quest.id = quest.taskId = newNumber;
  }
  quests.link(quest);
}
// Only saved games can have a quest with its old number. The list for new players has none.
const SavedList<TaskItem> savedQuests{quests.name, quests.key, quests.fields, LinkAndRenumber};

constexpr int hunt = 131001;  // the first quest for killed monsters

// A new player begins with these twelve quests, already accepted. Adds those that an old saved game
// lacks, and accepts those that it has as not accepted. By the game's rules, two are left as saved.
void AddFirstQuests(PlayerInfoManager& game) {
  constexpr int melting = 106101, coins = 111001;  // these two
  // Then partners, divination, tempering, inscriptions, chivalry, power, dungeons, duels, trials.
  for (int id : {melting, coins, 202201, 120001, 121001, 122001, 123001, 124001, 127001, 129001,
                 130001, hunt}) {
    if (const auto quest = Find(game.taskItemDic, id)) {
      const bool staysAsSaved = id == melting || id == coins;
      if (!staysAsSaved) quest->step = std::max<int>(quest->step, QuestStep::Accepted);
    } else if (const Task* row = game.taskData.Find(id)) {
      game.taskItemDic[id] = std::make_shared<TaskItem>(
          TaskItem{.id = id, .taskId = id, .task = row, .step = QuestStep::Accepted});
    }
  }
}

// Whoever has been rewarded for the quest `hunt` also has the title swiftHunter.
void ActivateHuntersTitle(const PlayerInfoManager& game) {
  const auto quest = Find(game.taskItemDic, hunt);
  const auto title = Find(game.chenghaoItem, Title::swiftHunter);
  if (quest && quest->step == QuestStep::Rewarded && title) title->isActive = true;
}

}  // namespace

// Reads the player's progress from the saved game. Whatever is missing there is as for a new
// player. The order matters: quests, for example, can activate titles.
void PlayerInfoManager::ReadProgress(const Json* record) {
  ReadList(record, bosses, bossItem);
  AddMissing(bossItem, bossData, [this](int id, const BossData& row) {
    return BossItem{.id = id, .bossData = &row, .leftHp = FirstMonsterHp(row.mapid)};
  });
  ReadList(record, arts, qiShuItem);
  AddMissing(qiShuItem, qiShuData, [](int id, auto&) { return QiShuItem{.id = id, .lv = 1}; });
  ReadList(record, heroes, kezhanItem);
  AddMissing(kezhanItem, characterLocalInfo, [](int id, auto&) { return KezhanHeroItem{id}; });
  ReadTitles(record);
  ReadDungeons(record);
  ReadTowers(record);
  if (record && record->contains(quiz.name))  // even if it has no questions
    ReadList(record, quiz, datiItem);
  else
    InitDatiItem();
  ReadList(record, offers, shopBuyTimesData);
  AddMissing(shopBuyTimesData, shopItemData, [](int id, auto&) { return ShopBuyTimesData{id}; });
  ReadList(record, studies, dongfuDataItem);
  AddMissing(dongfuDataItem, dongfuData, [](int id, auto&) { return DongfuDataItem{.id = id}; });
  ReadQuests(record);
  if (!ReadList(record, maps, mapSeverData)) LoadInitial(maps.name, &Game::LoadMapSeverData);
  AddMissing(mapSeverData, mapData, [](int id, auto&) { return MapSeverData{.mapID = id}; });
  if (!ReadList(record, sects, menpaiItem)) LoadInitial(sects.name, &Game::LoadMenpaiItem);
  AddMissing(menpaiItem, menpaiData, [](int id, auto&) { return MenpaItem{.id = id}; });
  ReadList(record, skills, learnedSkillDataPerChar);
  if (!ReadList(record, chests, getTreasureItemList))
    LoadInitial("getTreasureItemListData", &Game::LoadGetTreasureItemListData);
  AddMissing(getTreasureItemList, getTreasure, [](int id, auto&) { return GetTreayreItem{id}; });
}

// Loads one of the lists with which new players begin. They ship with the client.
void PlayerInfoManager::LoadInitial(const char* name, void (Game::*load)(const std::string&)) {
  Try(name, [&] { (this->*load)("InstantiateData/"s + name); });
}

// Reads the player's titles. If the saved game has none, he gets those of a new player.
void PlayerInfoManager::ReadTitles(const Json* record) {
  if (!ReadList(record, titles, chenghaoItem)) LoadInitial(titles.name, &Game::LoadChenghaoItem);
  // An old saved game lacks the titles that came later. Only these six are added to it.
  for (int id : {Title::elderOfSect, Title::swiftHunter, Title::profiteer, Title::forBetterOrWorse,
                 Title::wingToWing, Title::famousMaster})
    if (const ChenghaoData* row = chenghaoData.Find(id); row && !chenghaoItem.contains(id))
      chenghaoItem[id] =
          std::make_shared<ChenghaoItem>(ChenghaoItem{.id = id, .chenghaoData = row});
}

// Reads how often the player can still enter each dungeon.
void PlayerInfoManager::ReadDungeons(const Json* record) {
  if (!ReadList(record, dungeons, fubenListData))
    LoadInitial(dungeons.name, &Game::LoadFubenListData);
  AddMissing(fubenListData, fubendata, [](int id, const FubenData& row) {
    return FubenListData{.fubenid = id, .times = attemptsPerDungeon, .fubendata = &row};
  });
  for (int id : {1006, 1007}) fubenListData.erase(id);  // the offline game lacks these dungeons
}

// Reads the player's progress in the towers. Once in every saved game, all towers begin anew:
// isShuaxinTiaozhan is 0 until that has happened.
void PlayerInfoManager::ReadTowers(const Json* record) {
  if (isShuaxinTiaozhan == 0 || !ReadList(record, towers, challengeServerData))
    LoadInitial(towers.name, &Game::LoadChallengeServerData);
  AddMissing(challengeServerData, challengeData, [](int id, const ChallengeData& row) {
    return ChallengeServerData{.id = id, .type = row.type};
  });
  isShuaxinTiaozhan = 1;
}

// Reads the player's quests. If the saved game has none, he gets those of a new player.
void PlayerInfoManager::ReadQuests(const Json* record) {
  if (ReadList(record, savedQuests, taskItemDic))
    AddFirstQuests(*this);  // an old saved game can lack some of them
  else
    LoadInitial(quests.name, &Game::LoadTaskItemDic);
  ActivateHuntersTitle(*this);  // a reward that quests in the offline game don't give themselves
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

// Loads the sects for a new player. The file has only their ids, so other fields aren't read.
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

// Adds the player's progress to the saved game.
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
  ToArray(record[chests.name]);  // the form of this list in the save file, unlike the others
  saved::Write(record, titles, chenghaoItem);
  saved::Write(record, maps, mapSeverData);
  saved::Write(record, quests, taskItemDic);
  saved::Write(record, sects, menpaiItem);
}

// Chooses the quiz questions of the day.
void PlayerInfoManager::InitDatiItem() {
  datiItem.clear();
  std::vector<int> ids;
  for (auto [id, row] : questionAnswer) ids.push_back(id);
  const int count = int(ids.size());
  for (int i = 0; i < count; ++i)  // shuffles them
    std::swap(ids[ToolManager::RandomRange(0, count)], ids[ToolManager::RandomRange(0, count)]);
  ids.resize(std::min<size_t>(ids.size(), questionsOfDay));
  for (int id : ids) datiItem[id] = std::make_shared<DatiItem>(DatiItem{.id = id});
}

// Returns the hit points of the first monster in the first fight on this map.
float PlayerInfoManager::FirstMonsterHp(int mapID) const {
  const MapData* map = mapData.Find(mapID);
  if (!map || map->combatPointIDs.empty()) return 0;
  const CombatPoint* point = combatPoint.Find(map->combatPointIDs[0]);
  if (!point || point->monsteridArray.empty()) return 0;
  const Monster* first = monster.Find(point->monsteridArray[0]);
  return first ? first->hp : 0;
}
