/*
 * Merges several copies of one card into the card of the next quality. OnShow keeps the chosen
 * card in `it`, and the price, the owned number and the better card are looked up again whenever
 * they are needed. The buttons only send a request; STocHaoRenKaHeCheng announces a successful
 * merge and passes the id of the used card to OnMade.
 */
#include "config/item.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "features/partners/partners.h"
#include "player/InventoryItem.h"
#include "protocol/partner.h"
#include "rules/merging.h"
#include "ui/BaseUI.h"
#include "ui/ItemIcon.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

namespace {

// Merges two friendship cards (haorenka) into a better one. Nothing opens this panel yet.
class HaorenKaHechengPanel final : public SinglePanel<HaorenKaHechengPanel, BaseUI> {
 public:
  // Closes the panel when the player has no more of these cards.
  void OnMade(int usedCard) {
    // One leftover card keeps the panel open, even if a merge takes more; WhyNoMerging then gives
    // the reason.
    if (it && it->invetory->id == usedCard && OwnedCards() < 1)
      Hide();
    else
      UpdateShow();
  }

 private:
  void OnCreate() override { UpdateOn({PlayerChange::Bag, PlayerChange::Title}); }
  void OnShow(Any param1, Any, Args args) override {
    it = Param<Shared<InventoryItem>>(param1);
    OnUpdateShow({}, args);
  }
  void OnUpdateShow(Any, Args) override;
  // The card's param1 is the id of the next better card. Without a row for that id this is
  // nullptr, which marks the highest quality. `it` must be set.
  const Inventory* BetterCard() const { return Tables().inventory.Find(it->invetory->param1); }
  int OwnedCards() const {
    return Player().ComputeInventoryNum(it->invetory->id, &Player().daojuItemList);
  }
  Merging Costs() const { return MergingOf(*it->invetory); }
  std::string WhyNoMerging() const;
  // Cards and coins both limit the number. If a merge takes 2 cards and 400 coins, 7 cards and
  // 1000 coins give min(3, 2) = 2.
  int MostTimes() const {
    return int(std::min<int64_t>(OwnedCards() / Costs().count, Player().coin / Costs().price));
  }
  void Make(int times) { Model().CTosHaoRenKaHeCheng(it->invetory->id, times).ShowMask(); }

  ItemIcon icon{this, "icon"};
  Label nameText{this, "nameText"};
  Label costText{this, "costText"};
  Button shengjiBtn{this, "keys/shengjiBtn", [this] { Make(1); }, "合成",
                    &HaorenKaHechengPanel::WhyNoMerging};
  Button timesShengjiBtn{this, "keys/timesShengjiBtn", [this] { Make(MostTimes()); }, "一键合成",
                         &HaorenKaHechengPanel::WhyNoMerging};

  Shared<InventoryItem> it;
};

// Offers to combine several cards into one of the next quality.
void HaorenKaHechengPanel::OnUpdateShow(Any, Args) {
  if (!it) return;
  const Inventory& card = *it->invetory;
  const Inventory* better = BetterCard();
  if (!better) {
    icon.Show(card);
    nameText.SetText("");
    return costText.SetText("合成消耗：\n" +
                            TextManager::SetRedColor("已经达到最高好人卡品质，无法再合成"));
  }
  icon.Show(*better);
  nameText.SetText(TextManager::SetQualityColor("合成" + better->name, better->quality));
  costText.SetText("合成消耗：\n金钱x{}（当前拥有：{}）\n{}x{}（当前拥有：{}）", Costs().price,
                   Player().coin, card.name, Costs().count, OwnedCards());
}

// Returns the first obstacle, or "" if at least one merge is possible, so that MostTimes then
// gives 1 or more.
std::string HaorenKaHechengPanel::WhyNoMerging() const {
  if (!it) return "材料不足，无法合成";
  if (!BetterCard()) return "已达到最大等级，无法合成";
  if (Player().coin < Costs().price) return "金钱不足，无法合成";
  return OwnedCards() < Costs().count ? "材料不足，无法合成" : "";
}

}  // namespace

void LogicModel::STocHaoRenKaHeCheng(const GameServerMessage::TocHaoRenKaHeCheng& reply) {
  if (!reply.bSuccess) return;
  MessageManger::Show(fmt::format("合成成功，获得 {}x{}",
                                  Tables().inventory[reply.UpGradeConfigID].name, reply.times));
  // OnMade needs the id of the used card, not of the new one, to compare it with the card on the
  // panel.
  if (HaorenKaHechengPanel::_instance) HaorenKaHechengPanel::_instance->OnMade(reply.configID);
}

void RegisterCardSynthesis() {
  MyLauncher::Add<HaorenKaHechengPanel>("HaorenkaUpGrade", "好人卡合成");
}
