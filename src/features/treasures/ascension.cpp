#include "config/guide.h"
#include "config/item.h"
#include "core/MessageManger.h"
#include "core/ToolManager.h"
#include "core/words.h"
#include "features/equipment/XueJiTanChuangPanel.h"
#include "features/equipment/sheettexts.h"
#include "features/treasures/TreasureBench.h"
#include "features/treasures/treasures.h"
#include "net/IfDone.h"
#include "player/state/Find.h"
#include "protocol/gearwork.h"
#include "rules/treasures.h"
#include "ui/Anvil.h"
#include "ui/BaseUI.h"
#include "ui/Cost.h"
#include "ui/HelpPanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// Base class of the panels for the ascension and the rebirth of treasures.
class AscensionPanel : public BaseUI {
 protected:
  void OnCreate() override {
    LinkItems(Object().At("cost/costText"));
    UpdateOn({PlayerChange::Bag});
  }
  void OnHide(Any) override { treasure = {}; }
  void OnSetInfo(Any chosen, Any) override {
    treasure = Param<Shared<InventoryItem>>(chosen);
    UpdateShow();
  }
  // Shows the chosen treasure, and what it costs to improve it.
  void OnUpdateShow(Any, Args) override {
    // A treasure that has ascended leaves the panel, also if the reply to the request was lost.
    if (treasure) treasure = Find(Player().magicWeaponItemList, treasure->index);
    if (treasure && !MayRise(*treasure)) treasure = {};
    if (treasure)
      icon.Show(*treasure);
    else
      icon.Clear("法宝");
    nameText.SetText(treasure ? TreasureName(*treasure) : prompt);
    descText.SetText(Describe());
    titleText.SetText(title);
    anvil->SetWork(title);
    anvil->Lay(treasure ? treasure->invetory : nullptr);
    costText.SetText("消耗：\n" + Price().Lines());
  }

  virtual bool MayRise(const InventoryItem& piece) const = 0;
  virtual std::span<const std::pair<int, int>> Items() const = 0;
  Cost Price() const {
    Cost cost;
    for (const auto& [id, count] : Items()) cost.Item(id, count);
    return cost;
  }
  std::string WhyNoRise() const { return treasure ? Price().Lack("{}道具不足") : "请先放入法宝"; }
  virtual std::string Describe() const = 0;

  void OnChoose() {
    const auto fits = [this](const InventoryItem& piece) { return MayRise(piece); };
    const auto choose = [this](const Shared<InventoryItem>& piece) { SetInfo(piece); };
    XueJiTanChuangPanel::Show(title, PiecesOf(Player().magicWeaponItemList, fits), {this, choose});
  }
  void ShowHelp(const char* text) const {
    HelpPanel::Instance().Show(title, text, HelpTextLoadType::HelpTextPath);
  }
  // Requests an ascension or a rebirth (a value of TreasureRise). `success` is the toast after it.
  void Ask(int kind, const char* success) {
    const auto onDone = [this, success] {
      MessageManger::Show(success);
      BaseUI::Hide();
    };
    Model()
        // Ascension and rebirth are sent with the same type. `kind` tells them apart.
        .CTosMagicWeaponOp(/*charIndex=*/0, *treasure, VQMAGICWEAPONOPTYPE_PEIJIANGUIYUAN, {kind})
        .ShowMask()
        .Then({this, IfDone(onDone)});
  }

  std::string title, prompt;
  Shared<InventoryItem> treasure;

 private:
  Label titleText{this, "title"};
  Nested<Anvil> anvil{this, "forge"};
  Button chooseBtn{this, "slot", &AscensionPanel::OnChoose};
  ItemIcon icon{this, "slot/icon"};
  Label nameText{this, "slot/nameText"};
  Label descText{this, "texts/descText"};
  Label costText{this, "cost/costText"};
};

class FeiShengPanel final : public AscensionPanel {
 public:
  FeiShengPanel() { title = "法宝飞升", prompt = "选择需要飞升的法宝"; }

 private:
  std::span<const std::pair<int, int>> Items() const override { return Treasure::ascensionPrice; }
  std::string Describe() const override {
    return fmt::format("{}级的法宝可以飞升。飞升之后名冠“真”字，领悟飞升技能，并可聚气到{}级。",
                       Numeral(Treasure::lastLevel), Numeral(Treasure::lastLevelAscended));
  }
  bool MayRise(const InventoryItem& piece) const override {
    return piece.magicWeaponItem && piece.magicWeaponItem->lv == Treasure::lastLevel &&
           piece.specialSkillLv == 0;
  }

  Button feishengBtn{this, "main/feishengBtn",
                     [this] { Ask(TreasureRise::Ascension, "法宝飞升成功！"); }, "飞升",
                     &FeiShengPanel::WhyNoRise};
  Button helpBtn{this, "keys/helpBtn", [this] { ShowHelp("fabaofeisheng"); }, "说明"};
};

class FabaoZhuanShengPanel final : public AscensionPanel {
 public:
  FabaoZhuanShengPanel() { title = "法宝转生", prompt = "选择需要转生的法宝"; }

 private:
  std::span<const std::pair<int, int>> Items() const override { return Treasure::rebirthPrice; }
  std::string Describe() const override;
  bool MayRise(const InventoryItem& piece) const override {
    return piece.magicWeaponItem && piece.magicWeaponItem->lv >= Treasure::lastLevelAscended &&
           piece.specialSkillLv > 0;
  }

  Button xiangqianBtn{this, "main/xiangqianBtn", [this] { Ask(TreasureRise::Rebirth, "转生成功"); },
                      "转生", &FabaoZhuanShengPanel::WhyNoRise};
  Button helpBtn{this, "keys/helpBtn", [this] { ShowHelp("fabaozhuansheng"); }, "说明"};
};

// Returns a text that lists what the treasure's stars do for the player. `when` stands in its
// heading, for example 当前 (now). The first star raises the levels of the skills that he can draw.
std::string EffectsOf(const MagicWeaopnItem& treasure, std::string_view when) {
  const int stars = treasure.specialLv - 1;  // a treasure without stars has level 1
  const TreasureProperties now = treasure.NowProArray();
  const auto line = [](const std::string& text) { return "\n<color=#9990ff>" + text + "</color>"; };
  return fmt::format("{}（{}★）效果：", when, stars) +
         line(fmt::format("攻击+{} 防御+{} 气血+{} 真元+{}", now[0], now[1], now[2], now[3])) +
         line(fmt::format("法宝灌魔可以洗出1-{}级法宝技能", stars < 1 ? 3 : 4)) +
         line(fmt::format("法宝灌魔可以洗出{}级主角技能附加", stars < 1 ? "1" : "1-2"));
}

std::string FabaoZhuanShengPanel::Describe() const {
  if (!treasure) return "当前效果：无\n预览效果：无";
  MagicWeaopnItem reborn = *treasure->magicWeaponItem;
  ++reborn.specialLv;
  return EffectsOf(*treasure->magicWeaponItem, "当前") + "\n\n" +
         EffectsOf(reborn, fmt::format("预览：再聚气到{}级", Treasure::lastLevelAscended));
}

}  // namespace

void RegisterTreasureAscension() {
  MyLauncher::Add<FeiShengPanel>("FeiShengPanel", "法宝飞升");
  MyLauncher::Add<FabaoZhuanShengPanel>("FabaoZhuanShengPanel", "法宝转生")
      .LooksLike("FeiShengPanel");
}
