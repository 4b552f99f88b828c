#include "features/home/YaoYuanPanel.h"

#include "config/columns.h"
#include "config/elixir.h"
#include "config/interface.h"
#include "config/item.h"
#include "config/shop.h"
#include "core/MessageManger.h"
#include "core/ToolManager.h"
#include "core/words.h"
#include "features/equipment/LingPoPanel.h"
#include "features/home/InquireElixirPanel.h"
#include "features/home/herbs.h"
#include "features/home/home.h"
#include "player/InventoryItem.h"
#include "player/LocalCacheData.h"
#include "protocol/operations.h"
#include "protocol/ruins.h"
#include "rules/garden.h"
#include "rules/goods.h"
#include "rules/parameters.h"
#include "ui/BuyPanel.h"
#include "ui/Cost.h"
#include "ui/SureDialoguePanel.h"
#include "ui/offers.h"
#include "ui/screen.h"

using namespace GameServerMessage;

using namespace GardenOp;

namespace {

std::string NameOfHerb(const Inventory& seed) {
  const Inventory* herb = HerbOfSeed(seed);
  return herb ? herb->name : seed.name;
}

bool CanGrow(const YaoTianSingleInfo& plot) {
  return plot.startTime != 0 && !IsFull(plot);
}

// Finds a seed in the bag for each of these herbs. Returns the indexes of the stacks with the
// seeds. Only the herbs without a seed stay in `herbs`.
std::vector<int64_t> TakeSeeds(std::vector<std::string>& herbs) {
  std::vector<int64_t> seeds;
  for (const auto& [index, stack] : Player().skillItemList) {
    if (!IsSeed(*stack->invetory)) continue;
    const std::string herb = NameOfHerb(*stack->invetory);
    for (int left = stack->count; left > 0; --left) {
      const auto wanted = std::ranges::find(herbs, herb);
      if (wanted == herbs.end()) break;
      herbs.erase(wanted);
      seeds.push_back(index);
    }
  }
  return seeds;
}

}  // namespace

// Shows a plot of the herb garden: with its plant, free, or still wild.
void YaoYuanItemUI::SetInfo(int plot) {
  index = plot;
  const bool isUnlocked = plot < std::ssize(Plots());
  const YaoTianSingleInfo* info = isUnlocked ? &Plots()[size_t(plot)] : nullptr;
  const bool isPlanted = info && info->startTime != 0;
  const Inventory* seed = isPlanted ? Tables().inventory.Find(info->zhongziID) : nullptr;
  addBg.SetActive(isUnlocked && !seed);
  if (seed) return ShowPlant(*info, *seed);
  icon.SetPicture(isUnlocked ? "soil" : "wilds");
  nameText.SetText("");
  timeText.SetText(isUnlocked ? "可种植" : "未开辟");
}

// A plant bears several herbs, one after the other. Shows when the next one is ripe.
void YaoYuanItemUI::ShowPlant(const YaoTianSingleInfo& plot, const Inventory& seed) {
  isSown = false;
  icon.SetItem(NameOfHerb(seed), seed.quality);
  nameText.SetText(NameOfHerb(seed));
  // shouQuNum is how many of its herbs the player has harvested.
  if (Ripened(plot) > plot.shouQuNum) return timeText.SetText("可收获");
  const YaoCaiData* herb = RowOfSeed(seed.id);
  if (!herb) return timeText.SetText("");
  const int secondsPerHerb = herb->hour, nextHerb = plot.shouQuNum + 1;
  const int ripeAt = secondsPerHerb * nextHerb;
  timeText.SetText(ToolManager::GetCommonTimeStateStr(ripeAt - GrownFor(plot)));
}

// Opens the details of the plant, or lets the player choose a seed for a free plot.
void YaoYuanItemUI::OnClick() {
  if (index >= std::ssize(Plots())) return MessageManger::Show("尚未开辟");
  if (Plots()[size_t(index)].startTime != 0) return YaoYuanInfoPanel::Instance().Show(index);
  // The player has just sown this plot, and the server hasn't replied yet.
  if (isSown && Model().Awaits<TosYaoYuanOP>()) return MessageManger::Show("请稍候……");
  const auto sow = [this, plot = index](const Shared<InventoryItem>& seed) {
    if (!seed) return;
    Model().CTosYaoYuanOP(plot, Sow, seed->index);
    isSown = true;
  };
  LingPoPanel::Show("种子", IsSeed, {this, sow});
}

