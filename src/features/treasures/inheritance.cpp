#include <fmt/format.h>

#include "config/magicweapon.h"
#include "features/equipment/sheettexts.h"
#include "features/treasures/FaBaoItem.h"
#include "features/treasures/TreasureBench.h"
#include "features/treasures/treasures.h"
#include "net/IfDone.h"
#include "protocol/gearwork.h"
#include "rules/treasures.h"
#include "ui/BaseUI.h"
#include "ui/Cost.h"
#include "ui/ItemRows.h"
#include "ui/Pager.h"
#include "ui/screen.h"

using namespace GameServerMessage;

void FaBaoItem::SetInfo(const InventoryItem& treasure) {
  Icon.Show(treasure);
  Name.SetText(treasure.invetory->name);
}

// Nothing calls this yet.
void FaBaoItem::SetLingPo(const Inventory* it) {
  if (!it) return Hide();
  Icon.Show(*it);
  Name.SetText(it->name);
}

void FaBaoItem::Hide(const std::string& prompt) {
  Icon.Clear("法宝");
  Name.SetText(prompt);
}

namespace {

// Lists the improvements of a treasure, so that the player can compare it with another one.
std::string GrownBy(const InventoryItem& it) {
  const MagicWeaopnItem& treasure = *it.magicWeaponItem;
  std::string text = fmt::format("聚气{}级、血炼{}手", treasure.lv, treasure.GetXuelianTimesAll());
  const std::vector<int>& rates = treasure.proRateArray;
  if (const int most = rates.empty() ? 0 : std::ranges::max(rates); most > 0)
    text += fmt::format("、基础属性至多+{:.2f}%", double(most) / 100);
  if (treasure.specialLv >= 1) text += "、已飞升";
  if (treasure.specialLv >= 2) text += fmt::format("、转生{}次", treasure.specialLv - 1);
  return text;
}

// Returns whether `main` would gain anything if `other` were destroyed to give it its improvements.
bool HasMore(const InventoryItem& other, const InventoryItem& main) {
  const MagicWeaopnItem &from = *other.magicWeaponItem, &to = *main.magicWeaponItem;
  if (from.specialLv > to.specialLv || from.singleProLimit > to.singleProLimit ||
      std::pair(from.lv, from.exp) > std::pair(to.lv, to.exp))
    return true;
  // A treasure without such improvements has an empty list.
  const auto isAnyMore = [](const std::vector<int>& given, const std::vector<int>& own) {
    for (size_t i = 0; i < given.size(); ++i)
      if (given[i] > (i < own.size() ? own[i] : 0)) return true;
    return false;
  };
  return isAnyMore(from.groupTimesArray, to.groupTimesArray) ||
         isAnyMore(from.proRateArray, to.proRateArray);
}

// The panel where the player destroys a treasure to give its improvements to another (chuancheng).
class FaBaoChuanChengPanel final : public SinglePanel<FaBaoChuanChengPanel, TreasureBench> {
 public:
  FaBaoChuanChengPanel() { title = "法宝传承"; }
  void Choose(const Shared<InventoryItem>& treasure) {
    fuMag = treasure;
    UpdateShow();
  }

 private:
  void OnOpen() override { fuMag = {}; }
  void Draw() override;
  void OnButton_fuBtnClick() { MyLauncher::BaseCreatorShow("FaBaoChuanChengListPanel", it->index); }
  void OnButton_chuanchengBtnClick();
  std::string WhyNoInheritance() const;

  Nested<FaBaoItem> zhuItem{this, "pair/zhu"};
  Nested<FaBaoItem> fuItem{this, "pair/fuBtn"};
  Button fuBtn{this, "pair/fuBtn", &FaBaoChuanChengPanel::OnButton_fuBtnClick};
  Label tipsText{this, "texts/tipsText"};
  Label costText{this, "cost/costText"};
  Button chuanchengBtn{this, "main/chuanchengBtn",
                       &FaBaoChuanChengPanel::OnButton_chuanchengBtnClick, "传承",
                       &FaBaoChuanChengPanel::WhyNoInheritance};

