#include "features/equipment/YiJianFenJiePanel.h"

#include "core/TextManager.h"
#include "features/benches/smelting.h"
#include "player/InventoryItem.h"
#include "player/OwnedPiece.h"
#include "protocol/gearwork.h"
#include "protocol/operations.h"
#include "rules/quality.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

namespace {

constexpr int smith = 2001;

// Returns the question that the player must confirm before these pieces (at least one) are taken
// apart. The text names the best piece, in case he has selected it by mistake.
std::string QuestionAbout(const std::vector<Shared<InventoryItem>>& pieces) {
  const InventoryItem& best = **std::ranges::max_element(pieces, {}, [](const auto& it) {
    return std::tuple(it->invetory->quality, it->invetory->lv, it->strengthLevel);
  });
  const auto enhanced =
      std::ranges::count_if(pieces, [](const auto& it) { return it->strengthLevel >= 1; });
  std::string name = best.invetory->name;
  if (best.strengthLevel >= 1) name += fmt::format("+{}", best.strengthLevel);
  std::string text = fmt::format("是否确定分解这{}件装备？\n其中最好的是{}", pieces.size(),
                                 TextManager::SetQualityColor(name, best.invetory->quality));
  if (enhanced > 0) text += fmt::format("，淬炼过的有{}件", enhanced);
  return text + "。";
}

}  // namespace

void YiJianFenJiePanel::OnCreate() {
  UpdateOn({PlayerChange::Bag});
}

// At first, the list of what will be taken apart contains only the red equipment.
void YiJianFenJiePanel::OnShow(Any, Any, Args) {
  listItems.clear();
  redTog.Set(true);
  jingjieTog.Set(false);
  xiyouTog.Set(false);
  shenTog.Set(false);
  Add(FenJieType::Red);
  UpdateShow();
}

// Removes from the list what the player has sold or locked since he chose it.
void YiJianFenJiePanel::OnUpdateShow(Any, Args) {
  for (Shared<InventoryItem>& it : listItems) it = OwnedPiece{it, /*character=*/{}}.Find();
  std::erase_if(listItems, [](const auto& it) { return !it || it->isSuoding; });
  noneText.SetActive(listItems.empty());
  tips.SetActive(!listItems.empty());
  tips.SetText("已选择 {} 件装备，点击可移除。", listItems.size());
  listItemUI.Fill(listItems, &FenJieInventoryItemUI::SetInfo);
}

// Returns whether the equipment is of this type: red, made for a realm (JingJie), rare (XiYou), or
// a divine weapon (ShenBing). Rare equipment for a realm has the type JingJie and not XiYou.
bool YiJianFenJiePanel::Matches(const InventoryItem& it, FenJieType type) {
  const Inventory& row = *it.invetory;
  const bool isForRealm = row.jingJieLv >= 1;
  switch (type) {
    case FenJieType::Red:
      return row.quality == Quality::Red;
    case FenJieType::JingJie:
      return isForRealm;
    case FenJieType::XiYou:
      return row.xiyouIndex == 1 && !isForRealm;
    case FenJieType::ShenBing:
      return row.EquipType == EquipType::Shenbing;
  }
  return false;
}

// Adds equipment of this type to the list, except for what the player may still need. Pieces for a
// realm must be unsealed. Divine weapons have a type of their own, so they don't count as rare.
void YiJianFenJiePanel::Add(FenJieType type) {
  for (const auto& [index, it] : Player().inventoryItemlist) {
    const bool isListed = std::ranges::count(listItems, it) > 0;
    if (isListed || !Matches(*it, type) || !IsToTakeApart(*it)) continue;
    if (type == FenJieType::JingJie && it->fengYinFlag != Seal::Broken) continue;
    if (type == FenJieType::XiYou && it->invetory->EquipType == EquipType::Shenbing) continue;
    listItems.push_back(it);
  }
}

// When a type is switched off, its equipment leaves the list, even if it has another type, too.
void YiJianFenJiePanel::OnToggle(FenJieType type, bool isOn) {
  if (isOn)
    Add(type);
  else
    std::erase_if(listItems, [&](const auto& it) { return Matches(*it, type); });
  UpdateShow();
}

void YiJianFenJiePanel::RemoveIndex(int index) {
  if (index < 0 || index >= std::ssize(listItems)) return;
  listItems.erase(listItems.begin() + index);
  UpdateShow();
}

// Asks whether to take apart all equipment in the list. The smith in the castle does it.
void YiJianFenJiePanel::OnFenjieBtnClick() {
  std::vector<int64_t> indexes;
  for (const auto& it : listItems) indexes.push_back(it->index);
  const auto takeApart = [this, indexes] {
    Model()
        .CTosCastleNpcOP(PeopleOp::TakeApart, {smith}, indexes)
        .ShowMask()
        .Then({this, &YiJianFenJiePanel::OnTakenApart});
  };
  SureDialoguePanel::Show("确定分解", QuestionAbout(listItems), {this, takeApart});
}

// Called after the server's reply. If it has refused, the equipment is still listed, and the panel
// stays open.
void YiJianFenJiePanel::OnTakenApart() {
  UpdateShow();
  if (listItems.empty()) BaseUI::Hide();
}
