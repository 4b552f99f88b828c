// Reads and writes the player's values and his characters in the offline version's save file.
#include <cmath>
#include <filesystem>
#include <span>

#include "config/NetManager.h"
#include "config/skill.h"
#include "core/MessageManger.h"
#include "core/numbers.h"
#include "engine/Files.h"
#include "player/CharacterData.h"
#include "player/LocalCacheData.h"
#include "spare/localdb/PlayerInfoManager.h"
#include "spare/localdb/saved.h"

using saved::Json;
using saved::RowsOf;
using saved::TextOf;
using namespace std::string_literals;

// One value of the player in the save file. Some files have it as a number, others as a text.
struct PlayerInfoManager::Kept {
  using M = PlayerInfoManager;
  const char* name;
  std::variant<int M::*, int64_t M::*, float M::*, std::string M::*, bool M::*> member;
  int otherwise = 0;

  // Returns the value in the form that it has in the save file.
  Json Write(const M& store) const {
    return std::visit(
        [&]<class T>(T M::*value) -> Json {
          if constexpr (std::is_same_v<T, bool>)
            return saved::ToText(store.*value);
          else
            return store.*value;
        },
        member);
  }

  // Reads the value from the save file. Missing numbers and flags become `otherwise`.
  void Read(M& store, const Json* record) const {
    const Json* found = record && record->contains(name) ? &record->at(name) : nullptr;
    const auto take = [&]<class T>(T M::*value) {
      if constexpr (std::is_arithmetic_v<T>) store.*value = T(otherwise);
      if (!found) return;
      const std::string text = TextOf(*found);
      if constexpr (std::is_same_v<T, bool>)
        store.*value = text == "1";
      else
        saved::FromText(text, store.*value);
    };
    store.Try(name, [&] { std::visit(take, member); });
  }

  static const std::vector<Kept>& All();

  // The saved game contains all values, but the file playerData contains only these.
  static std::span<const Kept> First() { return std::span(All()).first(8); }
  std::string NameInFile() const { return name == "playername"s ? "name" : name; }
};

