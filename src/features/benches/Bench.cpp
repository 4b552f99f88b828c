/*
 * Holds what the equipment work pages share: the chosen piece, its card, the anvil and the
 * requests to the server. A piece arrives through Show, or through Pick and Lay, and each update
 * looks it up again before the page's own Draw runs. Draw can therefore use the member it, which
 * is null only on pages that have a prompt. The free functions at the end open a page, test what
 * lies on it, and send work requests.
 */
#include "features/benches/Bench.h"

#include <algorithm>

#include "config/magicweapon.h"
#include "core/TextManager.h"
#include "features/benches/benches.h"
#include "features/equipment/LingPoPanel.h"
#include "features/equipment/XueJiTanChuangPanel.h"
#include "features/equipment/equipment.h"
#include "rules/quality.h"
#include "ui/Cost.h"
#include "ui/screen.h"

namespace {

// The piece must be a magic weapon part, as its part data is read without a check.
std::string PartName(const InventoryItem& part) {
  return part.magicWeaponPartItem->magicweaponPart->pos == 1 ? "法宝辅件" : "法宝秘笈";
}

}  // namespace

// Without a piece, the prompt takes the place of the name and the note that of the facts.
void PieceCard::Show(const InventoryItem* piece, const std::string& prompt,
                     const std::string& note) {
  if (!piece) {
    icon.Clear("剑");
    factText.SetText(note);
    return nameText.SetText(TextManager::SetColor(prompt, ColorMySelf::Dark));
  }
  const Inventory& row = *piece->invetory;
  const bool isPart = piece->magicWeaponPartItem != nullptr;
  // Level 0 adds nothing to the name, while level 5 adds " +5".
  const std::string level =
      piece->strengthLevel >= 1 ? fmt::format(" +{}", piece->strengthLevel) : "";
  icon.Show(*piece);
  const int quality = isPart ? Quality::Green : row.quality;
  nameText.SetText(TextManager::SetQualityColor(row.name + level, quality));
  factText.SetText(isPart ? PartName(*piece) : fmt::format("{}　Lv.{}", row.equipTypeName, row.lv));
}

void PieceCard::Show(const Inventory* soul, const std::string& prompt) {
  // The cast selects the overload for equipment; a bare nullptr would fit both overloads.
  if (!soul) return Show(static_cast<const InventoryItem*>(nullptr), prompt);
  icon.SetItem(ElementName(soul->param2), soul->quality);
  nameText.SetText(TextManager::SetQualityColor(soul->name, soul->quality));
  factText.SetText("灵气：{}", soul->baseLingQi);
}

// Sets the page's title, and hides the parts of the shared layout that the page doesn't use.
void FitOutBench(SceneObject& page, const std::string& title) {
  if (page.tag.empty()) page.tag = title;  // the status bar shows it
  // A page's widgets are copies of the child "any". It doesn't use a group without such copies.
  const auto isWidget = [](const SceneObject* child) { return child->Name() != "any"; };
  for (const char* name :
       {"tabs", "texts", "options", "more", "picks", "bars", "cost", "main", "keys"})
    if (SceneObject* group = page.Find(name))
      group->SetActive(std::ranges::any_of(group->Children(), isWidget));
  // A tap on an item in the price opens its details.
  if (SceneObject* price = page.Find("cost/costText")) LinkItems(*price);
}

Bench::Bench(std::string title, std::string prompt, std::string note)
    : title(std::move(title)), prompt(std::move(prompt)), note(std::move(note)) {}

void Bench::OnCreate() {
  titleText.SetText(title);
  FitOutBench(Object(), title);
  // This must come after FitOutBench, which switches the tabs group off if the page has no tabs.
  const bool hasTabs = Object().At("tabs").IsActive();  // they stand in the place of the title
  titleText.SetActive(!hasTabs);
  titleLine.SetActive(!hasTabs);
  UpdateOn({PlayerChange::Bag, PlayerChange::Characters, PlayerChange::Title});
}

// Only the title changes on screen at once. The card and the anvil get the new texts at the next
// update.
void Bench::SetTexts(const std::string& newTitle, const std::string& newPrompt,
                     const std::string& newNote) {
  titleText.SetText(Object().tag = title = newTitle);
  prompt = newPrompt;
  note = newNote;
}

