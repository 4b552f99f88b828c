#include "features/treasures/TreasureBench.h"

#include <algorithm>

#include "core/TextManager.h"
#include "features/equipment/equipment.h"
#include "features/equipment/sheettexts.h"
#include "features/treasures/treasures.h"
#include "player/CharacterData.h"
#include "ui/Cost.h"
#include "ui/screen.h"

void OpenTreasureBench(const std::string& uiName, const OwnedPiece& piece) {
  dynamic_cast<TreasureBench&>(*MyUiManger::OpenUI(uiName)).Show(piece);
}

void TreasureBench::OnCreate() {
  titleText.SetText(title);
  if (Object().tag.empty()) Object().tag = title;  // what the status bar calls it
  // The template has room for all that these pages may have.
  for (const char* name : {"texts", "bars", "cost", "main", "more"})
    if (SceneObject* group = Object().Find(name))
      group->SetActive(std::ranges::any_of(
          group->Children(), [](const SceneObject* part) { return part->Name() != "any"; }));
  if (SceneObject* cost = Object().Find("cost/costText")) LinkItems(*cost);
  UpdateOn({PlayerChange::Bag, PlayerChange::Characters});
}

void TreasureBench::Show(const OwnedPiece& shown) {
  piece = shown;
  OnOpen();
  Show();
}

void TreasureBench::UpdateShow() {
  it = piece.Find();
  if (!it) return Hide();
  piece.it = it;
  icon.Show(*it);
  nameText.SetText(TreasureName(*it));
  ownerText.SetText(it->magicWeaponItem ? "法宝主人：" + it->magicWeaponItem->playerName
                                        : it->invetory->equipTypeName);
  Draw();
}

void TreasureBench::Close() {
  const OwnedPiece last = piece;
  Hide();
  if (const Shared<InventoryItem> owned = last.Find()) ShowPiece(owned, last.character);
}

void TreasureBench::Ask(GameServerMessage::CmdMagicWeaponOpType kind, std::vector<int> args,
                        Callback<> done) {
  Model()
      .CTosMagicWeaponOp(piece.WearerIndex(), *it, kind, std::move(args))
      .ShowMask()
      .Then(std::move(done));
}
