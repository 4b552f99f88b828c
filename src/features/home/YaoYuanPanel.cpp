#include "features/home/YaoYuanPanel.h"

#include "config/columns.h"
#include "config/elixir.h"
#include "config/interface.h"
#include "config/item.h"
#include "config/shop.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "core/words.h"
#include "engine/Layout.h"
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

// What requests without an item send as the item's index.
constexpr int noItemForPlot = 1, noItemForGarden = 0;

std::string NameOfHerb(const Inventory& seed) {
  const Inventory* herb = HerbOfSeed(seed);
  return herb ? herb->name : seed.name;
}

bool CanGrow(const YaoTianSingleInfo& plot) {
  return plot.startTime != 0 && !IsFull(plot);
}

struct FoundSeeds {
  std::vector<int64_t> stacks;       // for each seed, the index of its stack
  std::vector<std::string> missing;  // the herbs for which the bag has no seed
};

// Finds a seed in the bag for each of these herbs.
FoundSeeds FindSeeds(std::vector<std::string> herbs) {
  std::vector<int64_t> stacks;
  for (const auto& [index, stack] : Player().skillItemList) {
    if (!IsSeed(*stack->invetory)) continue;
    const std::string herb = NameOfHerb(*stack->invetory);
    for (int left = stack->count; left > 0; --left) {
      const auto wanted = std::ranges::find(herbs, herb);
      if (wanted == herbs.end()) break;
      herbs.erase(wanted);
      stacks.push_back(index);
    }
  }
  return {.stacks = stacks, .missing = herbs};
}

// Returns how many plants the player can speed up now, and what that costs.
std::pair<int, int> OfferForAllPlots() {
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
  return {plots, price};
}

// The fewer beds a garden has, the larger they are.
int BedsInRow(int places) {
  return places <= 4 ? 2 : places <= 9 ? 3 : 4;
}

float HeightOfBed(int bedsInRow) {
  return bedsInRow == 2 ? 200 : bedsInRow == 3 ? 164 : 140;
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
  icon.SetActive(seed);
  nameText.SetActive(seed);
  if (seed) return ShowPlant(*info, *seed);
  bed.SetPicture(isUnlocked ? "soil" : "wilds");
  timeText.SetText(isUnlocked ? "可种植" : "未开辟");
}

// A plant bears several herbs, one after the other. Shows when the next one is ripe.
void YaoYuanItemUI::ShowPlant(const YaoTianSingleInfo& plot, const Inventory& seed) {
  isSowing = false;  // the server has confirmed it
  icon.SetPicture(fmt::format("thing {} {}", seed.quality, NameOfHerb(seed)));
  nameText.SetText(TextManager::SetQualityColor(NameOfHerb(seed), seed.quality));
  // shouQuNum is how many of its herbs the player has harvested.
  const bool isRipe = Ripened(plot) > plot.shouQuNum;
  bed.SetPicture(isRipe ? "soil" : "drawing places/sprouts");
  icon.Object().SetScale(isRipe ? 1 : 0.65f);
  if (isRipe) return timeText.SetText("可收获");
  const YaoCaiData* herb = RowOfSeed(seed.id);
  if (!herb) return timeText.SetText("");
  const int secondsPerHerb = herb->hour;  // in spite of its name, it holds seconds
  const int ripeAt = secondsPerHerb * (plot.shouQuNum + 1);
  timeText.SetText(ToolManager::GetCommonTimeStateStr(ripeAt - GrownFor(plot)));
}

// Opens the details of the plant, or lets the player choose a seed for a free plot.
void YaoYuanItemUI::OnClick() {
  if (index >= std::ssize(Plots())) return MessageManger::Show("尚未开辟");
  if (Plots()[size_t(index)].startTime != 0) return YaoYuanInfoPanel::Instance().Show(index);
  // The player has just sown this plot, and the server hasn't replied yet.
  if (isSowing && Model().Awaits<TosYaoYuanOP>()) return MessageManger::Show("请稍候……");
  const auto sow = [this, plot = index](const Shared<InventoryItem>& seed) {
    if (!seed) return;
    Model().CTosYaoYuanOP(plot, Sow, seed->index);
    isSowing = true;
  };
  LingPoPanel::Show("种子", IsSeed, {this, sow});
}

