// Reads and writes bags and worn equipment in the offline version's save file.
#include "config/NetManager.h"
#include "config/ability.h"
#include "config/magicweapon.h"
#include "player/CharacterData.h"
#include "spare/localdb/PlayerInfoManager.h"
#include "spare/localdb/localplaces.h"
#include "spare/localdb/saved.h"

using saved::Json;

namespace {

std::string OrZero(const std::vector<int>& numbers) {
  return numbers.empty() ? "0" : saved::ToText(numbers);
}
void ReadFlag(const std::string& text, bool& flag) {
  flag = text == "1";
}
void ReadNumbers(const std::string& text, std::vector<int>& numbers) {
  saved::FromText(text, numbers);
}
#define FLAG(field, ...) FIELD_AS(saved::ToText, ReadFlag, field, __VA_ARGS__)
#define NUMBERS(field) FIELD_AS(OrZero, ReadNumbers, field)

using Fields = saved::Fields<InventoryItem>;

Fields operator+(Fields fields, const Fields& more) {
  fields.insert(fields.end(), more.begin(), more.end());
  return fields;
}

const Fields stack{
    FIELD(index),
    FIELD(count),
    {"inventoryID", [](const auto& item) { return std::to_string(item.invetory->id); },
     [](auto& item, const std::string& id) {
       item.invetory = &PlayerInfoManager::_instance->inventory[config::Int(id)];
     }}};
const Fields reforged{FIELD(chongzhuTimes, "0"), FIELD(chongzhuExtraProid, "0")};
const Fields gear{FLAG(isSuoding, "0"), NUMBERS(extraProIDs), NUMBERS(extraProValues),
                  FIELD(strengthLevel), FIELD(strengthMax),   FIELD(holes),
                  NUMBERS(holeIDs)};
const Fields inscribed{FIELD(specialSkillLv), FIELD(specialSkillExp), FIELD(specialSkillIDs)};
const Fields worked{FIELD(qianmingTimes, "0"), FIELD(currentCuilianTimes, "0")};
const Fields worn{FLAG(isDressed)};

const Fields offered = stack + reforged + worn + gear + inscribed;
const Fields equipment = offered + worked;
const Fields treasure = stack + reforged + worn + inscribed +
                        Fields{FIELD(strengthLevel), FIELD(currentCuilianTimes, "0")};

const saved::Fields<MagicWeaopnItem> ofTreasure{FIELD(exp), FIELD(lv), FIELD(magicSkillLocalLevel),
                                                FIELD(singleProLimit)};

// Writes the values that only treasures and their parts have.
void WriteTreasure(Json& entry, const InventoryItem& item) {
  if (const auto& own = item.magicWeaponItem) {
    Json& object = entry["magicWeaponItem"] = saved::Write(*own, ofTreasure);
    object["groupTimesArray"] = own->groupTimesArray;
    object["startProArray"] = own->startProArray;
    object["abilityArray"] = own->AbilityIDArray();
    object["xiangxingIndex"] = std::to_string(own->xiangxingIndex);
    object["playerName"] = own->playerName;
  }
  if (const auto& own = item.magicWeaponPartItem)
    entry["magicWeaponPartItem"] = {{"extraProIDs", own->extraProIDs},
                                    {"extraProValues", own->extraProValues}};
}

std::vector<int> Numbers(const Json& list) {
  std::vector<int> numbers;
  for (const Json& number : list) numbers.push_back(config::Int(saved::TextOf(number)));
  return numbers;
}

// Reads what only treasures and their parts have. For other items it does nothing.
void ReadTreasure(InventoryItem& item, const Json& entry) {
  const PlayerInfoManager& game = OfflineGame();
  if (item.invetory->InventoryType == InventoryType::MagicWeapon) {
    item.magicWeaponItem = std::make_shared<MagicWeaopnItem>();
    MagicWeaopnItem& own = *item.magicWeaponItem;
    own.magicWeapon = &game.magicWeapon[item.invetory->id];
    if (!entry.contains("magicWeaponItem")) return;
    const Json& object = entry["magicWeaponItem"];
    saved::Read(own, object, ofTreasure);
    own.groupTimesArray = Numbers(object.at("groupTimesArray"));
    own.startProArray = Numbers(object.at("startProArray"));
    for (int id : Numbers(object.at("abilityArray")))
      own.abilityArray.push_back(&game.abilityData[id]);
    own.xiangxingIndex = config::Int(saved::TextOf(object.at("xiangxingIndex")));
    own.playerName = saved::TextOf(object.at("playerName"));
  } else if (item.invetory->InventoryType == InventoryType::MagicWeaponPart) {
    item.magicWeaponPartItem = std::make_shared<MagicWeaponPartItem>();
    MagicWeaponPartItem& own = *item.magicWeaponPartItem;
    own.magicweaponPart = &game.magicWeaponPart[item.invetory->id];
    if (!entry.contains("magicWeaponPartItem")) return;
    own.extraProIDs = Numbers(entry["magicWeaponPartItem"].at("extraProIDs"));
    own.extraProValues = Numbers(entry["magicWeaponPartItem"].at("extraProValues"));
    own.extraProIDs.resize(2);
    own.extraProValues.resize(2);
  }
}

// The columns of the text files for items. lineOfBag is for items in the bag, and lineOfWorn is for
// equipment that a character wears.
const Fields ofGear = worn + Fields{NUMBERS(extraProIDs), NUMBERS(extraProValues),
                                    FIELD(strengthLevel), FIELD(strengthMax),
                                    FIELD(holes),         FIELD(holeIDs)};
const Fields lineOfBag = stack + ofGear;
const Fields lineOfWorn = Fields{stack[0], stack[2]} + ofGear;

Shared<InventoryItem> ReadItem(const Json& entry, const Fields& fields) {
  auto item = std::make_shared<InventoryItem>();
  saved::Read(*item, entry, fields);
  ReadTreasure(*item, entry);
  return item;
}

struct Bag {
  const char* name;
  std::vector<Shared<InventoryItem>> PlayerInfoManager::*items;
  const Fields& fields;
};

// The bags in the order of the save file. Each has its name in the file, and the fields that the
// file contains for its items.
const Bag bags[] = {
    {"dazaoEquipItemList", &PlayerInfoManager::dazaoEquipItemList, offered},
    {"inventoryItemDataList", &PlayerInfoManager::inventoryItemlist, equipment},
    {"magicWeaponItemList", &PlayerInfoManager::magicWeaponItemList, treasure},
    {"daojuItemList", &PlayerInfoManager::daojuItemList, stack},
    {"baoshiItemList", &PlayerInfoManager::baoshiItemList, stack},
};
constexpr const char* wornItems = "equipInCharacterItemData";

}  // namespace

