/*
 * Shows one gem hole and requests the removal of its gem. Show stores the piece, hole and wearer
 * that OnXiexiaBtnClick reads, so it must run first.
 */
#include "features/equipment/EquipedBaoshiInfo.h"

#include "core/TextManager.h"
#include "player/CharacterData.h"
#include "player/textparts.h"
#include "ui/MyUiManger.h"
#include "ui/screen.h"

void EquipedBaoshiInfo::Show(const Shared<InventoryItem>& piece, size_t hole,
                             const Shared<CharacterData>& wearer) {
  it = piece;
  character = wearer;
  indexPos = hole;
  // A hole past the end of holeIDs counts as empty: with 2 ids, hole 2 gives 0.
  const int id = hole < it->holeIDs.size() ? it->holeIDs[hole] : 0;
  noEquipText.SetText(id ? "" : "尚未镶嵌");
  infoOb.SetActive(id != 0);
  if (!id) return;
  const Inventory& gem = Tables().inventory[id];
  icon.Show(gem);
  equipNameText.SetText(TextManager::SetQualityColor(gem.name, gem.quality));
  powerEquipText.SetText(itemtext::FirstProperty(gem, "+"));
  powerOtherText.SetText("持有数量：{}",
                         Player().ComputeInventoryNum(id, &Player().baoshiItemList));
}

void EquipedBaoshiInfo::OnXiexiaBtnClick() {
  // A bag piece is sent with wearer index 0. `at` throws for a missing hole, but Show hides the
  // button's group then.
  Model().CTosEquipOP(character ? character->index : 0, *it,
                      GameServerMessage::VQEQUIPOPPTYPE_XIEXIA, 0, {it->holeIDs.at(indexPos)});
  // Closes the list of gems at once. When the server replies, the player may have opened it again
  // for another socket.
  MyUiManger::CloseBtnClick("BaoshiChangeListBg");
}