void YaoYuanPanel::OnCreate() {
  UpdateOn({PlayerChange::Home});
}

void YaoYuanPanel::Hide() {
  series.Stop();
  SinglePanel::Hide();
}

void YaoYuanPanel::UpdateShow() {
  std::vector<int> places;
  for (int i = 0; i < PlotPlaces(); ++i) places.push_back(i);
  listGo.Fill(places, &YaoYuanItemUI::SetInfo);
  roomText.SetText("药田 {}/{}", Plots().size(), PlotPlaces());
  yaoyuanBg.SetActive(std::ranges::any_of(Plots(), [](const auto& p) { return p.startTime > 0; }));
}

std::string YaoYuanPanel::WhyNoGrowth() {
  if (std::ranges::none_of(Plots(), CanGrow)) return "没有药草可加速";
  return Player().ComputeInventoryNum(Goods::dragonBlood) < SpeedUpPrice() ? "真龙魔血不足" : "";
}

// Asks whether to speed up all plants, or as many as the player can today, and what that costs.
void YaoYuanPanel::OnAddSpeedClick() {
  if (series.IsRunning()) return;
  const auto start = [this] {
    nextPlot = 0;
    series.Start([this] { return SpeedUpNext(); });
  };
  const int leftToday = SpeedUpsADay() - Player().YaoYuanAddSpeedTimes;
  const int owned = Player().ComputeInventoryNum(Goods::dragonBlood);
  int plots = 0, price = 0;
  for (const YaoTianSingleInfo& plot : Plots()) {
    if (plot.startTime == 0 || SpeedUpLimit(plot)) continue;
    const int next = SpeedUpPrice(plots);  // each speed-up raises the price
    if (plots >= leftToday || price + next > owned) break;
    price += next;
    ++plots;
  }
  if (plots == 0) return start();  // SpeedUpNext shows why no plot can be sped up.
  Cost()
      .Item(Goods::dragonBlood, price)
      .Ask("一键加速", fmt::format("为{}块药田加速", plots), {this, start});
}

// Sends the request for the next plot whose plant can be sped up. Returns nothing if there is none.
std::optional<Request> YaoYuanPanel::SpeedUpNext() {
  while (nextPlot < Plots().size()) {
    const YaoTianSingleInfo& plot = Plots()[nextPlot++];
    if (!CanGrow(plot)) continue;
    if (const char* limit = SpeedUpLimit(plot)) {
      MessageManger::Show(limit);
      if (Player().YaoYuanAddSpeedTimes >= SpeedUpsADay()) return {};
      continue;
    }
    if (Player().ComputeInventoryNum(Goods::dragonBlood) < SpeedUpPrice()) {
      MessageManger::Show("真龙魔血不足");
      return {};
    }
    return Model().CTosYaoYuanOP(int(nextPlot) - 1, SpeedUp, /*itemIndex=*/1);
  }
  return {};
}

std::string YaoYuanPanel::WhyNoPlace() {
  if (std::ssize(Plots()) >= PlotPlaces()) return "暂无可开辟药田";
  return Player().ComputeInventoryNum(Goods::spiritSoil) < soilForPlot
             ? fmt::format("灵土不足{}块", Numeral(soilForPlot))
             : "";
}

void YaoYuanPanel::OnKaiPiClick() {
  SureDialoguePanel::Show("开辟药田",
                          fmt::format("是否愿意花费{}块灵土开辟药田？", Numeral(soilForPlot)),
                          "kaipilingtu");
}

// Returns why the player can't extend his garden, or an empty text. Extending it costs spirit soil.
std::string YaoYuanPanel::WhyNoSoil() {
  if (PlotPlaces() > largestGardenToExtend) return "当前已没有可扩建的药田";
  const int price = SoilToExtend(PlotPlaces());
  return Player().ComputeInventoryNum(Goods::spiritSoil) < price
             ? fmt::format("灵土不足：{}块", price)
             : "";
}

