#include "features/home/LianHuaLuPanel.h"

#include "config/elixir.h"
#include "config/item.h"
#include "core/Main.h"
#include "core/MessageManger.h"
#include "core/Notifier.h"
#include "core/TextManager.h"
#include "features/home/LianQiPanel.h"
#include "features/home/SelectHerbsPanel.h"
#include "features/home/home.h"
#include "player/OfRole.h"
#include "protocol/operations.h"
#include "protocol/ruins.h"
#include "rules/forge.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

const LianDanLuData* Brew() {
  const auto& furnaces = Player().listLianHuaLuData;
  const bool isBusy =
      !furnaces.empty() && !furnaces[0].items.empty() && Tables().peifangdata.Find(furnaces[0].id);
  return isBusy ? furnaces.data() : nullptr;
}

// A count of 0 stands for one elixir.
int ElixirsIn(const LianDanLuData& brew) {
  return std::max(brew.count, 1);
}

int BrewingTime(const LianDanLuData& brew) {
  return ElixirsIn(brew) * Tables().peifangdata[brew.id].costTime;
}

int TimeLeft(const LianDanLuData& brew) {
  return std::max(brew.startTime + BrewingTime(brew) - Main::_instance->GetCurrentTime(), 0);
}

std::string Remaining(int seconds) {
  std::string text;
  if (seconds >= 3600) text += fmt::format("{}时", seconds / 3600);
  if (seconds % 3600 >= 60) text += fmt::format("{}分", seconds % 3600 / 60);
  return text.empty() ? fmt::format("{}秒", seconds) : text;
}

// The start time of the brew that the player has last taken out or given up.
OfRole<int> startOfRemoved;

void EmptyFurnace() {
  // After a reconnect, the reply may be about an earlier brew. Then the present one stays.
  if (const LianDanLuData* brew = Brew(); brew && brew->startTime != *startOfRemoved) return;
  PlayerInfoForSocket::_instance->listLianHuaLuData.clear();
  Notifier::Notify(PlayerChange::Home);
}

// Returns the elixir recipes that the player has learned, by the type of the elixir.
Dictionary<int, std::vector<const PeiFangData*>> LearnedRecipes() {
  Dictionary<int, std::vector<const PeiFangData*>> recipes;
  for (const int id : Player().listPeiFangIDs) {
    const PeiFangData* recipe = Tables().peifangdata.Find(id);
    if (recipe && !IsForged(*recipe) && Tables().inventory.Find(recipe->resultIDs))
      recipes[recipe->rootType].push_back(recipe);
  }
  return recipes;
}

}  // namespace

void ElixirItemUi::SetInfo(const Line& line) {
  const ElixirTypeData* kind = Tables().elixirTypeData.Find(line.kind);
  nameText.SetText(line.recipe || !kind ? "" : kind->name);
  childText.SetText(line.recipe ? line.recipe->name : "");
  arrow.SetText(line.recipe ? "" : line.isOpen ? "▼" : "▶");
}

void LianHuaLuPanel::OnCreate() {
  UpdateOn({PlayerChange::Bag, PlayerChange::Home, PropCouple::JingLi});
}

// Shows the recipe that is in the furnace, or else the first one that the player has learned.
void LianHuaLuPanel::Show() {
  openKind = 0;  // in the list, no type of elixirs is open
  const LianDanLuData* brew = Brew();
  wasRunning = brew && TimeLeft(*brew) > 0;
  const auto learned = LearnedRecipes();
  const PeiFangData* first = learned.empty() ? nullptr : learned.begin()->second[0];
  Choose(brew ? &Tables().peifangdata[brew->id] : first);
  list.ScrollToTop();
  SinglePanel::Show();
}

void LianHuaLuPanel::OnSecond() {
  if (!Brew()) return;
  ShowBrew();
  if (std::exchange(wasRunning, TimeLeft(*Brew()) > 0) && !wasRunning)
    MessageManger::Show("可以收丹啦");
}

// Lists the types of elixirs, and below the open type its recipes, the best (highest id) first.
void LianHuaLuPanel::FillList() {
  std::vector<ElixirItemUi::Line> lines;
  for (auto [kind, recipes] : LearnedRecipes()) {
    const bool isOpen = kind == openKind;
    lines.push_back({.kind = kind, .recipe = nullptr, .isOpen = isOpen});
    if (!isOpen) continue;
    std::ranges::sort(recipes, std::greater(), &PeiFangData::id);
    for (const PeiFangData* recipe : recipes)
      lines.push_back({.kind = kind, .recipe = recipe, .isOpen = false});
  }
  none.SetActive(lines.empty());
  ground.SetActive(!lines.empty());
  list.Fill(lines, &ElixirItemUi::SetInfo);
}

void LianHuaLuPanel::OnLineTap(ElixirItemUi::Line line) {
  if (line.recipe) return Choose(line.recipe);
  openKind = openKind == line.kind ? 0 : line.kind;
  FillList();
}

void LianHuaLuPanel::Choose(const PeiFangData* recipe) {
  data = recipe;
  times = 1;
  UpdateShow();
}

void LianHuaLuPanel::UpdateShow() {
  FillList();
  ShowBrew();
  jingliText.SetText("精力值：{}", Player().JingLi);
  main.SetActive(data);
  if (data) ShowRecipe();
}

