#include "player/CharacterData.h"

#include <algorithm>

#include "config/character.h"
#include "config/csvmanager.h"
#include "config/skill.h"
#include "core/Bootstrap.h"
#include "core/Notifier.h"
#include "player/PlayerChange.h"
#include "player/PlayerInfoForSocket.h"
#include "player/serverlist.h"
#include "player/state/Find.h"
#include "protocol/bag.h"
#include "protocol/kinds.h"
#include "protocol/ruins.h"

using namespace GameServerMessage;

namespace {

constexpr size_t wombSlots = 5;

PlayerInfoForSocket& Player() {
  return *PlayerInfoForSocket::_instance;
}

// Fills the list up with zeros, because the server may send fewer values than there are slots.
std::vector<int> Padded(std::vector<int> list, size_t size) {
  if (list.size() < size) list.resize(size);
  return list;
}

// Recomputes the stats of the player's other characters, because a partner can strengthen them all.
void UpdateOthersOf(const CharacterData& partner) {
  for (const auto& [hero, other] : Player().characterData)
    if (other.get() != &partner) other->EquipSuitDataPro();
}

}  // namespace

// --- Records from the server ---

void CharacterData::SetData(const CharTotalData& item, bool isOfOtherPlayer) {
  SetMainData(*item.mainData, isOfOtherPlayer);

  const auto wornBefore = equipInCharacterItemData;  // a copy, because TakeOff changes the list
  for (const auto& [itemIndex, worn] : wornBefore)
    if (std::ranges::find(item.equips, itemIndex, &EquipInCharData::index) == item.equips.end())
      TakeOff(itemIndex);
  ApplyEach(item.equips, "worn item", [&](const EquipInCharData& worn) { DressOn(Wear(worn)); });

  InitEquipedSkill();  // empties the slots for skills, which Learn fills again
  learnedSkillList.clear();
  ApplyEach(item.skills, "skill", [&](const CharLearnedSkillData& skill) { Learn(skill); });
  RefreshXiulianSkillPoint();
  UpdateEquipSuitData();
  Notifier::Notify(PlayerChange::Characters);
  Notifier::Notify(PlayerChange::Skills);
}

// Takes over the character's own values, without his equipment and skills. In the names, jinhua
// means his evolution, zhuansheng his rebirths, and feisheng his ascension.
void CharacterData::SetMainData(const CharMainData& mainData, bool isOfOtherPlayer) {
  config = &CsvManager::_instance->characterLocalInfo[mainData.configID];
  id = mainData.configID;
  index = mainData.id;  // stands for him in messages from the server
  exp = mainData.exp;
  jinhuaLv = mainData.jinhuaLv;
  SetLv(std::max(1, mainData.lv));
  // Reports the level to the publisher's server, even that of another player's main character.
  if (IsMainCharacter()) Bootstrap::SetZelphuPlayerInfo("level", std::to_string(lv));
  pos = mainData.pos;
  skillPoint = mainData.skillPoint;
  suodingIDArray = mainData.suodingArray;
  tianjiHp = float(mainData.tianjiHp);
  tianjiMp = float(mainData.tianjiMp);
  tianjiPos = mainData.tianjiPos;
  zhuanshengPoint = mainData.zhuanshengPoint;
  zhuanshengLv = mainData.zhuanshengLv;
  xisuichongzhiFreeTimes = mainData.xisuiChongZhiFreeTimes;
  xianYuan = mainData.xianyuan;
  feishengFlag = mainData.feiShengFlag;
  SetDaoWomb(mainData);
  InitLevelData();
  job = config->job;
  if (IsMainCharacter()) name = Player().playerName;  // another player's profile corrects it later
  if (!isOfOtherPlayer) Player().UpdateParty();       // his place in it (pos) may have changed
}

// Stores the dao womb (daotai) of a partner. Its slots contain random aptitudes, which are bonuses.
void CharacterData::SetDaoWomb(const CharMainData& mainData) {
  daotaiLv = mainData.daotaiLv;
  daotaiExp = mainData.daotaiExp;
  daotaiLingqi = mainData.daotaiLingqi;
  daotaiFanhuiLingqi = mainData.daotaiFanhuiLingqi;
  daotaiGuijieLv = mainData.daotaiGuijieLv;
  daotaiGuijieTimes = mainData.daotaiGuijieTimes;
  const size_t count = mainData.daotaiProIds.size();
  const std::vector<int> nums = Padded(mainData.daotaiProNums, count);
  daotaiProIds.clear();
  daotaiProNums.clear();
  for (size_t i = 0; i < count; ++i) {
    const int aptitude = mainData.daotaiProIds[i];
    const PassiveSkillData* property = CsvManager::_instance->passiveSkillData.Find(aptitude);
    if (!property) {
      Log::Error("the dao womb of hero {} has the unknown aptitude {}", id, aptitude);
      continue;
    }
    daotaiProIds.push_back(property);
    daotaiProNums.push_back(nums[i]);
  }
  daotaiProExPs = Padded(mainData.daotaiProExPs, wombSlots);
  daotaiShentongIds = Padded(mainData.daotaiShentongIds, wombSlots);
  daotaiDingZhiIds = Padded(mainData.daotaiDingZhiIds, wombSlots);
}

