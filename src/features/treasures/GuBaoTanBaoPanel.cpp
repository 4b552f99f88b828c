#include <algorithm>

#include "config/enhancement.h"
#include "config/item.h"
#include "config/shop.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "engine/Tween.h"
#include "features/treasures/DaojuTimesShowPanel.h"
#include "features/treasures/treasures.h"
#include "net/Answers.h"
#include "protocol/operations.h"
#include "protocol/welfare.h"
#include "rules/ancienttreasures.h"
#include "ui/BaseUI.h"
#include "ui/BuyPanel.h"
#include "ui/HelpPanel.h"
#include "ui/PagesAbove.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// The panel where the player draws random prizes, such as fragments of ancient treasures (gubao).
class GuBaoTanBaoPanel final : public BaseUI {
 public:
  static inline Ref<GuBaoTanBaoPanel> _instance;

  void DrawPrizes(int count);
  void ChoosePoolWith(int item);

 private:
  enum Tab { MortalWorld, ImmortalWorld };

  void OnCreate() override {
    _instance = this;
    UpdateOn({PlayerChange::Bag});
  }
  void OnFirstFrame() override { ShowIconInitAnimation(); }
  void OnUpdateShow(Any, Args) override;
  std::string WhyNoDraws(int count) const;
  const SuanguaData& Pool() const {
    return Tables().suanguaData[Ancient::firstPool + tabs.Chosen()];
  }
  // In the immortal world, the player can buy what a draw costs.
  const ShopItemData* OfferOf(const SuanguaData& pool) const {
    return tabs.Chosen() == ImmortalWorld ? Tables().shopItemData.Find(pool.costID) : nullptr;
  }
  void _onButton_gongshiBtnClick();
  void ShowIconInitAnimation();
  void OnClickImage() {
    swing.Stop();
    TurnTo(iconImage, -360, 3).Then({this, &GuBaoTanBaoPanel::ShowIconInitAnimation});
  }

  Choice tabs{
      this, {{"tabs/tab01", "九州寻宝"}, {"tabs/tab02", "仙界寻宝"}}, [this] { UpdateShow(); }};
  Image iconImage{this, "view/icon"};
  Button iconBtn{this, "view/icon", &GuBaoTanBaoPanel::OnClickImage};
  Label costText{this, "costText"};
  Button tansuoBtn{this, "keys/tansuoBtn", [this] { DrawPrizes(1); }, "探索一次",
                   [this] { return WhyNoDraws(1); }};
  Button shilianBtn{this, "keys/shilianBtn", [this] { DrawPrizes(10); }, "探索十次",
                    [this] { return WhyNoDraws(10); }};
  Button gongshiBtn{this, "gongshiBtn", &GuBaoTanBaoPanel::_onButton_gongshiBtnClick, "概率公示"};

  Tween swing;
};

void GuBaoTanBaoPanel::OnUpdateShow(Any, Args) {
  const SuanguaData& pool = Pool();
  const std::string& item = Tables().inventory[pool.costID].name;
  costText.SetText("消耗：{}{}探索1次\n（当前拥有{}{}）", pool.costNum, item,
                   Player().ComputeInventoryNum(pool.costID), item);
  iconImage.SetPicture(tabs.Chosen() == MortalWorld ? "item6 罗盘" : "item7 仙匣");
}

// Opens the tab where the player can win this item.
void GuBaoTanBaoPanel::ChoosePoolWith(int item) {
  for (int pool = 0; pool < Ancient::pools; ++pool)
    if (std::ranges::count(Tables().suanguaData[Ancient::firstPool + pool].idArray, item) > 0)
      tabs.Choose(pool);
  UpdateShow();
}

// Shows how likely each prize is. The table has the chances in 1/10000.
void GuBaoTanBaoPanel::_onButton_gongshiBtnClick() {
  const SuanguaData& pool = Pool();
  std::string text;
  for (size_t i = 0; i < pool.idArray.size(); ++i) {
    const Inventory& item = Tables().inventory[pool.idArray[i]];
    const std::string prize = fmt::format("{}x{}", item.name, pool.numArray.at(i));
    text += fmt::format("\n{} {:.2f}%", TextManager::SetQualityColor(prize, item.quality),
                        pool.weightArr.at(i) / 100.0);
  }
  HelpPanel::Instance().Show("奖励预览", "物品概率公示", text);
}

// Returns why the player can't draw so many prizes, or "" if he can. If he can buy what he lacks,
// the button stays usable, because it leads to the shop.
std::string GuBaoTanBaoPanel::WhyNoDraws(int count) const {
  if (const std::string refusal = TooManyDraws(count); !refusal.empty()) return refusal;
  const SuanguaData& pool = Pool();
  const int cost = pool.costNum * count;
  if (OfferOf(pool) || Player().ComputeInventoryNum(pool.costID) >= cost) return "";
  return fmt::format("{}不足{}", Tables().inventory[pool.costID].name, cost);
}

// Draws prizes. If the player can't pay for them, offers him what he lacks.
void GuBaoTanBaoPanel::DrawPrizes(int count) {
  if (const std::string refusal = TooManyDraws(count); !refusal.empty())
    return MessageManger::Show(refusal);
  const SuanguaData& pool = Pool();
  const int cost = pool.costNum * count;
  if (Player().ComputeInventoryNum(pool.costID) >= cost)
    return AskForDraws(Ancient::firstPool + tabs.Chosen(), count, DrawOf::AncientTreasures);
  MessageManger::Show(fmt::format("{}不足{}", Tables().inventory[pool.costID].name, cost));
  if (const ShopItemData* offer = OfferOf(pool)) BuyPanel::Show(*offer);
}

// Lets the icon swing like a compass needle.
void GuBaoTanBaoPanel::ShowIconInitAnimation() {
  SceneObject& icon = iconImage;
  icon.SetRotation(0);
  swing = Sequence(this)
              .Append(TurnTo(icon, 15, 1))
              .Append(TurnTo(icon, -25, 1))
              .Append(TurnTo(icon, 0, 1))
              .SetLoops(Tween::forever);
}

// Shows the prizes of one or ten draws.
void OnDrawn(const TocSuanGua& reply) {
  if (reply.count == 1) return MessageManger::ShowInventory(reply.itemRewards);
  MessageManger::Show("您成功进行了十次探宝");
  if (!GuBaoTanBaoPanel::_instance) return MessageManger::ShowInventory(reply.itemRewards);
  // The panel with the prizes offers ten more draws, and says that each costs ten compasses.
  constexpr int compass = 545, compassesPerDraw = 10;
  DaojuTimesShowPanel::Show(reply.itemRewards, compass, compassesPerDraw,
                            {GuBaoTanBaoPanel::_instance.Get(),
                             [] { GuBaoTanBaoPanel::_instance->DrawPrizes(/*count=*/10); }});
}

}  // namespace

void ShowDrawsFor(int fragment) {
  PagesAbove::Open("GuBaoTanBaoPanel", "探宝阁");
  GuBaoTanBaoPanel::_instance->ChoosePoolWith(fragment);
}

void RegisterExploration() {
  MyLauncher::Add<GuBaoTanBaoPanel>("GuBaoTanBaoPanel", "探宝阁");
  MyLauncher::Add<DaojuTimesShowPanel>("DaojuTimesShowPanel");
  Answers<TocSuanGua>::On({DrawOf::AncientTreasures}, OnDrawn);
}