// Shows the chosen recipe, and what the player needs to brew it `times` times.
void LianHuaLuPanel::ShowRecipe() {
  const Inventory& elixir = Tables().inventory[data->resultIDs];
  icon.Show(elixir);
  nameText.SetText(elixir.name);
  descText.SetText(elixir.des);
  // Brewing costs energy (jingli). resultRates is the chance of success in hundredths of a percent.
  const int need = times * data->jingli;
  const bool hasEnough = Player().JingLi >= need;
  const std::string energy = fmt::format("精力值{}({})", need, hasEnough ? "满足" : "不足");
  const std::string chance = fmt::format("基础成功率：{}%", data->resultRates / 100);
  needText.SetText(
      TextManager::SetColor(energy, hasEnough ? ColorMySelf::Green : ColorMySelf::Red) + "\n" +
      TextManager::SetRedColor(chance));
  timesText.SetText("炼制数量：{}颗", times);
  listDuanZaoItem.Fill(MaterialsOf(*data, times), [](DuanZaoItem& cell, const auto& part) {
    cell.SetInfo(part.first, part.second);
  });
}

// Shows what is in the furnace, and how long it still takes.
void LianHuaLuPanel::ShowBrew() {
  const LianDanLuData* brew = Brew();
  bar.SetActive(brew);
  if (!brew) {
    brewText.SetText("");
    timeText.SetText("在洞府长按丹炉，可自行投药");
    return stateBtn.SetText("空闲中");
  }
  const int left = TimeLeft(*brew), whole = BrewingTime(*brew);
  brewText.SetText("炼制：{}x{}", Tables().peifangdata[brew->id].name, ElixirsIn(*brew));
  bar.Set(whole - left, whole);
  timeText.SetText(left > 0 ? "剩余时间：" + Remaining(left) : "已完成");
  stateBtn.SetText(left > 0 ? "取消炼丹" : "开炉收丹");
}

std::string LianHuaLuPanel::WhyNoChange() {
  return Brew() ? "当前正在炼制丹药" : "";
}

std::string LianHuaLuPanel::WhyNothingToTake() {
  return Brew() ? "" : "尚未炼制丹药";
}

std::string LianHuaLuPanel::WhyNoBrew() const {
  if (Brew()) return "当前正在炼制丹药";
  if (!data) return "";
  if (Player().JingLi < times * data->jingli) return "精力不足";
  return MaterialsInBag(*data, times, bindToggle.IsOn()) ? "" : "材料不足";
}

// Asks the player how many elixirs he wants to brew.
void LianHuaLuPanel::OnChangeClick() {
  if (!data) return;
  const auto setTimes = [this](int amount) {
    if (Player().JingLi < int64_t{amount} * data->jingli) return MessageManger::Show("精力不足");
    times = amount;
    UpdateShow();
  };
  SelectHerbsPanel::Show(Tables().inventory[data->resultIDs], {this, setTimes});
}

// Brews the chosen elixir. Asks first if mixing bound and unbound materials would make it bound.
void LianHuaLuPanel::OnBrewClick() {
  if (!data) return;
  // The bag has enough of them, since WhyNoBrew has allowed the tap.
  const auto materials = MaterialsInBag(*data, times, bindToggle.IsOn());
  if (!materials->isMixed) return SureLianDan(materials->items);
  SureDialoguePanel::Show("炼丹",
                          "你使用了绑定和未绑定的材料混合炼丹，得到的丹药道具将绑定，确定继续吗？",
                          {this, [this, materials] { SureLianDan(materials->items); }});
}

void LianHuaLuPanel::SureLianDan(const std::vector<PackageItemInfo>& paid) {
  if (Model().Awaits<TosLianQi>()) return;  // The furnace may already be brewing.
  Model().CTosLianQi(paid, data->id, FurnaceOp::Brew, {bindToggle.IsOn(), times});
}

// Takes the finished elixirs out of the furnace, or gives up the brew.
void LianHuaLuPanel::OnStateClick() {
  const LianDanLuData* brew = Brew();
  if (!brew || Model().Awaits<TosLianQi>()) return;
  *startOfRemoved = brew->startTime;  // so that a late reply can't remove a newer brew
  // The protocol demands one number without a meaning to cancel a brew, and two to collect it.
  if (TimeLeft(*brew) > 0)
    Model().CTosLianQi(brew->items, brew->id, FurnaceOp::Cancel, {0});
  else
    Model().CTosLianQi(brew->items, brew->id, FurnaceOp::Collect, {0, 0});
}

// Tells the player how his work at the forge or at the elixir furnace has gone.
void LogicModel::STocLianQi(const TocLianQi& reply) {
  const PeiFangData* recipe = Tables().peifangdata.Find(reply.id);
  const std::string name = recipe ? recipe->name : "";
  const auto say = [&](const char* success, const char* failure) {
    MessageManger::Show(reply.bSuccess ? success : failure);
  };
  switch (reply.type) {
    case FurnaceOp::Forge:
      MessageManger::Show("锻造" + name + (reply.bSuccess ? "成功" : "失败"));
      if (LianQiPanel::_instance) LianQiPanel::_instance->SetUpDate(reply.id);
      break;
    case FurnaceOp::Brew:
      say("丹药开始炼制", "丹药开始炼制失败");
      break;
    case FurnaceOp::Collect:
      say("收丹成功", "炼制失败");
      if (reply.bSuccess) {
        const int made = reply.params.empty() ? 0 : reply.params[0];
        MessageManger::Show("获得：" + name + (made > 1 ? fmt::format("x{}", made) : ""));
      }
      EmptyFurnace();
      break;
    case FurnaceOp::Cancel:
      say("中止炼丹", "中止炼丹失败");
      if (reply.bSuccess) EmptyFurnace();
      break;
  }
}

void RegisterFurnaces() {
  MyLauncher::Add<LianHuaLuPanel>("LianHuaLuPanel", "八卦炉");
}