const std::vector<PlayerInfoManager::Kept>& PlayerInfoManager::Kept::All() {
  const auto list = [](auto... values) { return std::vector<Kept>{values...}; };
#define VALUE(member, ...) Kept(#member, &M::member __VA_OPT__(, ) __VA_ARGS__)
  // Add new values at the end. The first eight are also in the file playerData (see First).
  static const std::vector<Kept> all = list(
      VALUE(level, 1), VALUE(coin), VALUE(diamond), VALUE(playername), VALUE(exp),
      VALUE(mapID, 1001), VALUE(inventoryNumMax, 48), VALUE(lianhuaValue), VALUE(dataSaveTime),
      VALUE(dataSaveTime02), VALUE(vipLv, 1), VALUE(vipExp), VALUE(leijidengluDays),
      VALUE(fubenBuyTimes), VALUE(saodangBuyTimes), VALUE(tiaozhanBuyTimes),
      VALUE(isFirstEnterGame), VALUE(power), VALUE(chongzhizuanshi), VALUE(jingjieLevel, 1),
      VALUE(jingjieXiuwei), VALUE(jingjieCurrentXiuwei), VALUE(dazaoFreeShuaxinTimes, 3),
      VALUE(lianxuqiandaoDays), VALUE(leijiqiandaoDays), VALUE(isTodayQiandao),
      VALUE(slefBossAtkTimes, 30), VALUE(slefBossBuyTimes, 15), VALUE(yuekaLeftDays),
      VALUE(isTodayGetYueka), VALUE(isTodayMobai), VALUE(wencaiValue), VALUE(kezhanFreeTimes, 3),
      VALUE(biguanTime), VALUE(currentChosenBiguanid), VALUE(nianling), VALUE(rumengTimes),
      VALUE(sexIndex), VALUE(dramaId, 1001), VALUE(todayBiguanTime), VALUE(todayBuguaTimes),
      VALUE(todayDaguaiNum), VALUE(todayKezhanTimes), VALUE(todayRedEquipNum), VALUE(gonggaoId),
      VALUE(shebeiType, 3), VALUE(dayPassCheck), VALUE(dazaoqiankunshan), VALUE(hpPos01, -1),
      VALUE(hpPos02, -1), VALUE(hpPos03, -1), VALUE(xianzhiJiXiang), VALUE(addHuihe),
      VALUE(addSpeed), VALUE(bosstequan), VALUE(tiaozhanTequan), VALUE(jiyuan),
      VALUE(menpaiMeetNum), VALUE(hardIndex, 1), VALUE(baoguiIndex, 1), VALUE(chushengIndex, 1),
      VALUE(menpaiId), VALUE(menpaijindiTime), VALUE(menpaiJobIndex, 1), VALUE(menpaiLevel, 1),
      VALUE(menpaiWeiwang), VALUE(mingshengValue), VALUE(joinMenpaiTimes), VALUE(menpaiGongxian),
      VALUE(lianhuaToRedAddRate), VALUE(shenbingDropRatePro), VALUE(xiyouDropRatePro),
      VALUE(shifouChongzhi), VALUE(zhuanpanIndex), VALUE(finalZhuanpanNum), VALUE(shizhuangActive),
      VALUE(equipShizhuangIndex), VALUE(currentdianjinNum), VALUE(leftSuanguaTimes, 500),
      VALUE(leftDushiTimes, 5000), VALUE(kuaisuTiaozhanTequan), VALUE(kuaisuBossTequan),
      VALUE(chuansongMapID), VALUE(pozb), VALUE(isGetxinshouCDKEY), VALUE(diamondCost),
      VALUE(isShuaxinTiaozhan), VALUE(zhuanshengCharacterId), VALUE(zstiaozhanTimes),
      VALUE(yuanzhuTimes), VALUE(fenjieTimesToday), VALUE(ronglianTimesToday),
      VALUE(currentZhuzaiId, 4001), VALUE(zhuzaiTiaozhanTimes), VALUE(serverVersion),
      VALUE(xiayiValue), VALUE(xiayiLv, 1), VALUE(doubleDropRate), VALUE(isAotoUpgrade, 1),
      VALUE(tumoLingjiangTimes, 3), VALUE(qishu01times), VALUE(qishu02times), VALUE(qishu03times),
      VALUE(qishu04times), VALUE(qishu05times), VALUE(qishuIndex, 1), VALUE(dazaozhenwuqi),
      VALUE(dazaozhenshouzhuo), VALUE(dazaozhenjiezhi), VALUE(qishuyinshiPro),
      VALUE(todayChengHeHongTimes), VALUE(isCanwuing));
#undef VALUE
  return all;
}

namespace {

void WholePoints(const std::string& text, float& value) {
  value = float(std::trunc(config::Decimal(text)));
}
void WholeNumber(const std::string& text, int64_t& value) {
  value = Truncate<int64_t>(config::Decimal(text));
}

// Convert the flags that tell which skills a character uses in fights to a saved text, and back.
std::string Locks(const std::array<bool, 5>& locks) {
  return saved::ToText(std::vector<int>(locks.begin(), locks.end()));
}
void ReadLocks(const std::string& text, std::array<bool, 5>& locks) {
  if (text.empty()) return;
  const auto numbers = config::Ints(text);
  for (size_t i = 0; i < std::min(numbers.size(), locks.size()); ++i) locks[i] = numbers[i] != 0;
}

std::string Ids(const std::vector<const PassiveSkillData*>& skills) {
  std::vector<int> ids;
  for (const PassiveSkillData* skill : skills) ids.push_back(skill->id);
  return saved::ToText(ids);
}
void ReadIds(const std::string& text, std::vector<const PassiveSkillData*>& skills) {
  std::vector<int> ids;
  saved::FromText(text, ids);
  skills.clear();
  for (int id : ids) skills.push_back(&PlayerInfoManager::_instance->passiveSkillData[id]);
}

const saved::SavedList<CharacterData> characters{
    "characterData",
    &CharacterData::id,
    {FIELD(id),
     FIELD(pos),
     FIELD(lv),
     FIELD_AS(saved::ToText, WholeNumber, exp),
     FIELD(skillPoint, "0"),
     FIELD(jinhuaLv, "0"),
     FIELD(zhuanshengLv, "0"),
     FIELD_AS(saved::ToText, WholePoints, tianjiHp, "-1"),
     FIELD_AS(saved::ToText, WholePoints, tianjiMp, "-1"),
     FIELD(tianjiPos, "0"),
     FIELD(daotaiExp, "0"),
     FIELD(daotaiLv, "1"),
     FIELD(daotaiLingqi, "0"),
     FIELD(daotaiFanhuiLingqi, "0"),
     FIELD(daotaiGuijieLv, "1"),
     FIELD(daotaiGuijieTimes, "0"),
     FIELD_AS(Locks, ReadLocks, suodingArray, ""),
     FIELD_AS(Ids, ReadIds, daotaiProIds, ""),
     FIELD(daotaiProNums, ""),
     FIELD(daotaiShentongIds, "")}};

std::string FileOf(const std::string& name) {
  return NetManager::_instance->android_path + name + ".txt";
}

std::string ValueIn(const Json& rows, const char* name) {
  for (const Json& row : rows)
    if (row.at("dataName") == name) return TextOf(row.at("value"));
  throw std::runtime_error(fmt::format("there is no \"{}\"", name));
}

}  // namespace