// Asks whether to pay for a larger garden.
void YaoYuanPanel::OnExtendClick() {
  // Each purchase raises the price, so taps are ignored until the server has replied to the
  // previous purchase.
  if (Model().Awaits<TosYaoYuanOP>()) return;
  SureDialoguePanel::Show("扩建药园",
                          fmt::format("是否愿意花费{}块灵土扩建药园？", SoilToExtend(PlotPlaces())),
                          "kuojianyaoyuan");
}

std::string YaoYuanPanel::WhyNoHarvest() {
  const bool isAnyRipe = std::ranges::any_of(Plots(), [](const YaoTianSingleInfo& plot) {
    return plot.startTime != 0 && Ripened(plot) > plot.shouQuNum;
  });
  return isAnyRipe ? "" : "暂无可收货药草";
}

void YaoYuanPanel::OnGetClick() {
  Model().CTosYaoYuanOP(0, HarvestAll, 0);
}

void YaoYuanPanel::OnPeiFangClick() {
  InquireElixirPanel::Instance().Show(InquireElixirPanel::ForGarden);
}

// Sows all herbs of the recipe for this elixir, each on a plot of its own. If seeds are missing,
// offers to sell them.
void YaoYuanPanel::AddPeiFang(int id) {
  const auto recipe = LocalCacheData::dic_WuXingLianDanLocalInfo.find(id);
  if (recipe == LocalCacheData::dic_WuXingLianDanLocalInfo.end())
    return MessageManger::Show("您没有学会此丹药的配方");
  const size_t count = recipe->second.size();
  const std::vector<int> plots = FreePlots();
  if (plots.size() < count)
    return MessageManger::Show(fmt::format("可种植药田数量小于{}块", count));

  std::vector<std::string> missing;  // the herbs for which the player still needs a seed
  for (const auto& part : recipe->second) missing.push_back(part.InventoryName);
  const std::vector<int64_t> seeds = TakeSeeds(missing);
  if (!missing.empty()) return OfferSeeds(missing);
  series.Start([plots, seeds, next = size_t{0}]() mutable -> std::optional<Request> {
    if (next == seeds.size()) return {};
    const size_t i = next++;
    return Model().CTosYaoYuanOP(plots[i], Sow, seeds[i]);
  });
}

// Offers to sell the player the seeds that he lacks for sowing. `missing` contains the names of the
// herbs.
void YaoYuanPanel::OfferSeeds(const std::vector<std::string>& missing) {
  const GameParam* shops = Tables().gameparam.Find(Parameter::SeedShops);
  std::vector<int> offers;
  for (const int shop : shops ? config::Ints(shops->param1) : std::vector<int>{})
    for (const ShopItemData* offer : OffersOf(shop)) {
      const Inventory* seed =
          offer->inventoryIDs.empty() ? nullptr : Tables().inventory.Find(offer->inventoryIDs[0]);
      if (seed && IsSeed(*seed) && std::ranges::count(missing, NameOfHerb(*seed)))
        offers.push_back(offer->id);
    }
  for (const std::string& name : missing) MessageManger::Show(name + "种子不足");
  BuyPanel::Show(offers);
}

// Registers the pages of the herb garden, and the requests that are sent after the player has
// confirmed a question.
void RegisterGarden() {
  MyLauncher::Add<YaoYuanPanel>("YaoYuanPanel", "药园");
  MyLauncher::Add<YaoYuanInfoPanel>("YaoYuanInfoPanel", "药田");
  RegisterQuickPlanting();
  SureDialoguePanel::AddAction("kaipilingtu",
                               [] { Model().CTosYaoYuanOP(/*index=*/0, Open, /*itemIndex=*/0); });
  SureDialoguePanel::AddAction("kuojianyaoyuan", [] {
    Model().CTosYaoYuanOP(/*index=*/0, Extend, /*itemIndex=*/0);
    MessageManger::Show("灵土入药园");
  });
  SureDialoguePanel::AddAction("chanchu", [](const Question& about) {
    Model().CTosYaoYuanOP(about.parama, Uproot, /*itemIndex=*/1);
  });
  SureDialoguePanel::AddAction("addspeed", [](const Question& about) {
    Model().CTosYaoYuanOP(about.parama, SpeedUp, /*itemIndex=*/1);
  });
}
