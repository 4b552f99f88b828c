#include <algorithm>

#include "config/ability.h"
#include "config/equipmentrows.h"
#include "core/TextManager.h"
#include "core/words.h"
#include "features/equipment/LingPoPanel.h"
#include "features/treasures/TreasureBench.h"
#include "features/treasures/treasures.h"
#include "net/IfDone.h"
#include "net/reachable.h"
#include "protocol/gearwork.h"
#include "rules/treasures.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

constexpr float holdSeconds = 15;

// The panel where the player uses a stone to teach a treasure a skill (guanzhu).
class FabaoGuanZhuPanel final : public SinglePanel<FabaoGuanZhuPanel, TreasureBench> {
 public:
  FabaoGuanZhuPanel() { title = "灌注"; }
  void Hide() override {
    OnOpen();
    SinglePanel::Hide();
  }

 private:
  void OnCreate() override;
  void Close() override { Hide(); }  // FabaoGuanmoPanel is still open below
  void OnOpen() override {
    _Inventory = {};
    OnUpPointClick();
  }
  void Draw() override;
  void OnFrame(float seconds) override;
  void OnButton_InventoryIcon();
  void OpDownPointClick();
  void OnUpPointClick() {
    is_Start = false;
    fTime = 0;
    ShowTime();
  }
  void ShowTime() const;
  std::string WhyNoInfusion() const;
  void Send();

  Button stoneBtn{this, "stone", &FabaoGuanZhuPanel::OnButton_InventoryIcon};
  ItemIcon stoneIcon{this, "stone/icon"};
  Label stoneName{this, "stone/nameText"};
  Label timeText{this, "texts/timeText"};
  Bar bar{this, "bars/bar"};
  Label costText{this, "cost/costText"};
  Button guanzhuBtn{this, "main/guanzhuBtn", "按住灌注"};

  Shared<InventoryItem> _Inventory;  // the chosen stone
  bool is_Start = false;             // whether the player is holding the button
  float fTime = 0;
};

void FabaoGuanZhuPanel::OnCreate() {
  TreasureBench::OnCreate();
  auto& area = guanzhuBtn.Object().GetOrAdd<TouchArea>();
  area.pressed.Add({this, &FabaoGuanZhuPanel::OpDownPointClick});
  area.released.Add({this, &FabaoGuanZhuPanel::OnUpPointClick});
}

// Shows the stone that can teach the treasure (法宝) a skill, if the player still has it.
void FabaoGuanZhuPanel::Draw() {
  if (_Inventory && !Player().daojuItemList.contains(_Inventory->index)) _Inventory = {};
  if (_Inventory) {
    stoneIcon.Show(*_Inventory->invetory);
    stoneName.SetText(_Inventory->invetory->name);
  } else {
    stoneIcon.Clear("灌注石");
    stoneName.SetText(TextManager::SetColor("选择灌注石", ColorMySelf::Dark));
  }
  costText.SetText("消耗：灌注石x1、灵石x{}（当前拥有：{}）", Treasure::infusionPrice,
                   Player().diamond);
}

// Lets the player choose a stone from his bag.
void FabaoGuanZhuPanel::OnButton_InventoryIcon() {
  const auto isStone = [](const Inventory& row) {
    return row.InventoryType == InventoryType::GuanZhuShi;
  };
  const auto choose = [this](const Shared<InventoryItem>& stone) {
    _Inventory = stone;
    UpdateShow();
  };
  LingPoPanel::Show("灌注石", isStone, {this, choose});
}

// Returns why the chosen stone can't teach the treasure a skill, or an empty text.
std::string FabaoGuanZhuPanel::WhyNoInfusion() const {
  if (!_Inventory) return "请选择灌注石";
  const std::vector<const Ability*>& known = it->magicWeaponItem->abilityArray;
  if (known.size() >= Treasure::mostSkills)
    return fmt::format("法宝已有{}门附加技能，无法再灌注", Numeral(int(Treasure::mostSkills)));
  constexpr auto skillOf = &Ability::effectParam1;  // the skill that such an ability brings
  const auto isKnown = [&](int skill) { return std::ranges::count(known, skill, skillOf) > 0; };
  const int poolOfStone = _Inventory->invetory->values.at(0);  // it teaches one of these skills
  const ProPoolData* pool = Tables().proPoolData.Find(poolOfStone);
  if (pool && std::ranges::all_of(pool->skillIDs, isKnown)) return "此石所载的神通，法宝都已领悟";
  return Player().diamond < Treasure::infusionPrice ? "灵石不足" : "";
}

void FabaoGuanZhuPanel::OpDownPointClick() {
  const std::string why = WhyNoInfusion();
  is_Start = why.empty();
  if (!is_Start) MessageManger::Show(why);
}

void FabaoGuanZhuPanel::ShowTime() const {
  timeText.SetText("长按十五秒，灌注石之力便会融入法宝：{:.0f}%", fTime / holdSeconds * 100);
  bar.Set(fTime, holdSeconds);
}

// While the player holds the button, fills the bar. When it is full, uses the stone.
void FabaoGuanZhuPanel::OnFrame(float seconds) {
  if (!is_Start) return;
  fTime = std::min(fTime + seconds, holdSeconds);
  ShowTime();
  if (fTime < holdSeconds) return;
  if (!IsServerReachable()) return;  // the request would be lost
  is_Start = false;  // the bar stays full until the reply comes or the player lifts his finger
  Send();
}

// Uses the chosen stone, which teaches the treasure a skill.
void FabaoGuanZhuPanel::Send() {
  if (!it) return;
  if (const std::string why = WhyNoInfusion(); !why.empty()) return MessageManger::Show(why);
  Model()
      .CTosMagicWeaponOpGuanZhu(piece.WearerIndex(), *it, VQMAGICWEAPONOPTYPE_GUANMO,
                                _Inventory->index, {SkillRoll::Infusion})
      .ShowMask()
      .Then({this, IfDone([this] {
               MessageManger::Show("灌注成功");
               Hide();
             })});
  // Empties the slot. Otherwise the next stone of the same stack would appear there.
  _Inventory = {};
  UpdateShow();
}

}  // namespace

void RegisterInfusion() {
  MyLauncher::Add<FabaoGuanZhuPanel>("FabaoGuanZhuPanel");
}
