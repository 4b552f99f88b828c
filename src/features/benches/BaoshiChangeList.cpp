#include <algorithm>
#include <functional>

#include "core/TextManager.h"
#include "features/benches/Bench.h"
#include "features/benches/gems.h"
#include "features/equipment/EquipedBaoshiInfo.h"
#include "player/textparts.h"
#include "ui/ItemIcon.h"
#include "ui/Pager.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// A list row with one of the player's gems and a button to use it.
class UnEquipedBaoshiInfo final : public Component {
 public:
  void Show(const Inventory& row, const Callback<int>& onChoose) {
    gem = row.id;
    chosen = onChoose;
    icon.Show(row);
    nameText.SetText(TextManager::SetQualityColor(row.name, row.quality));
    attribute.SetText("{}\n持有数量：{}", itemtext::FirstProperty(row, "+"), CountOf(gem));
  }

 private:
  ItemIcon icon{this, "icon"};
  Label nameText{this, "nameText"};
  Label attribute{this, "attribute"};
  Button btn{this, "Button", [this] { chosen(gem); }, "镶嵌"};

  int gem = 0;
  Callback<int> chosen;
};

// The panel where the player chooses a gem for a hole in his equipment.
class BaoshiChangeList final : public SinglePanel<BaoshiChangeList> {
 public:
  using Panel::Show;
  void Show(const OwnedPiece& shown, size_t hole) {
    piece = shown;
    indexPos = hole;
    pages.ToFirst();
    list.ScrollToTop();
    Show();
  }
  void UpdateShow() override;

 private:
  void OnCreate() override { UpdateOn({PlayerChange::Bag, PlayerChange::Characters}); }
  bool MayHold(const InventoryItem& it, const Inventory& gem) const;
  void OnGemClick(int gem);

  Nested<EquipedBaoshiInfo> worn{this, "worn"};
  Label noneText{this, "noneText"};
  Rows<UnEquipedBaoshiInfo> list{this, "list"};
  Pager pages{this, 10, "keys/lastBtn", "keys/pageText", "keys/nextBtn", list};

  OwnedPiece piece;
  size_t indexPos = 0;  // the chosen hole
};

// Returns whether the gem fits into the chosen hole. No other gem may raise the same attribute.
bool BaoshiChangeList::MayHold(const InventoryItem& it, const Inventory& gem) const {
  if (gem.InventoryType != InventoryType::Jewel || gem.proTypes.empty()) return false;
  for (size_t hole = 0; hole < it.holeIDs.size(); ++hole) {
    if (hole == indexPos) continue;
    const Inventory* other = GemIn(it, hole);
    if (other && !other->proTypes.empty() && other->proTypes[0] == gem.proTypes[0]) return false;
  }
  return true;
}

// Shows the equipment, and a list of the gems that fit into its chosen hole (indexPos).
void BaoshiChangeList::UpdateShow() {
  const Shared<InventoryItem> it = piece.Find();
  if (!it || indexPos >= it->holeIDs.size()) return Hide();
  worn->Show(it, indexPos, piece.character);
  std::vector<const Inventory*> gems;
  for (const auto& [index, stack] : Player().baoshiItemList)
    if (MayHold(*it, *stack->invetory)) gems.push_back(stack->invetory);
  std::ranges::stable_sort(gems, std::greater(), &Inventory::orderIndex);
  noneText.SetActive(gems.empty());
  list.Fill(pages.Of(gems), [&](UnEquipedBaoshiInfo& row, const Inventory* gem) {
    row.Show(*gem, {this, &BaoshiChangeList::OnGemClick});
  });
}

// Puts the gem with this id into the chosen hole (indexPos), in place of the one that is there now.
// If the hole is empty, the server puts it into the first empty one.
void BaoshiChangeList::OnGemClick(int gem) {
  Hide();
  const Shared<InventoryItem> it = piece.Find();
  if (!it) return;
  const Inventory* old = GemIn(*it, indexPos);
  if (!old) return AskWork({it, piece.character}, VQEQUIPOPPTYPE_XIANGQIAN, {gem});
  // Replacing a gem by an equal one wouldn't improve the equipment, but could make it untradable.
  if (old->id != gem) Model().CTosBaoShiTiHuan(piece.WearerIndex(), old->id, gem, it->index);
}

}  // namespace

const Inventory* GemIn(const InventoryItem& it, size_t hole) {
  return hole < it.holeIDs.size() ? Tables().inventory.Find(it.holeIDs[hole]) : nullptr;
}

void ShowGemsFor(const OwnedPiece& piece, size_t hole) {
  BaoshiChangeList::Instance().Show(piece, hole);
}
void RegisterGemList() {
  MyLauncher::Add<BaoshiChangeList>("BaoshiChangeListBg");
}
