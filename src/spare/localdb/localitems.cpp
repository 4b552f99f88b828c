// Reads and writes bags and worn equipment in the offline version's save file.
#include "config/NetManager.h"
#include "player/CharacterData.h"
#include "spare/localdb/PlayerInfoManager.h"
#include "spare/localdb/localplaces.h"
#include "spare/localdb/saved.h"

using saved::Json;

namespace {

std::string OrZero(const std::vector<int>& numbers) {
  return numbers.empty() ? "0" : saved::ToText(numbers);
}
void ReadNumbers(const std::string& text, std::vector<int>& numbers) {
  saved::FromText(text, numbers);
}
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

// Writes the values that only treasures and their parts have, in the order of the save file. Lists
// are arrays of numbers there, and all other values are texts.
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

// Reads the values that only treasures have. If the file lacks them, they keep their defaults.
void ReadTreasure(InventoryItem& item, const Json& entry) {
  const PlayerInfoManager& game = OfflineGame();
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
}

// Reads the hidden properties of a treasure's part. There are always two, and 0 stands for none.
void ReadPart(InventoryItem& item, const Json& entry) {
  constexpr size_t hiddenProperties = 2;
  item.magicWeaponPartItem = std::make_shared<MagicWeaponPartItem>();
  MagicWeaponPartItem& own = *item.magicWeaponPartItem;
  own.magicweaponPart = &OfflineGame().magicWeaponPart[item.invetory->id];
  if (!entry.contains("magicWeaponPartItem")) return;
  own.extraProIDs = Numbers(entry["magicWeaponPartItem"].at("extraProIDs"));
  own.extraProValues = Numbers(entry["magicWeaponPartItem"].at("extraProValues"));
  own.extraProIDs.resize(hiddenProperties);
  own.extraProValues.resize(hiddenProperties);
}

// The columns of the text files for items in the bag (lineOfBag) and for worn ones (lineOfWorn).
const Fields ofGear = worn + Fields{NUMBERS(extraProIDs), NUMBERS(extraProValues),
                                    FIELD(strengthLevel), FIELD(strengthMax),
                                    FIELD(holes),         FIELD(holeIDs)};
const Fields lineOfBag = stack + ofGear;
const Fields lineOfWorn = Fields{stack[0], stack[2]} + ofGear;

Shared<InventoryItem> ReadItem(const Json& entry, const Fields& fields) {
  auto item = std::make_shared<InventoryItem>();
  saved::Read(*item, entry, fields);
  const InventoryType type = item->invetory->InventoryType;
  if (type == InventoryType::MagicWeapon) ReadTreasure(*item, entry);
  if (type == InventoryType::MagicWeaponPart) ReadPart(*item, entry);
  return item;
}

// Reads the items of a text file. Lines that can't be read are skipped.
void ReadLines(const std::string& txtName, const Fields& fields, auto clear, auto keep) {
  const std::string path = NetManager::_instance->android_path + txtName + ".txt";
  if (!Files::Read(path)) return Log::Info("没有读取到数据！");
  const Json lines = saved::RowsOf(path);
  clear();
  ApplyEach(lines, txtName.c_str(), [&](const Json& line) { keep(ReadItem(line, fields)); });
}

struct Bag {
  const char* name;
  std::vector<Shared<InventoryItem>> PlayerInfoManager::*items;
  const Fields& fields;
};

// The bags in the order of the save file, with the fields that it contains for their items.
const Bag bags[] = {
    {"dazaoEquipItemList", &PlayerInfoManager::dazaoEquipItemList, offered},
    {"inventoryItemDataList", &PlayerInfoManager::inventoryItemlist, equipment},
    {"magicWeaponItemList", &PlayerInfoManager::magicWeaponItemList, treasure},
    {"daojuItemList", &PlayerInfoManager::daojuItemList, stack},
    {"baoshiItemList", &PlayerInfoManager::baoshiItemList, stack},
};
constexpr const char* wornItems = "equipInCharacterItemData";

}  // namespace

// Reads a list of items from the saved game, and calls `add` for each of them. Items that can't be
// read are kept in unknownItems and saved again, because a later version of the game may know them.
void PlayerInfoManager::ReadItemList(const Json* record, const char* name,
                                     const std::function<void(const Json&)>& add) {
  if (!record || !record->contains(name) || saved::IsEmpty(record->at(name))) return;
  Json unknown = Json::array();
  for (const Json& entry : record->at(name)) {
    try {
      add(entry);
    } catch (const std::exception& fault) {
      Log::Error("{}: {}", name, fault.what());
      unknown.push_back(entry);
    }
  }
  if (!unknown.empty()) unknownItems[name] = unknown.dump();
}

// Reads the items in the player's bags, and those that his characters wear.
void PlayerInfoManager::ReadItems(const Json* record) {
  for (const Bag& bag : bags)
    ReadItemList(record, bag.name, [&](const Json& entry) {
      const auto item = ReadItem(entry, bag.fields);
      const bool isInOtherList = item->isDressed;  // in the list wornItems
      if (!isInOtherList) (this->*bag.items).push_back(item);
    });
  ReadItemList(record, wornItems, [&](const Json& entry) {
    // The index is hero × 100 + slot. The slots are numbered from 1, so 0 isn't valid.
    const int slot = config::Int(saved::TextOf(entry.at("index"))) % slotsPerHero;
    if (slot == 0) return;
    Json complete = entry;
    complete["count"] = "1";  // isn't saved, because only one piece fits in a slot
    Wear(*ReadItem(complete, equipment));
  });
}

// Lets a character wear an item from a file. There, the item's index says who wears it and in which
// slot: it is hero × 100 + slot. In the game, the record of the worn item has this number.
void PlayerInfoManager::Wear(const InventoryItem& item) {
  const int heroAndSlot = int(item.index);
  auto worn = std::make_shared<EquipInCharacterItemData>();
  worn->index = heroAndSlot;
  worn->inventoryID = item.invetory->id;
  worn->it = std::make_shared<InventoryItem>(item);
  worn->it->index = 0;  // the item itself needs it no more
  worn->it->count = 1;
  equipInCharacterItemData[heroAndSlot] = worn;
}

// Adds a list of items to the saved game, with those that this version doesn't know.
void PlayerInfoManager::WriteItemList(Json& record, const char* name, Json entries) const {
  if (const auto unknown = unknownItems.find(name); unknown != unknownItems.end())
    for (Json& entry : Json::parse(unknown->second)) entries.push_back(std::move(entry));
  record[name] = entries.empty() ? Json(saved::emptyList) : std::move(entries);
}

// Adds the items in the player's bags to the saved game, and those that his characters wear.
void PlayerInfoManager::WriteItems(Json& record) const {
  for (const Bag& bag : bags) {
    Json entries = Json::array();
    for (const auto& item : this->*bag.items)
      WriteTreasure(entries.emplace_back(saved::Write(*item, bag.fields)), *item);
    WriteItemList(record, bag.name, std::move(entries));
  }
  Json entries = Json::array();
  for (const auto& [key, worn] : equipInCharacterItemData) {
    Json& entry = entries.emplace_back(saved::Write(*worn->it, equipment));
    entry["index"] = std::to_string(key);
    entry.erase("count");  // always 1
    WriteTreasure(entry, *worn->it);
  }
  WriteItemList(record, wornItems, std::move(entries));
}

// --- Equipment in text files ---

// Numbers the items from 1 on, because the file can't be read if two lines have the same index.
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