// Reads the player's values and characters. `record`, the saved game, is null for a new player.
void PlayerInfoManager::ReadPlayer(const Json* record) {
  for (const Kept& value : Kept::All()) value.Read(*this, record);
  if (!record) Try("a new player", [this] { LoadPlayerData("InstantiateData/playerData"); });
  RepairValues();
  // The next save takes these two from NetManager.
  NetManager::_instance->dataSaveTime = dataSaveTime;
  NetManager::_instance->dataSaveTime02 = dataSaveTime02;
  if (record && record->contains(characters.name) && !saved::IsEmpty(record->at(characters.name)))
    ReadCharacters(record->at(characters.name));
  if (!characterData.contains(CharacterData::mainCharacter))
    Try("the first characters", [&] { ReadCharacters(RowsOf("InstantiateData/characterData")); });
}

// Replaces values that aren't valid: levels and ids of 0, fractions of hit points, an empty time.
void PlayerInfoManager::RepairValues() {
  if (vipLv == 0) vipLv = 1;
  if (dramaId == 0) dramaId = 1001;  // the first one
  xiayiLv = std::max(1, xiayiLv);
  for (float* hp : {&hpPos01, &hpPos02, &hpPos03}) *hp = std::trunc(*hp);
  if (dataSaveTime02.empty()) {
    dataSaveTime02 = "0";
    Log::Info("offline game: dataSaveTime02 出错了=0");
  }
}

// If one value of a character is damaged, the others are still read.
void PlayerInfoManager::ReadCharacters(const Json& entries) {
  for (const Json& entry : entries) {
    auto character = std::make_shared<CharacterData>();
    for (const auto& field : characters.fields)
      Try(characters.name, [&] { saved::Read(*character, entry, {field}); });
    if (character->id != 0) characterData[character->id] = character;
  }
}

Json PlayerInfoManager::WritePlayer() const {
  Json record;
  for (const Kept& value : Kept::All()) record[value.name] = value.Write(*this);
  if (!specialAccount.empty() && account == specialAccount) record["power"] = 10000;
  saved::Write(record, characters, characterData);
  return record;
}

constexpr int withToast = 1;  // a value of `manner`

// Saves the game. Shows a toast if that fails and, if `manner` is withToast, also if it works.
bool PlayerInfoManager::SaveData(int manner) {
  try {
    SaveAllData(manner);
    return true;
  } catch (const std::exception& fault) {
    Log::Error("the offline game can't be saved: {}", fault.what());
    MessageManger::Show("保存数据出错了");
    return false;
  }
}

// Saves the game and the account, or throws. Each old file stays until the new one is complete.
void PlayerInfoManager::SaveAllData(int manner) {
  NetManager& service = *NetManager::_instance;
  if (service._id != account) throw std::runtime_error("another account is logged in");
  ComputTotalPower();
  dataSaveTime = service.dataSaveTime;
  dataSaveTime02 = service.dataSaveTime02;
  Json record = WritePlayer();
  WriteProgress(record);
  if (!service.SaveAllDataToLoaclTxt("allDataLocalInfo", record))
    throw std::runtime_error("the save file can't be written");
  SaveAccountInfo(record.dump());  // the format of the account file includes a copy of the game
  service.allData = std::make_shared<Json>(std::move(record));
  if (manner == withToast) Tell("数据初始化成功");  // the game's text for a saved game
}

