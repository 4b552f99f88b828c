#include "features/home/InquireElixirPanel.h"

#include "config/elixir.h"
#include "config/item.h"
#include "features/home/LianDanPanel.h"
#include "features/home/YaoYuanPanel.h"
#include "features/home/home.h"
#include "player/LocalCacheData.h"
#include "protocol/bag.h"
#include "ui/screen.h"

namespace {

const DanYaoData* ElixirOf(int itemID) {
  const Inventory* item = Tables().inventory.Find(itemID);
  return item && !item->values.empty() ? Tables().danyaoData.Find(item->values[0]) : nullptr;
}

}  // namespace

// Returns a line for each elixir that the player has taken: how many, and how many he can take.
std::string InquireElixirPanel::TakenElixirs() {
  // Elixirs of the same type stand together, sorted by id.
  Dictionary<uint32_t, std::map<int, std::string>> lines;
  for (const auto& [itemID, taken] : Player().listDanYaoInfo) {
    const DanYaoData* elixir = ElixirOf(itemID);
    if (!elixir) continue;
    // In the table, 0 stands for no limit.
    const std::string limit = elixir->nums > 0 ? fmt::format("/{}", elixir->nums) : "";
    lines[elixir->type][elixir->id] = fmt::format("{}：{}{}\n", elixir->name, taken->count, limit);
  }
  std::string text;
  for (const auto& [type, ofType] : lines)
    for (const auto& [id, line] : ofType) text += line;
  return text;
}

// Shows the elixir with the herbs from which the player has brewed it.
void ItemElixirUI::SetInfo(int itemID, const char* verb) {
  elixir = itemID;
  const Inventory& item = Tables().inventory[elixir];
  icon.Show(item);
  std::string text = item.name + ": ";
  for (const auto& herb : LocalCacheData::dic_WuXingLianDanLocalInfo[elixir])
    text += fmt::format("{}x{}  ", herb.InventoryName, herb.count);
  _desc.SetText(text);
  btn.SetText(verb);
}

void ItemElixirUI::OnClick() {
  InquireElixirPanel::Instance().Use(elixir);
}

// Shows the elixirs that the player has taken, or the recipes for his furnace or his garden.
void InquireElixirPanel::Show(Mode shown) {
  mode = shown;
  _goPeiFang.SetActive(mode != Taken);
  _goDanYao.SetActive(mode == Taken);
  if (mode == Taken)
    ShowTaken();
  else
    ShowRecipes();
  SinglePanel::Show();
}

void InquireElixirPanel::ShowTaken() {
  const std::string taken = TakenElixirs();
  tileText.SetText("丹药信息");
  proText.SetText(taken.empty() ? "尚未服用丹药" : "丹药信息总览\n\n" + taken);
}

// Lists the elixirs that the player has brewed, to brew one again or to plant its herbs.
void InquireElixirPanel::ShowRecipes() {
  tileText.SetText("配方信息");
  std::vector<int> elixirs;
  for (const auto& [elixir, herbs] : LocalCacheData::dic_WuXingLianDanLocalInfo)
    if (Tables().inventory.Find(elixir)) elixirs.push_back(elixir);
  _list.Fill(elixirs, [this](ItemElixirUI& row, int elixir) {
    row.SetInfo(elixir, mode == ForGarden ? "种植" : "炼制");
  });
  noneText.SetActive(elixirs.empty());
}

// Puts the herbs for this elixir into the furnace, or sows them in the garden.
void InquireElixirPanel::Use(int elixir) {
  const auto passTo = [&](const auto& panel) {
    if (!panel || !panel->IsShown()) return;
    panel->AddPeiFang(elixir);
    Hide();
  };
  if (mode == ForFurnace) passTo(LianDanPanel::_instance);
  if (mode == ForGarden) passTo(YaoYuanPanel::_instance);
}

void RegisterRecipes() {
  MyLauncher::Add<InquireElixirPanel>("InquireElixirPanel", "配方信息");
}
