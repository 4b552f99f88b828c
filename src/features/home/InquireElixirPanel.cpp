#include "features/home/InquireElixirPanel.h"

#include "config/elixir.h"
#include "config/item.h"
#include "features/home/LianDanPanel.h"
#include "features/home/YaoYuanPanel.h"
#include "features/home/home.h"
#include "player/LocalCacheData.h"
#include "protocol/bag.h"
#include "ui/screen.h"

std::string InquireElixirPanel::TakenElixirs() {
  std::vector<std::pair<uint32_t, std::map<int, std::string>>> groups;
  for (const auto& [itemID, taken] : Player().listDanYaoInfo) {
    const Inventory* item = Tables().inventory.Find(itemID);
    const DanYaoData* elixir =
        item && !item->values.empty() ? Tables().danyaoData.Find(item->values[0]) : nullptr;
    if (!elixir) continue;
    auto group =
        std::ranges::find(groups, elixir->type, [](const auto& each) { return each.first; });
    if (group == groups.end()) group = groups.insert(group, {elixir->type, {}});
    group->second[elixir->id] =
        fmt::format("{}：{}{}\n", elixir->name, taken->count,
                    elixir->nums >= 1 ? fmt::format("/{}", elixir->nums) : "");
  }
  std::string text;
  for (const auto& [type, elixirs] : groups)
    for (const auto& [id, line] : elixirs) text += line;
  return text;
}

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

void InquireElixirPanel::Show(Mode shown) {
  mode = shown;
  const bool isRecipes = mode != Taken;
  tileText.SetText(isRecipes ? "配方信息" : "丹药信息");
  const std::string taken = isRecipes ? "" : TakenElixirs();
  proText.SetText(isRecipes ? "" : taken.empty() ? "尚未服用丹药" : "丹药信息总览\n\n" + taken);
  std::vector<int> elixirs;
  for (const auto& [elixir, herbs] : LocalCacheData::dic_WuXingLianDanLocalInfo)
    if (Tables().inventory.Find(elixir)) elixirs.push_back(elixir);
  _list.Fill(elixirs, [this](ItemElixirUI& row, int elixir) {
    row.SetInfo(elixir, mode == ForGarden ? "种植" : "炼制");
  });
  noneText.SetActive(elixirs.empty());
  _goPeiFang.SetActive(isRecipes);
  _goDanYao.SetActive(!isRecipes);
  SinglePanel::Show();
}

void InquireElixirPanel::Use(int elixir) {
  const auto use = [&](const auto& panel) {
    if (!panel || !panel->IsShown()) return;
    panel->AddPeiFang(elixir);
    Hide();
  };
  if (mode == ForFurnace) use(LianDanPanel::_instance);
  if (mode == ForGarden) use(YaoYuanPanel::_instance);
}

void RegisterRecipes() {
  MyLauncher::Add<InquireElixirPanel>("InquireElixirPanel", "配方信息");
}