// Items that can't be read are kept in unknownItems and saved again, because a later version of the
// game may know them.
void PlayerInfoManager::ReadItems(const Json* record) {
  const auto readList = [&](const char* name, auto keep) {
    if (!record || !record->contains(name) || saved::IsEmpty(record->at(name))) return;
    Json unknown = Json::array();
    for (const Json& entry : record->at(name)) {
      try {
        keep(entry);
      } catch (const std::exception& fault) {
        Log::Error("{}: {}", name, fault.what());
        unknown.push_back(entry);
      }
    }
    if (!unknown.empty()) unknownItems[name] = unknown.dump();
  };
  for (const Bag& bag : bags)
    readList(bag.name, [&](const Json& entry) {
      const auto item = ReadItem(entry, bag.fields);
      if (!item->isDressed) (this->*bag.items).push_back(item);
    });
  readList(wornItems, [&](const Json& entry) {
    const int slot = config::Int(saved::TextOf(entry.at("index"))) % slotsPerHero;
    if (slot == 0) return;  // the slots have the numbers from 1 on
    Json complete = entry;
    complete["count"] = "1";  // isn't saved, because only one piece fits in a slot
    Wear(*ReadItem(complete, equipment));
  });
}

// Lets a character wear the item. Both the character and the slot follow from the item's index,
// which is hero × 100 + slot.
void PlayerInfoManager::Wear(const InventoryItem& item) {
  auto worn = std::make_shared<EquipInCharacterItemData>();
  worn->index = int(item.index);
  worn->inventoryID = item.invetory->id;
  worn->it = std::make_shared<InventoryItem>(item);
  worn->it->index = 0;
  worn->it->count = 1;
  equipInCharacterItemData[worn->index] = worn;
}

// Adds the player's items to the saved game, also those that this version doesn't know.
void PlayerInfoManager::WriteItems(Json& record) const {
  const auto write = [&](const char* name, Json entries) {
    if (const auto unknown = unknownItems.find(name); unknown != unknownItems.end())
      for (Json& entry : Json::parse(unknown->second)) entries.push_back(std::move(entry));
    record[name] = entries.empty() ? Json(saved::emptyList) : std::move(entries);
  };
  for (const Bag& bag : bags) {
    Json entries = Json::array();
    for (const auto& item : this->*bag.items)
      WriteTreasure(entries.emplace_back(saved::Write(*item, bag.fields)), *item);
    write(bag.name, std::move(entries));
  }
  Json entries = Json::array();
  for (const auto& [key, worn] : equipInCharacterItemData) {
    Json& entry = entries.emplace_back(saved::Write(*worn->it, equipment));
    entry["index"] = std::to_string(key);
    entry.erase("count");  // always 1
    WriteTreasure(entry, *worn->it);
  }
  write(wornItems, std::move(entries));
}

// --- Equipment in text files ---

// In the file, the items are numbered from 1 on, in their order in the bag.
bool PlayerInfoManager::SaveInventoryItemListData(const std::string& filePath) {
  Items lines;
  for (const auto& item : inventoryItemlist) {
    lines.push_back(std::make_shared<InventoryItem>(*item));
    lines.back()->index = int64_t(lines.size());
  }
  return saved::WriteRows(filePath, lineOfBag, lines);
}

// The key of a worn item says who wears it in which slot. In the file, it is in the column `index`.
bool PlayerInfoManager::SaveEquipInCharacterItemData(const std::string& filePath) {
  Items lines;
  for (const auto& [key, worn] : equipInCharacterItemData) {
    lines.push_back(std::make_shared<InventoryItem>(*worn->it));
    lines.back()->index = key;
  }
  return saved::WriteRows(filePath, lineOfWorn, lines);
}

namespace {

// Reads the items of a text file. Lines that can't be read are skipped.
void ReadLines(const std::string& txtName, const Fields& fields, auto clear, auto keep) {
  const std::string path = NetManager::_instance->android_path + txtName + ".txt";
  if (!Files::Read(path)) return Log::Info("没有读取到数据！");
  const Json lines = saved::RowsOf(path);
  clear();
  ApplyEach(lines, txtName.c_str(), [&](const Json& line) { keep(ReadItem(line, fields)); });
}

}  // namespace

void PlayerInfoManager::ReadInventoryItemList(const std::string& txtName) {
  ReadLines(
      txtName, lineOfBag, [] {},
      [this](const auto& item) {
        if (!item->isDressed) inventoryItemlist.push_back(item);
      });
}

void PlayerInfoManager::ReadEquipCharacterItemData(const std::string& txtName) {
  ReadLines(
      txtName, lineOfWorn, [this] { equipInCharacterItemData.clear(); },
      [this](const auto& item) { Wear(*item); });
}
