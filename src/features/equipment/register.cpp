/*
 * Registers the equipment panels with the launcher and decides which of two opens for an equipment
 * slot.
 */
#include "features/equipment/EquipChangeList.h"
#include "features/equipment/EquipInofo.h"
#include "features/equipment/YiJianFenJiePanel.h"
#include "features/equipment/YiJianHuanZhuangPanel.h"
#include "features/equipment/equipment.h"
#include "player/CharacterData.h"

void RegisterEquipment() {
  MyLauncher::Add<EquipInofo>("EquipInofo").On(Layer::Dialog).MadeWith("003");
  MyLauncher::Add<EquipChangeList>("EquipChangeListBg");
  MyLauncher::Add<YiJianHuanZhuangPanel>("YiJianHuanZhuangPanel", "一键换装");
  MyLauncher::Add<YiJianFenJiePanel>("YiJianFenJiePanel", "一键分解");
}

// Only a worn item of type Equip opens EquipInofo. A null slot pointer, an empty slot or an item
// of another type leads to EquipChangeList.
void ShowEquipPlace(EquipType place, const Shared<CharacterData>& character) {
  const Shared<InventoryItem>* worn = character->SlotOf(place);
  if (worn && *worn && (*worn)->invetory->InventoryType == InventoryType::Equip)
    EquipInofo::Instance().Show(*worn, character);
  else
    EquipChangeList::Instance().Show(place, character);
}
