/*
 * Connects the equipment panels to the launcher, and the player's confirmed questions to requests
 * to the server. ShowPiece opens the details window that suits an item: one for treasures, one for
 * their parts, and one for the rest. The names here are keys, so a panel must be opened by the
 * same string under which it was added.
 */
#include "features/equipment/equipment.h"

#include "core/scenes.h"
#include "features/benches/Bench.h"
#include "features/equipment/EquipChangeList.h"
#include "features/equipment/EquipInofo.h"
#include "features/equipment/LingPoPanel.h"
#include "features/equipment/XueJiTanChuangPanel.h"
#include "features/equipment/YiJianFenJiePanel.h"
#include "features/equipment/YiJianHuanZhuangPanel.h"
#include "player/InventoryItem.h"
#include "player/OwnedPiece.h"
#include "protocol/bag.h"
#include "rules/quality.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

// Registers the panels about equipment, and what happens when the player confirms their questions.
void RegisterEquipment() {
  MyLauncher::Add<EquipInofo>("EquipInofo").On(Layer::Dialog).MadeWith(gameScene);
  MyLauncher::Add<EquipChangeList>("EquipChangeListBg");
  MyLauncher::Add<YiJianHuanZhuangPanel>("YiJianHuanZhuangPanel", "一键换装");
  MyLauncher::Add<YiJianFenJiePanel>("YiJianFenJiePanel", "一键分解");
  MyLauncher::Add<XueJiTanChuangPanel>("XueJiTanChuangPanel");
  MyLauncher::Add<LingPoPanel>("LingPoPanel");
  RegisterTreasureSheets();

  // Sells the whole stack, because the count sent is the item's own.
  SureDialoguePanel::AddAction("daojuSell", [](const Question& about) {
    Model().CTosSellEquip({{.index = about.it->index, .count = about.it->count}});
  });
  // Only red or better equipment can be taken apart (fenjie). Players sell or smelt the rest.
  SureDialoguePanel::AddAction("equipFenjie", [](const Question& about) {
    // Relies on the order of the Quality values. Below Red, nothing is sent and no message
    // appears.
    if (about.it->invetory->quality >= Quality::Red)
      AskWork({about.it, about.character}, GameServerMessage::VQEQUIPOPPTYPE_FENJIE);
  });
}

void ShowPiece(const Shared<InventoryItem>& piece, const Shared<CharacterData>& wearer) {
  const char* sheet = piece->magicWeaponItem       ? "FabaoInfoBg"
                      : piece->magicWeaponPartItem ? "FabaoPartInfoBg"
                                                   : "EquipInofo";
  // All three windows must derive from PieceSheet, since a failed cast to a reference throws
  // std::bad_cast.
  dynamic_cast<PieceSheet&>(*MyUiManger::OpenUI(sheet)).Show(piece, wearer);
}