void YaoYuanPanel::Hide() {
  series.Stop();
  SinglePanel::Hide();
}

void YaoYuanPanel::UpdateShow() {
  std::vector<int> places;
  for (int i = 0; i < PlotPlaces(); ++i) places.push_back(i);
  auto& grid = *listGo.Object().Get<Layout>();
  Layout::Settings settings = grid.Get();
  settings.columns = BedsInRow(PlotPlaces());
  grid.Set(settings);
  listGo.Fill(places, [&](YaoYuanItemUI& bed, int plot) {
    bed.Object().SetSize({0, HeightOfBed(settings.columns)});  // as wide as its column
    bed.SetInfo(plot);
  });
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
  const auto [plots, price] = OfferForAllPlots();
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
      continue;  // the limit is only that of this plant
    }
    if (Player().ComputeInventoryNum(Goods::dragonBlood) < SpeedUpPrice()) {
      MessageManger::Show("真龙魔血不足");
      return {};
    }
    return Model().CTosYaoYuanOP(int(nextPlot) - 1, SpeedUp, noItemForPlot);
  }
  return {};
}

std::string YaoYuanPanel::WhyNoPlace() {
  if (std::ssize(Plots()) >= PlotPlaces()) return "暂无可开辟药田";
  if (Player().ComputeInventoryNum(Goods::spiritSoil) >= soilForPlot) return "";
  return fmt::format("灵土不足{}块", Numeral(soilForPlot));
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
  if (Player().ComputeInventoryNum(Goods::spiritSoil) >= price) return "";
  return fmt::format("灵土不足：{}块", price);
}

// Asks whether to pay for a larger garden.
void YaoYuanPanel::OnExtendClick() {
  // Each purchase raises the price, so the next one must wait for the server's reply.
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
  Model().CTosYaoYuanOP(/*index=*/0, HarvestAll, noItemForGarden);
}

void YaoYuanPanel::OnPeiFangClick() {
  InquireElixirPanel::Instance().Show(InquireElixirPanel::ForGarden);
}

// Sows the herbs for this elixir, each on its own plot. If seeds are missing, offers to sell them.
void YaoYuanPanel::AddPeiFang(int id) {
  const auto recipe = LocalCacheData::dic_WuXingLianDanLocalInfo.find(id);
  if (recipe == LocalCacheData::dic_WuXingLianDanLocalInfo.end())
    return MessageManger::Show("您没有学会此丹药的配方");
  const size_t count = recipe->second.size();
  const std::vector<int> plots = FreePlots();
  if (plots.size() < count)
    return MessageManger::Show(fmt::format("可种植药田数量小于{}块", count));
  std::vector<std::string> herbs;
  for (const auto& part : recipe->second) herbs.push_back(part.InventoryName);
  const FoundSeeds seeds = FindSeeds(herbs);
  if (!seeds.missing.empty()) return OfferSeeds(seeds.missing);
  series.Start([plots, seeds = seeds.stacks, next = size_t{0}]() mutable -> std::optional<Request> {
    if (next == seeds.size()) return {};
    const size_t i = next++;
    return Model().CTosYaoYuanOP(plots[i], Sow, seeds[i]);
  });
}

// Offers to sell the player the seeds of these herbs, which he lacks for sowing.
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

// Registers the pages of the herb garden, and what happens when the player has agreed.
void RegisterGarden() {
  MyLauncher::Add<YaoYuanPanel>("YaoYuanPanel", "药园");
  MyLauncher::Add<YaoYuanInfoPanel>("YaoYuanInfoPanel", "药田");
  RegisterQuickPlanting();
  SureDialoguePanel::AddAction("kaipilingtu",
                               [] { Model().CTosYaoYuanOP(/*index=*/0, Open, noItemForGarden); });
  SureDialoguePanel::AddAction("kuojianyaoyuan", [] {
    Model().CTosYaoYuanOP(/*index=*/0, Extend, noItemForGarden);
    MessageManger::Show("灵土入药园");
  });
  SureDialoguePanel::AddAction("chanchu", [](const Question& about) {
    Model().CTosYaoYuanOP(about.parama, Uproot, noItemForPlot);
  });
  SureDialoguePanel::AddAction("addspeed", [](const Question& about) {
    Model().CTosYaoYuanOP(about.parama, SpeedUp, noItemForPlot);
  });
}
