// Converts a player's saved data from an earlier version of the game.

#include "config/columns.h"
#include "engine/Log.h"
#include "http/AccountReply.h"
#include "http/oldsaves.h"
#include "player/PlayerInfoForSocket.h"
#include "protocol/arts.h"
#include "protocol/fields.h"

using namespace GameServerMessage;

namespace {

using json = nlohmann::json;

// Returns a number that may be written as a text, or 0 if it is missing.
int64_t NumberOf(const json& part, std::string_view key) {
  const std::string text = AccountReply::TextOf(part, key);
  constexpr double most = 9e18;
  if (text.find_first_of(".eE") != std::string::npos)  // such as 2E+07
    return static_cast<int64_t>(std::clamp(config::Decimal(text), -most, most));
  return text.empty() ? 0 : config::Long(text);
}

bool IsSet(const json& part, std::string_view key) {
  return AccountReply::TextOf(part, key) == "1";
}

// Reads a list of numbers. A save has it as a JSON list or as a text.
std::vector<int32_t> ListOf(const json& part, std::string_view key) {
  std::vector<int32_t> numbers;
  const auto value = part.find(std::string(key));
  if (value == part.end()) return numbers;
  if (value->is_array()) {
    for (const json& number : *value) numbers.push_back(config::Int(AccountReply::TextOf(number)));
    return numbers;
  }
  const std::string text = AccountReply::TextOf(*value);  // such as "1#2#3"
  for (const std::string_view piece : config::Split(text))
    if (const std::string_view digits = config::Trim(piece); !digits.empty())
      numbers.push_back(config::Int(digits));
  return numbers;
}

int32_t Narrow(int64_t number) {
  return static_cast<int32_t>(std::clamp<int64_t>(number, INT32_MIN, INT32_MAX));
}

// Copies the named fields from a save. With the fields "lv configID=id", the record's lv is read
// from the save's "lv", and its configID from the save's "id".
template <class Record>
void Take(Record& record, const json& part, std::string_view fields) {
  for (const std::string_view entry : config::Split(fields, ' ')) {
    const size_t sign = entry.find('=');
    const std::string_view name = entry.substr(0, sign),
                           key = sign == entry.npos ? entry : entry.substr(sign + 1);
    const auto field = std::ranges::find(Record::schema.fields, name, &wire::Field::name);
    if (field == Record::schema.fields.end())
      throw std::logic_error(fmt::format("a record has no {}", name));
    char* place = reinterpret_cast<char*>(&record) + field->offset;
    if (field->list) {  // all lists that are read here contain 32-bit numbers
      for (const int32_t number : ListOf(part, key))
        *static_cast<int32_t*>(field->list->grow(place, 1)) = number;
    } else if (field->kind == wire::Field::Bool) {
      *reinterpret_cast<bool*>(place) = IsSet(part, key);
    } else if (field->kind == wire::Field::String) {
      *reinterpret_cast<std::string*>(place) = AccountReply::TextOf(part, key);
    } else if (field->kind == wire::Field::Int64) {
      *reinterpret_cast<int64_t*>(place) = NumberOf(part, key);
    } else {  // all other fields that are read here are Int32 or Enum
      *reinterpret_cast<int32_t*>(place) = Narrow(NumberOf(part, key));
    }
  }
}

// Calls `work` for each element of a list. Damaged elements are logged and skipped.
template <class Work>
void ForEach(const json& save, const char* list, Work work) {
  const auto parts = save.find(list);
  if (parts == save.end() || !parts->is_array()) return;
  for (const json& part : *parts) try {
      work(part);
    } catch (const std::exception& fault) {
      Log::Warning("{} of an old save: {}", list, fault.what());
    }
}

// Reads a list of records. Take() explains how `fields` names the fields of a record.
template <class Record>
std::vector<Record> ListOfRecords(const json& save, const char* list, std::string_view fields) {
  std::vector<Record> records;
  ForEach(save, list, [&](const json& part) {
    Record record;
    Take(record, part, fields);
    records.push_back(std::move(record));
  });
  return records;
}

constexpr std::string_view valuesOfRole =
    "coin diamond exp mapID inventoryNumMax lianhuaValue vipExp leijidengluDays fubenBuyTimes "
    "saodangBuyTimes tiaozhanBuyTimes shenbingDropRatePro chongzhizuanshi jingjieLevel "
    "jingjieCurrentXiuwei dazaoFreeShuaxinTimes lianxuqiandaoDays leijiqiandaoDays yuekaLeftDays "
    "wencaiValue kezhanFreeTimes currentChosenBiguanid rumengTimes sexIndex dramaId addHuihe "
    "addSpeed bosstequan tiaozhanTequan jiyuan menpaiMeetNum baoguiIndex chushengIndex menpaiId "
    "menpaiWeiwang mingshengValue menpaiGongxian lianhuaToRedAddRate xiyouDropRatePro "
    "zhuanpanIndex currentdianjinNum kuaisuTiaozhanTequan chuansongMapID zhuanshengCharacterId "
    "zstiaozhanTimes yuanzhuTimes currentZhuzaiId zhuzaiTiaozhanTimes xiayiValue xiayiLv "
    "doubleDropRate qishu01times qishu02times qishu03times qishu04times qishu05times qishuIndex "
    "qishuyinshiPro isTodayQiandao isTodayMobai isCanwuing";

// Reads the player's values. "ActorLevel=level" reads ActorLevel from the save's "level".
RoleInfo ReadRole(const json& save) {
  RoleInfo role;
  role.UserID = PlayerInfoForSocket::_instance->userID;
  role.ActorID = PlayerInfoForSocket::_instance->actorID;
  Take(role, save,
       "ActorLevel=level VipLevel=vipLv SelfBossAtkTimes=slefBossAtkTimes "
       "SelfBossBuyTimes=slefBossBuyTimes ActorName=playername");
  // The other values have the same name in the save, but with a small letter at the beginning.
  for (const std::string_view key : config::Split(valuesOfRole, ' ')) {
    std::string name(key);
    name[0] = static_cast<char>(std::toupper(name[0]));
    Take(role, save, name + "=" + std::string(key));
  }
  return role;
}

// The fields that equipment and treasures have in common, whether they are worn or in the bag.
const std::string gearFields =
    "index configID=inventoryID isDressed isSuoding strengthLevel strengthMax specialSkillLv "
    "specialSkillExp specialSkillIDs chongzhuExtraProid chongzhuTimes qianmingTimes extraProIDs "
    "extraProValues cuilianTimes=currentCuilianTimes";

// Adds what the characters wear. A piece's index is the wearer's id and two digits for the slot.
void ReadWornEquipment(const json& save, std::vector<CharTotalData>& characters) {
  ForEach(save, "equipInCharacterItemData", [&](const json& part) {
    constexpr int64_t twoDigits = 100;
    EquipInCharData worn;
    Take(worn, part, gearFields + " holes holeIDs");
    const int64_t slot = worn.index % twoDigits, wearer = worn.index / twoDigits;
    if (slot == 0) return;  // slots are counted from 1, so this isn't worn
    if (const auto treasure = part.find("magicWeaponItem"); treasure != part.end())
      Take(worn, *treasure,
           "exp lv magicSkillLocalLevel singleProLimit xiangxingIndex playerName "
           "groupTimesArray startProArray abilityArray");
    if (const auto partOfTreasure = part.find("magicWeaponPartItem"); partOfTreasure != part.end())
      Take(worn, *partOfTreasure, "extraProIDs extraProValues");
    for (CharTotalData& character : characters)
      if (character.mainData->configID == wearer) character.equips.push_back(worn);
  });
}

// Reads the player's characters. "configID=id" reads a character's configID from the save's "id".
std::vector<CharTotalData> ReadCharacters(const json& save) {
  std::vector<CharTotalData> characters;
  ForEach(save, "characterData", [&](const json& part) {
    CharMainData data;
    Take(data, part,
         "configID=id pos lv exp daotaiExp daotaiGuijieLv daotaiGuijieTimes daotaiLv "
         "daotaiLingqi daotaiFanhuiLingqi tianjiPos tianjiHp tianjiMp skillPoint jinhuaLv "
         "zhuanshengLv suodingArray daotaiProIds daotaiProNums daotaiShentongIds");
    constexpr int32_t firstLimit = 30, levelsPerEvolution = 20;
    data.lvMax = data.jinhuaLv * levelsPerEvolution + firstLimit;
    characters.emplace_back().mainData = std::move(data);
  });
  ReadWornEquipment(save, characters);
  return characters;
}

// Reads the player's bags. "configID=inventoryID" reads an item's configID from "inventoryID".
TocPackageAll ReadBag(const json& save) {
  TocPackageAll bag;
  bag.Equips =
      ListOfRecords<EquipInfo>(save, "inventoryItemDataList", gearFields + " count holes holeIDs");
  bag.Items = ListOfRecords<PackageItemInfo>(save, "daojuItemList", "configID=inventoryID count");
  bag.BaoShis =
      ListOfRecords<PackageItemInfo>(save, "baoshiItemList", "index configID=inventoryID count");
  bag.MagicWeapons =
      ListOfRecords<MagicWeaponInfo>(save, "magicWeaponItemList", gearFields + " count");
  // Equipment that is worn was already added to its character.
  std::erase_if(bag.Equips, [](const EquipInfo& piece) { return piece.isDressed; });
  std::erase_if(bag.MagicWeapons, [](const MagicWeaponInfo& piece) { return piece.isDressed; });
  return bag;
}

}  // namespace