  Shared<InventoryItem> fuMag;  // the treasure that is destroyed
};

// On this page, a second treasure (fuMag) is destroyed to give its improvements to the first one.
void FaBaoChuanChengPanel::Draw() {
  if (fuMag && !Player().magicWeaponItemList.contains(fuMag->index)) fuMag = {};
  zhuItem->SetInfo(*it);
  if (fuMag)
    fuItem->SetInfo(*fuMag);
  else
    fuItem->Hide("选择副法宝");
  std::string tips = "副法宝的成长、血炼与飞升会传给主法宝，传承之后副法宝消失。";
  if (fuMag) tips += fmt::format("\n主法宝：{}\n副法宝：{}", GrownBy(*it), GrownBy(*fuMag));
  tipsText.SetText(std::move(tips));
  costText.SetText("消耗：灵石x{}", Treasure::inheritancePrice);
}

std::string FaBaoChuanChengPanel::WhyNoInheritance() const {
  if (!it) return "";
  if (!fuMag) return "请选择副法宝";
  if (!HasMore(*fuMag, *it)) return "副法宝处处不及主法宝，无可传承";
  return Cost().Diamond(Treasure::inheritancePrice).Lack();
}

// Destroys the second treasure (fuMag) to give its improvements to the first one.
void FaBaoChuanChengPanel::OnButton_chuanchengBtnClick() {
  if (!it || !fuMag) return;
  const InventoryItem &receiver = *it, &giver = *fuMag;
  const int wearerOfReceiver = piece.WearerIndex();  // 0 if nobody wears it
  const int wearerOfGiver = Player().ReSerchCharIndexForEquipIndex(giver.index);
  const auto onDone = [this] {
    MessageManger::Show("传承成功！");
    Close();
  };
  Model()
      .CTosMagicWeaponOpChuanCheng(wearerOfGiver, giver, VQMAGICWEAPONOPTYPE_CHUANCHENG,
                                   receiver.index, {wearerOfReceiver, Inheritance::ofTreasures})
      .ShowMask()
      .Then({this, IfDone(onDone)});
}

// A row with a treasure that the player can use up to improve another one.
class FaBaoChuanChengItem final : public Component {
 public:
  void SetInfo(const Shared<InventoryItem>& it) {
    const MagicWeapon& row = *it->magicWeaponItem->magicWeapon;
    const TreasureProperties now = it->magicWeaponItem->NowProArray();
    constexpr size_t firstResistance = 4;
    icon.Show(*it);
    nameText.SetText("Lv{} {}", row.requiredLv, row.name);
    typeText.SetText("法宝");
    descText.SetText("{}\n法宝属性：{}\n法宝抗性：{}", GrownBy(*it), List(now, 0, firstResistance),
                     List(now, firstResistance, now.size()));
  }

 private:
  // Returns a text with the properties from `first` to the one before `end`.
  static std::string List(const TreasureProperties& properties, size_t first, size_t end) {
    std::vector<std::string> texts;
    for (size_t i = first; i < end; ++i)
      texts.push_back(fmt::format("{}+{}", PropertyName(i), properties[i]));
    return fmt::format("{}", fmt::join(texts, " "));
  }

  ItemIcon icon{this, "icon"};
  Label nameText{this, "nameText"};
  Label typeText{this, "typeText"};
  Label descText{this, "descText"};
};

class FaBaoChuanChengListPanel final : public BaseUI {
 public:
  FaBaoChuanChengListPanel() { pages.SayAtEnds("最小页数", "最大页数"); }

 private:
  // The treasure with this index shall get the improvements of another one. Lists the others.
  void OnShow(Any index, Any param2, Args args) override {
    const int64_t improved = Param<int64_t>(index);
    listMagic.clear();
    for (const auto& [other, it] : Player().magicWeaponItemList)
      if (it->magicWeaponItem && other != improved) listMagic.push_back(it);
    pages.ToFirst();
    listItems.ScrollToTop();
    BaseUI::OnShow(index, param2, args);
  }
  void OnUpdateShow(Any, Args) override {
    const auto shown = pages.Of(listMagic);
    listItems.Fill({shown.begin(), shown.end()}, &FaBaoChuanChengItem::SetInfo);
    noneText.SetActive(listMagic.empty());
  }
  void OnTurn() {
    listItems.ScrollToTop();
    UpdateShow();
  }
  void OnChoose(Shared<InventoryItem> it) {
    if (it->isSuoding) return MessageManger::Show("已锁定，无法传承");
    BaseUI::Hide();
    FaBaoChuanChengPanel::Instance().Choose(it);
  }

  Label noneText{this, "noneText"};
  ItemRows<FaBaoChuanChengItem, Shared<InventoryItem>> listItems{
      this, "list", &FaBaoChuanChengListPanel::OnChoose};
  Pager pages{
      this, 10, "keys/lastBtn", "keys/pageText", "keys/nextBtn", &FaBaoChuanChengListPanel::OnTurn};
  std::vector<Shared<InventoryItem>> listMagic;
};

}  // namespace

void RegisterInheritance() {
  MyLauncher::Add<FaBaoChuanChengPanel>("FaBaoChuanChengPanel", "法宝传承");
  MyLauncher::Add<FaBaoChuanChengListPanel>("FaBaoChuanChengListPanel", "法宝传承");
}