// OnOpen runs before UpdateShow so that a page can reset its state, such as the chosen tab, before
// it is drawn.
void Bench::Show(const OwnedPiece& shown) {
  piece = shown;
  MyUiManger::ShowUi(*this);
  OnOpen({}, {});
  UpdateShow();
}

void Bench::OnShow(Any param1, Any param2, Args) {
  if (!keepsPiece) piece = {};
  OnOpen(param1, param2);
  UpdateShow();
}

void Bench::Lay(const Shared<InventoryItem>& laid) {
  piece = {laid, {}};
  UpdateShow();
}

// The piece may have changed or gone since the last update. If it is gone, a page with a prompt
// shows an empty card, and one without a prompt hides because it has nothing to work on.
void Bench::OnUpdateShow(Any, Args) {
  it = piece.Find();
  piece.it = it;
  if (!it && prompt.empty()) return Hide();
  card->Show(it.get(), prompt, note);
  anvil->SetWork(title);
  anvil->Lay(it ? it->invetory : nullptr);
  Draw();
}

void Bench::Pick(const std::string& pickTitle, const Fits& fits, const PlayerBags::Bag* bag) {
  XueJiTanChuangPanel::Show(pickTitle, PiecesOf(bag ? *bag : Player().inventoryItemlist, fits),
                            {this, &Bench::Lay});
}

// Returns the lowest switched-on way from 1 to 3, or 0 if none is on: with 2 and 3 on, the result
// is 2.
int Bench::ChosenWay(const Many<Toggle>& ways) {
  for (const int way : {1, 2, 3})
    if (ways[way].IsOn()) return way;
  return 0;
}
// The chosen toggle itself isn't touched. With 0 as the choice, all three go off.
void Bench::SwitchOffOthers(const Many<Toggle>& ways, int chosen) {
  for (const int way : {1, 2, 3})
    if (way != chosen) ways[way].Set(false);
}

void Bench::OnCloseBtnClick() {
  // The piece is looked up before Hide, so that hiding the page can't affect where the player
  // returns to.
  const OwnedPiece from{piece.Find(), piece.character};
  Hide();
  if (prompt.empty() && from.it) GoBack(from);
}
void Bench::GoBack(const OwnedPiece& from) const {
  ShowPiece(from.it, from.character);
}

// The name must belong to a page derived from Bench, or the cast throws std::bad_cast.
void OpenBench(const std::string& uiName, const OwnedPiece& piece) {
  dynamic_cast<Bench&>(*MyUiManger::OpenUI(uiName)).Show(piece);
}

// A shown bench without a piece counts for any equipment. With piece 7 on it, the answer is true
// for 7 and false for 8.
bool IsOnBench(const std::string& uiName, int64_t equipment) {
  const auto* bench = dynamic_cast<Bench*>(MyUiManger::GetUI(uiName));
  return bench && bench->IsShown() && (!bench->it || bench->it->index == equipment);
}

// The piece must exist, as it is dereferenced here. What args holds depends on the operation, for
// example the ids of the gems to remove.
void AskWork(const OwnedPiece& piece, GameServerMessage::CmdEquipOpType operation,
             std::vector<int> args) {
  constexpr int64_t noOtherPiece = 0;  // only an inheritance takes two pieces
  Model().CTosEquipOP(piece.WearerIndex(), *piece.it, operation, noOtherPiece, std::move(args));
}

// Equipment and magic weapons have separate requests, so the caller names the operation for both
// and the item's type decides which one is sent.
void AskWork(const OwnedPiece& piece, GameServerMessage::CmdEquipOpType equip,
             GameServerMessage::CmdMagicWeaponOpType part, std::vector<int> args) {
  if (piece.it->invetory->InventoryType == InventoryType::Equip)
    AskWork(piece, equip, std::move(args));
  else
    Model().CTosMagicWeaponOp(piece.WearerIndex(), *piece.it, part, std::move(args));
}

int CountOf(int itemID) {
  return Player().ComputeInventoryNum(itemID);
}
std::string Priced(int itemID, int64_t amount) {
  return Cost().Item(itemID, amount).Lines();
}