// Takes over only those parts of the character that have changed.
void CharacterData::SetCharSingle(const TocActorCharSingle& news) {
  using namespace CharacterPart;
  ApplyEach(news.types, "change of a character", [&](int type) {
    switch (type) {
      case Main:
        SetMainData(*news.mainData, /*isOfOtherPlayer=*/false);
        EquipSuitDataPro();     // his abilities change when he has evolved or was reborn
        UpdateOthersOf(*this);  // his skills may strengthen them
        break;
      case Gear:  // an item that he wears already. UpdateCharInfo adds new ones.
        if (!equipInCharacterItemData.contains(news.equip->index)) break;
        Wear(*news.equip);
        UpdateEquipSuitData();
        break;
      case Art:
        Learn(*news.skill);
        RefreshXiulianSkillPoint();
        break;
      case Exp:
        exp = news.charExp;
        break;
      case TreasureExp:
        if (magicWeaponItem) magicWeaponItem->magicWeaponItem->exp = news.charMagicExp;
        break;
      case Level:
        SetLv(news.charLv);
        break;
      case TreasureLevel:
        if (magicWeaponItem) magicWeaponItem->magicWeaponItem->lv = news.charMagicLv;
        break;
      case ArtPoints:
        skillPoint = news.skillPosPoint;
        break;
    }
  });
  Notifier::Notify(PlayerChange::Characters);
  if (std::ranges::count(news.types, int32_t(Art)) > 0) Notifier::Notify(PlayerChange::Skills);
}

// Adds or changes some of the character's worn items and learned skills, or removes them.
void CharacterData::UpdateCharInfo(const TocUpdateCharInfo& news) {
  if (news.Updatetype == VQPACKAGEUPDATETYPE_UPDATE) {
    ApplyEach(news.equips, "worn item", [&](const EquipInCharData& worn) {
      const bool isNew = !equipInCharacterItemData.contains(worn.index);
      const Shared<InventoryItem> item = Wear(worn);  // stores it in equipInCharacterItemData
      if (isNew) DressOn(item);                       // puts it into its slot
    });
    ApplyEach(news.skills, "skill", [&](const CharLearnedSkillData& skill) { Learn(skill); });
  } else {
    for (const EquipInCharData& worn : news.equips) TakeOff(worn.index);
    ApplyEach(news.skills, "skill", [&](const CharLearnedSkillData& skill) {
      const int typeId = CsvManager::_instance->skillData[skill.skillID].skillPosTypeId;
      Unseat(typeId);  // empties the slot in which he uses the skill
      learnedSkillList.erase(typeId);
    });
  }
  RefreshXiulianSkillPoint();
  UpdateEquipSuitData();
  if (!news.skills.empty()) UpdateOthersOf(*this);  // his skills may strengthen them
  Notifier::Notify(PlayerChange::Characters);
  if (!news.skills.empty()) Notifier::Notify(PlayerChange::Skills);
}

void CharacterData::SetLv(int level) {
  if (lv == level) return;
  lv = level;
  Notifier::Notify(PlayerChange::Level);
}

void CharacterData::InitLevelData() {
  config = &CsvManager::_instance->characterLocalInfo[id];
  name = config->name;
  daotaiGuijieLv = std::max(1, daotaiGuijieLv);
  daotaiLv = std::max(1, daotaiLv);
  UpdateLvMax();
}

void CharacterData::InitOneChracterToShow(int id, bool isSureNew) {
  if (!isSureNew) return;
  job = 1;
  this->id = id;
  InitLevelData();
}

int CharacterData::CompareTo(const CharacterData& obj) const {
  return config->index == obj.config->index ? 0 : config->index < obj.config->index ? -1 : 1;
}

// --- Equipment ---

// Returns the field for the worn item of this type, or nullptr if there is none.
Shared<InventoryItem>* CharacterData::SlotOf(EquipType type) {
  using enum EquipType;
  const std::pair<EquipType, Shared<InventoryItem>*> slots[] = {
      {Weapon, &weaponInventoryItem},
      {Shenbing, &weaponInventoryItem},  // a divine weapon
      {Ring, &ringInventoryItem},
      {Bracelet, &braceletInventoryItem},
      {Necklace, &necklaceInventoryItem},
      {Cloth, &clothInventoryItem},
      {Trousers, &trousersInventoryItem},
      {Shoes, &shoesInventoryItem},
      {Helm, &helmInventoryItem},
      {MagicWeapon, &magicWeaponItem},
      {MagicWeaponPart01, &magicWeaponPartItem01},
      {MagicWeaponPart02, &magicWeaponPartItem02}};
  for (const auto& [kind, slot] : slots)
    if (kind == type) return slot;
  return nullptr;
}

void CharacterData::DressOn(const Shared<InventoryItem>& it) {
  it->isDressed = true;
  if (auto* slot = SlotOf(it->invetory->EquipType)) *slot = it;
}

// Nobody calls it yet.
void CharacterData::DressOff(EquipType equipType) {
  if (auto* slot = SlotOf(equipType)) *slot = nullptr;
}

// Stores what the server tells about a worn item, and returns the item.
Shared<InventoryItem> CharacterData::Wear(const EquipInCharData& worn) {
  if (const auto known = Find(equipInCharacterItemData, worn.index)) {
    known->pos = worn.pos;
    known->it->SetWorn(worn);
    return known->it;
  }
  auto entry = std::make_shared<EquipInCharacterItemData>();
  entry->it = InventoryItem::From(worn);
  entry->pos = worn.pos;
  equipInCharacterItemData[worn.index] = entry;
  return entry->it;
}

// Removes an item that the character no longer wears. A new item that is in its slot already stays.
void CharacterData::TakeOff(int64_t itemIndex) {
  const auto worn = Find(equipInCharacterItemData, itemIndex);
  if (!worn) return;
  auto* slot = SlotOf(worn->it->invetory->EquipType);
  if (slot && *slot == worn->it) *slot = nullptr;
  equipInCharacterItemData.erase(itemIndex);
}
