#include <algorithm>
#include <functional>

#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "features/benches/Bench.h"
#include "features/benches/gems.h"
#include "features/equipment/EquipedBaoshiInfo.h"
#include "player/CharacterData.h"
#include "ui/ItemIcon.h"
#include "ui/Pager.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// A row with a gem that the player has, and a button that sets it into the equipment.
class UnEquipedBaoshiInfo final : public Component {
 public:
  void Show(const Inventory& row, const Callback<int>& onChoose) {
    gem = row.id;
    chosen = onChoose;
    icon.Show(row);
    nameText.SetText(TextManager::SetQualityColor(row.name, row.quality));
    attribute.SetText("{}+{}\n持有数量：{}",
                      row.proTypes.empty() ? "" : ToolManager::BattleProToString(row.proTypes[0]),
                      row.proNums.empty() ? 0 : row.proNums[0], CountOf(gem));
  }

 private:
  ItemIcon icon{this, "icon"};
  Label nameText{this, "nameText"};
  Label attribute{this, "attribute"};
  Button btn{this, "Button", [this] { chosen(gem); }, "镶嵌"};

  int gem = 0;
  Callback<int> chosen;
};

// Lists the gems that fit into a hole of a piece of equipment, below the gem that is in the hole
// now.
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
  void OnTurn() {
    list.ScrollToTop();
    UpdateShow();
  }

  Nested<EquipedBaoshiInfo> worn{this, "worn"};
  Label noneText{this, "noneText"};
  Rows<UnEquipedBaoshiInfo> list{this, "list"};
  Pager pages{this, 10, "keys/lastBtn", "keys/pageText", "keys/nextBtn", &BaoshiChangeList::OnTurn};

  OwnedPiece piece;
  size_t indexPos = 0;
};

const Inventory* GemIn(const InventoryItem& it, size_t hole) {
  return hole < it.holeIDs.size() && it.holeIDs[hole] > 0
             ? Tables().inventory.Find(it.holeIDs[hole])
             : nullptr;
}

// Returns whether the gem can go into the chosen hole. Equipment can't hold two gems for the same
// attribute. The gem that is in the chosen hole now doesn't matter, because it will be replaced.
bool BaoshiChangeList::MayHold(const InventoryItem& it, const Inventory& gem) const {
  if (gem.InventoryType != InventoryType::Jewel || gem.proTypes.empty()) return false;
  for (size_t hole = 0; hole < it.holeIDs.size(); ++hole) {
    const Inventory* other = hole == indexPos ? nullptr : GemIn(it, hole);
    if (other && !other->proTypes.empty() && other->proTypes[0] == gem.proTypes[0]) return false;
  }
  return true;
}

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

void BaoshiChangeList::OnGemClick(int gem) {
  if (const Shared<InventoryItem> it = piece.Find()) {
    const Inventory* old = GemIn(*it, indexPos);
    // The hole already has such a gem. Replacing it would only bind the equipment to the player, so
    // that he couldn't trade it any more.
    if (old && old->id == gem) return Hide();
    if (old)
      Model().CTosBaoShiTiHuan(piece.WearerIndex(), old->id, gem, it->index);
    else
      Model().CTosEquipOP(piece.WearerIndex(), *it, VQEQUIPOPPTYPE_XIANGQIAN, 0, {gem});
  }
  Hide();
}

}  // namespace

void ShowGemsFor(const OwnedPiece& piece, size_t hole) {
  BaoshiChangeList::Instance().Show(piece, hole);
}

void RegisterGemList() {
  MyLauncher::Add<BaoshiChangeList>("BaoshiChangeListBg");
}
