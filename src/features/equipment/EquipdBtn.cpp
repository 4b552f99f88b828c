#include "ui/EquipdBtn.h"

#include <map>

#include "core/MessageManger.h"
#include "features/equipment/EquipChangeList.h"
#include "features/equipment/equipment.h"
#include "player/CharacterData.h"
#include "player/itemtexts.h"

namespace {

Shared<InventoryItem> PieceAt(const Shared<CharacterData>& character, EquipType type) {
  const Shared<InventoryItem>* piece = character ? character->SlotOf(type) : nullptr;
  return piece ? *piece : nullptr;
}

// Returns the text on the icon: a treasure's name, or the level or realm that equipment needs.
std::string Caption(const InventoryItem& it) {
  return it.invetory->InventoryType == InventoryType::Equip ? ToolManager::GetEquipedIconName(it)
                                                            : it.invetory->name;
}

// Returns the text for an empty slot, such as 头盔 (helmet).
const char* NameOf(EquipType place) {
  using enum EquipType;
  static const std::map<EquipType, const char*> names = {{Weapon, "兵器"},
                                                         {Ring, "戒指"},
                                                         {Bracelet, "手镯"},
                                                         {Necklace, "项链"},
                                                         {Helm, "头盔"},
                                                         {Cloth, "衣服"},
                                                         {Trousers, "裤子"},
                                                         {Shoes, "鞋子"},
                                                         {MagicWeapon, "法宝"},
                                                         {MagicWeaponPart01, "配件"},
                                                         {MagicWeaponPart02, "配件"}};
  const auto found = names.find(place);
  return found == names.end() ? "" : found->second;
}

}  // namespace

// Shows what a character wears in this slot. `isOthers` is true for another player's character.
void EquipdBtn::SetInventoryItem(EquipType place, const Shared<CharacterData>& wearer,
                                 bool isOthers) {
  type = place;
  character = wearer;
  isChakan = isOthers;
  kezhuangbeiBg.SetActive(false);  // the plus in an empty slot; SetCanEquip shows it if needed
  const Shared<InventoryItem> it = PieceAt(character, type);
  if (it) {
    equipedIcon.Show(*it);
  } else {
    equipedIcon.Clear();
    equipedIcon.SetPicture(fmt::format("unworn {}", NameOf(type)));
  }
  lvText.SetText(it ? Caption(*it) : NameOf(type));
  FitTag();
}

// Makes the tag with the text as wide as the text, but not wider than the icon. The gems stand
// above a wide tag, such as 60级•3星签名.
void EquipdBtn::FitTag() const {
  constexpr float padding = 8, border = 5, gap = 1;  // of the text, of the icon, below the gems
  const float widest = equipedIcon.Object().Size().x - 2 * border;
  const float width = std::min(lvText.PreferredWidth() + padding, widest);
  lvText.Object().Arrange([=](Placement& place) { place.size.x = width; });
  if (width > widest - ItemIcon::gemsWidth) equipedIcon.RaiseGems(lvText.Object().Size().y + gap);
}

void EquipdBtn::SetCanEquip(bool canEquip) const {
  kezhuangbeiBg.SetActive(canEquip && !PieceAt(character, type));
}

// Shows the item in this slot, or a list of what fits if the slot is empty.
void EquipdBtn::OnButtonClick() {
  if (isChakan) return OnChaKanBtnClick();  // another player's equipment can only be looked at
  if (!character) return MessageManger::Show("尚未激活该道侣");
  if (const Shared<InventoryItem> it = PieceAt(character, type))
    ShowPiece(it, character);
  else
    EquipChangeList::Instance().Show(type, character);
}

void EquipdBtn::OnChaKanBtnClick() {
  if (const Shared<InventoryItem> it = PieceAt(character, type))
    MyLauncher::BaseCreatorShow(it->magicWeaponItem       ? "ChakanFabaoInfoPanel"
                                : it->magicWeaponPartItem ? "ChakanFabaoPartInfoPanel"
                                                          : "ChakanEquipInfoPanel",
                                it, character);
}