// Writes the player's login and the whole saved game (`record`) to the account file.
void PlayerInfoManager::SaveAccountInfo(const std::string& record) const {
  const NetManager& service = *NetManager::_instance;
  auto& rows = LocalCacheData::AccountInfo;
  rows["uid"] = service._uid;
  rows["mtkey"] = LocalCacheData::Protect(service._mtkey);
  rows["skey"] = LocalCacheData::Protect(service._skey);
  rows["allData"] = record;
  rows["isShebeiDenglu"] = saved::ToText(service.isShebeiDenglu);
  rows["serverIndex"] = service.serverIndex;
  if (!LocalCacheData::SaveAccountInfo()) throw std::runtime_error("no account file");
}

void PlayerInfoManager::DeleteChongzhiLocalData() {
  for (const std::string& name : {FileOf(account + "shopBuyTimesData"),
                                  FileOf(account + "allDataLocalInfo"), FileOf("localSettings")})
    std::filesystem::remove(name);
  NetManager::_instance->allData.reset();
  if (LocalCacheData::AccountInfo.erase("allData")) LocalCacheData::SaveAccountInfo();
}

// --- Small files ---

// Reads one of the player's four small files. A missing one is made from that of the client.
void PlayerInfoManager::ReadServerData(const std::string& txtName) {
  using M = PlayerInfoManager;
  const std::string file = FileOf(txtName);
  const bool exists = Files::Read(file).has_value();
  const auto read = [&](const char* name, auto load, auto save) {
    if (txtName != name) return;
    (this->*load)(exists ? file : "InstantiateData/" + txtName);
    if (!exists) (this->*save)(file);
  };
  read("localSettings", &M::LoadLocalSettings, &M::SaveLocalSettings);
  read("playerData", &M::LoadPlayerData, &M::SavePlayerData);
  read("characterData", &M::LoadCharacterData, &M::SaveCharacterData);
  read("fubenListData", &M::LoadFubenListData, &M::SaveFubenListData);
}

void PlayerInfoManager::LoadLocalSettings(const std::string& filePath) {
  isVolumnOpen = ValueIn(RowsOf(filePath), "isVolumnOpen") != "0";
}
bool PlayerInfoManager::SaveLocalSettings(const std::string& path) {
  return Files::Write(path, "dataName\tvalue\nisVolumnOpen\t" + saved::ToText(isVolumnOpen) + "\n");
}

void PlayerInfoManager::LoadPlayerData(const std::string& filePath) {
  const Json rows = RowsOf(filePath);
  Json values;
  for (const Kept& value : Kept::First())
    values[value.name] = ValueIn(rows, value.NameInFile().c_str());
  for (const Kept& value : Kept::First()) value.Read(*this, &values);
}

bool PlayerInfoManager::SavePlayerData(const std::string& filePath) {
  std::string text = "dataName\tvalue\n";
  for (const Kept& value : Kept::First())
    text += fmt::format("{}\t{}\n", value.NameInFile(), TextOf(value.Write(*this)));
  return Files::Write(filePath, text);
}

void PlayerInfoManager::LoadCharacterData(const std::string& filePath) {
  const Json rows = RowsOf(filePath);
  characterData.clear();
  ReadCharacters(rows);
}
bool PlayerInfoManager::SaveCharacterData(const std::string& filePath) {
  const auto& all = characters.fields;
  return saved::WriteRows(filePath, {all.begin(), all.begin() + 4}, characterData);
}

bool PlayerInfoManager::ReadLinshiDataInfoForGameRead(const std::string& txtName) {
  const std::string file = FileOf(txtName);
  if (!Files::Read(file)) return false;
  NetManager::_instance->leaveTime = config::Int(ValueIn(RowsOf(file), "leaveTime"));
  return true;
}
