#include "features/treasures/TreasureBench.h"

#include "features/benches/Bench.h"
#include "features/equipment/equipment.h"
#include "features/equipment/sheettexts.h"
#include "features/treasures/treasures.h"
#include "ui/screen.h"

void OpenTreasureBench(const std::string& uiName, const OwnedPiece& piece) {
  dynamic_cast<TreasureBench&>(*MyUiManger::OpenUI(uiName)).Show(piece);
}

void TreasureBench::OnCreate() {
  titleText.SetText(title);
  FitOutBench(Object(), title);
  UpdateOn({PlayerChange::Bag, PlayerChange::Characters});
}

void TreasureBench::Show(const OwnedPiece& shown) {
  piece = shown;
  OnOpen();
  Show();
}

// Shows the treasure's name and owner, or the name and type of a part. Draw shows everything else.
void TreasureBench::UpdateShow() {
  // The server may have sent the piece anew, so the panel goes on with the newest object.
  it = piece.Find();
  if (!it) return Hide();
  piece.it = it;
  icon.Show(*it);
  anvil->SetWork(title);
  anvil->Lay(it->invetory);
  nameText.SetText(TreasureName(*it));
  const auto& treasure = it->magicWeaponItem;  // null for a part
  ownerText.SetText(treasure ? "法宝主人：" + PlainText(treasure->playerName)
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
