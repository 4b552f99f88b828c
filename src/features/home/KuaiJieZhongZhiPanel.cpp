/*
 * Lists the seeds from the player's bag and sows one kind on several free plots, one request per
 * plot. Showing the panel, or a change to the bag or the garden, rebuilds `seeds`, and the rows
 * and both ways of sowing work from that list. A tap on a row asks for confirmation first, while
 * `sureBtn` sows the first seed directly. Both end in Plant, which hands the requests to
 * `planting`.
 */
#include "config/elixir.h"
#include "config/item.h"
#include "core/MessageManger.h"
#include "features/home/herbs.h"
#include "features/home/home.h"
#include "player/InventoryItem.h"
#include "protocol/operations.h"
#include "ui/BaseUI.h"
#include "ui/ItemIcon.h"
#include "ui/ItemRows.h"
#include "ui/MyLauncher.h"
#include "ui/Series.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

class ItemKuaiJieZhongZiUI final : public Component {
 public:
  void SetInfo(const Shared<InventoryItem>& seed) {
    icon.Show(*seed->invetory);
    count.SetText("{}x{}", seed->invetory->name, seed->count);
    // A `tips01` of "0" means that the item has no tip of its own, so its description is shown
    // instead.
    tips.SetText(seed->invetory->tips01 == "0" ? seed->invetory->des : seed->invetory->tips01);
  }
  void SetSelect(bool isSelected) const { select.SetActive(isSelected); }
  void SetReady(bool isReady) const { row.SetReady(isReady); }

 private:
  Image select{this, "select"};
  ItemIcon icon{this, "icon"};
  Label count{this, "count"};
  Label tips{this, "tips"};
  Button row{this, ""};
};

// The panel where the player sows one type of seed on many plots of the garden with a single tap.
class KuaiJieZhongZhiPanel final : public BaseUI {
  void OnCreate() override { UpdateOn({PlayerChange::Bag, PlayerChange::Home}); }
  void OnShow(Any, Any, Args args) override {
    amount.Choose(0);
    OnUpdateShow({}, args);
  }
  // Lists the seeds in the bag, from which the player chooses one to sow.
  void OnUpdateShow(Any, Args) override {
    seeds.clear();
    for (const auto& [index, stack] : Player().skillItemList)
      if (IsSeed(*stack->invetory)) seeds.push_back(stack);
    // Seeds with equal `orderIndex` keep their order from the bag, so the first row, which
    // `sureBtn` sows, doesn't change between refreshes without reason.
    std::ranges::stable_sort(seeds, {},
                             [](const auto& seed) { return seed->invetory->orderIndex; });
    listItems.Fill(seeds, &ItemKuaiJieZhongZiUI::SetInfo);
    // Must come after `seeds` is filled, because WhyNoSowing reads it.
    const bool isReady = WhyNoSowing().empty();
    for (size_t i = 0; i < listItems.Count(); ++i) {
      listItems[i].SetSelect(i == 0);  // `sureBtn` sows the first seed
      listItems[i].SetReady(isReady);
    }
    noneText.SetActive(seeds.empty());
  }
  void OnHide(Any) override { planting.Stop(); }

  bool IsForAll() const { return amount.Chosen() == 1; }

  // Sows the seed on all free plots or on five, until the seed bag (skillItemList) has no more.
  void Plant(const Shared<InventoryItem>& seed) {
    constexpr size_t plotsAtOnce = 5;
    std::vector<int> plots = FreePlots();
    // With 8 free plots and "五块" chosen, 5 remain; with 3 free plots, all 3 are used.
    if (!IsForAll() && plots.size() > plotsAtOnce) plots.resize(plotsAtOnce);
    planting.Start(
        [plots, index = seed->index, next = size_t{0}]() mutable -> std::optional<Request> {
          // The plots are fixed when planting starts, but the bag is looked up anew before each
          // request, since earlier sowing may have used up the stack.
          if (next == plots.size() || !Player().skillItemList.contains(index)) return {};
          return Model().CTosYaoYuanOP(plots[next++], GardenOp::Sow, index).ShowWait();
        });
  }

  std::string WhyNoSowing() const {
    if (seeds.empty()) return "请先选中一颗种子";
    return FreePlots().empty() ? "没有空闲的药田" : "";
  }

  // Asks whether to sow this seed on several plots at once.
  void OnSeedTap(Shared<InventoryItem> seed) {
    if (const std::string why = WhyNoSowing(); !why.empty()) return MessageManger::Show(why);
    // Without a herb row for this seed, the question names the seed itself.
    const YaoCaiData* herb = RowOfSeed(seed->invetory->id);
    SureDialoguePanel::Show(
        "快捷种植",
        fmt::format("您将使用{}，{}，请确定当前操作。", herb ? herb->name : seed->invetory->name,
                    IsForAll() ? "铺满整个药田" : "连续种植五块药田"),
        {this, [this, seed] { Plant(seed); }});
  }

  std::vector<Shared<InventoryItem>> seeds;
  Series planting{this, [] {}};

  // The order matters: IsForAll takes choice 1 as the whole garden, and OnShow goes back to choice
  // 0.
  Choice amount{this, {{"GameObject/#fiveTog", "五块"}, {"GameObject/#allTog", "全部"}}, [] {}};
  ItemRows<ItemKuaiJieZhongZiUI, Shared<InventoryItem>> listItems{this, "list",
                                                                  &KuaiJieZhongZhiPanel::OnSeedTap};
  Label noneText{this, "noneText"};
  Button sureBtn{this, "sureBtn", [this] { Plant(seeds[0]); }, "种植",
                 &KuaiJieZhongZhiPanel::WhyNoSowing};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};
};

}  // namespace

void RegisterQuickPlanting() {
  MyLauncher::Add<KuaiJieZhongZhiPanel>("KuaiJieZhongZhiPanel", "快捷种植");
}
