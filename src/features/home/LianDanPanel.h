#pragma once

#include <array>

#include "engine/Shared.h"
#include "player/InventoryItem.h"
#include "ui/ItemIcon.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"

// A cell with herbs, in the furnace or in the player's bag.
class MaterialsItemPanel final : public Component {
 public:
  struct Placed {
    Shared<InventoryItem> stack;
    int count = 0;
  };
  void SetInfo(const Placed& herbs);

 private:
  ItemIcon InventoryIcon{this, "InventoryIcon"};
  Label countText{this, "countText"};
  Label nameText{this, "nameText"};
};

// The furnace where the player brews any mix of herbs to discover elixirs.
class LianDanPanel final : public SinglePanel<LianDanPanel> {
 public:
  using Placed = MaterialsItemPanel::Placed;

  void Show() override;
  void Hide() override;
  void UpdateShow() override;
  void AddPeiFang(int elixir);  // Puts in the herbs of this elixir's saved recipe.
  void OnAnswer();

 private:
  void OnCreate() override;
  void OnFrame(float seconds) override;

  std::vector<Shared<InventoryItem>> HerbsInBag() const;
  bool FindInBag(const std::string& name, int count, std::vector<Placed>& found) const;
  int LastPage() const;
  void Turn(int by);
  void OnHerbTap(int index);
  void OnSlotTap(int index);
  int RoomForHerbs() const;  // Returns how many more herbs fit into the furnace.
  void AddItem(const Shared<InventoryItem>& stack, int herbs);
  void ShowSlots();
  void Reset();

  void SetTimes(int amount);
  void AddTimes(int by) { SetTimes(times + by); }
  std::string WhyNoHerbs() const;
  void OnTimesTyped(const std::string& text);
  bool IsBusy() const { return isCountingDown || isRepeating; }
  std::string WhyNoBrew() const;  // Returns why nothing can be brewed now, or an empty text.
  bool CanBrew();
  void Begin();
  void ShowCountdown();
  void Send();
  void OnHelpClick();
  void OnRecipesClick();

  std::array<Placed, 5> slots;
  int page = 0;
  int times = 0;                // how many brews are still to come
  bool isRepeating = false;     // whether the next brew starts by itself
  bool isCountingDown = false;  // to the next brew
  bool hasBrewed = false;       // whether anything was brewed since herbs were last put in
  float elapsed = 0;

  Button peifangBtn{this, "peifangText/peifangBtn", &LianDanPanel::OnRecipesClick, "配方"};
  Button helpBtn{this, "HelpBtn", &LianDanPanel::OnHelpClick, "帮助"};
  Label animaText{this, "animaText"};
  Rows<MaterialsItemPanel> listLianDan{this, "slots", &LianDanPanel::OnSlotTap, 5};
  Group sliderBg{this, "sliderBg"};
  Bar slider{this, "sliderBg/Slider"};
  Label sliderText{this, "sliderBg/Text"};
  Button jianBtn{this, "GameObject/jianBtn", [this] { AddTimes(-1); }, "－",
                 &LianDanPanel::WhyNoHerbs};
  Input timesInput{this, "GameObject/InputField"};
  Button addBtn{this, "GameObject/addBtn", [this] { AddTimes(1); }, "＋",
                &LianDanPanel::WhyNoHerbs};
  Button stopBtn{this, "stopBtn", &LianDanPanel::Reset, "停止",
                 [this] { return IsBusy() ? "" : "尚未炼制丹药"; }};
  Button lianzhiBtn{this, "lianzhiBtn", &LianDanPanel::Begin, "炼制",
                    [this] { return IsBusy() ? "当前正在炼制丹药" : WhyNoBrew(); }};
  Rows<MaterialsItemPanel> herbs{this, "list", &LianDanPanel::OnHerbTap, 6};
  Label noneText{this, "noneText"};
  Group pager{this, "keys"};
  Button upBtn{this, "keys/upBtn", [this] { Turn(-1); }, "上一页"};
  Label pageText{this, "keys/page"};
  Button nextBtn{this, "keys/nextBtn", [this] { Turn(1); }, "下一页"};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};
};