// Converts a save of the game's old version to the request that restores it on the server.
// "id bFlag=isFinished" reads a record's id from the save's "id", and its bFlag from "isFinished".
TosSetActorInfo OldSaves::ReadOldSave(const json& save) {
  TosSetActorInfo role;
  role.playerInfos = ReadRole(save);
  role.charInfos = ReadCharacters(save);
  role.packageInfos = ReadBag(save);
  role.boxInfos = ListOfRecords<BoxInfo>(save, "getTreasureItemList", "id bFlag=isFinished");
  role.kezhanInfos = ListOfRecords<KeZhanInfoData>(save, "kezhanItem", "id times");
  role.shopInfos = ListOfRecords<ShopInfo>(save, "shopBuyTimesData",
                                           "id everyDayCount=dayTimes totalDayCount=foreverTimes");
  constexpr int32_t fashion = 101;
  if (IsSet(save, "shizhuangActive"))
    role.shizhuangInfos = {{.id = fashion, .bActive = true, .bDress = true}};
  ForEach(save, "chenghaoItem", [&](const json& part) {
    // Unlike elsewhere in a save, every value except 0 counts as true in this list.
    const auto has = [&](const char* key) { return AccountReply::TextOf(part, key) != "0"; };
    role.chenghaoInfos.push_back({.id = Narrow(NumberOf(part, "id")),
                                  .bActive = has("isActive"),
                                  .bDress = has("isDressd")});
  });
  // In these saves, param1 is the state of a task, and step is how much of it the player has done.
  role.taskInfos =
      ListOfRecords<TaskInfo>(save, "taskItemDic", "taskID=id status=param1 value=step");
  return role;
}
