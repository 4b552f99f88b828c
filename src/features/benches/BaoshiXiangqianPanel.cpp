#include <algorithm>

#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "features/benches/Bench.h"
#include "features/benches/SoulSlots.h"
#include "features/benches/benches.h"
#include "features/benches/gems.h"
#include "player/itemtexts.h"
#include "player/piecebonuses.h"
#include "protocol/bag.h"
#include "protocol/gearwork.h"
#include "protocol/operations.h"
#include "rules/gems.h"
#include "rules/goods.h"
#include "rules/soulturning.h"
#include "rules/stones.h"
#include "ui/Cost.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

using Gems::mostHoles, Gems::StonesToPunch, Goods::punchStone;

// The panel where the player sets gems and souls, which add attributes, into equipment.
class BaoshiXiangqianPanel final : public Bench {
 public:
  BaoshiXiangqianPanel() : Bench("镶嵌") {}

 private:
  void OnOpen(Any, Any) override {
    tabs.Choose(0);
    souls->Forget();
  }
  void Draw() override;
  void ShowGems();
  void OnHoleClick(int hole) { ShowGemsFor(Piece(), static_cast<size_t>(hole)); }
  std::string WhyNoPunch() const;
  std::string WhyNoTurn() const;
  int KeysToTurn() const {
    return keysToTurnSoul *
           int(std::ranges::count_if(it->xueJiArr, [](int soul) { return soul > 0; }));
  }
  void OnDakongBtnClick();
  void OnYijianxiexiaBtnClick();
  void OnQiehuanlingpoBtnClick();

  Choice tabs{
      this, {{"tabs/btn01", "宝石"}, {"tabs/btn02", "灵魄"}}, &BaoshiXiangqianPanel::Redraw};
  Nested<SoulSlots> souls{this, "souls"};
  Rows<BenchCell> holes{this, "cells", &BaoshiXiangqianPanel::OnHoleClick};
  Label kongNumText{this, "texts/kongNumText"};
  Label fullLvText{this, "texts/fullLvText"};
  Label effectText{this, "texts/effectText"};
  Label effectTextFinal{this, "texts/effectTextFinal"};
  Label baoshiJiHuoText{this, "texts/baoshiJiHuoText"};
  Label lingpoText{this, "texts/lingpoText"};
  Button dakongBtn{this, "main/dakongBtn", &BaoshiXiangqianPanel::OnDakongBtnClick, "打孔",
                   Unless(&BaoshiXiangqianPanel::WhyNoPunch)};
  Button xiexiaBtn{this, "main/yijianxiexiaBtn", &BaoshiXiangqianPanel::OnYijianxiexiaBtnClick,
                   "一键卸下",
                   Unless([this] { return IsAnySet(it->holeIDs) ? "" : "没有可卸下的宝石"; })};
  Button xiangqianlingpoBtn{this, "main/xiangqianlingpoBtn", [this] { souls->SetIn(); }, "镶嵌灵魄",
                            [this] { return souls->WhyNot(); }};
  Button qiehuanlingpoBtn{this, "main/qiehuanlingpoBtn",
                          &BaoshiXiangqianPanel::OnQiehuanlingpoBtnClick, "阴阳切换",
                          Unless(&BaoshiXiangqianPanel::WhyNoTurn)};
};

void BaoshiXiangqianPanel::Draw() {
  const bool isForGems = tabs.Chosen() == 0;
  for (const Widget* widget : std::initializer_list<const Widget*>{
           &holes, &kongNumText, &fullLvText, &effectText, &effectTextFinal, &baoshiJiHuoText,
           &dakongBtn, &xiexiaBtn})
    widget->SetActive(isForGems);
  for (const Widget* widget : std::initializer_list<const Widget*>{
           &souls, &lingpoText, &xiangqianlingpoBtn, &qiehuanlingpoBtn})
    widget->SetActive(!isForGems);
  if (isForGems) return ShowGems();
  souls->Show(Piece());
  lingpoText.SetText(it->xueJiFlag == 1 ? ToolManager::GetSoulText(*it)
                                        : "尚未血祭。血祭过的装备，方可嵌入五行灵魄。");
}

void BaoshiXiangqianPanel::ShowGems() {
  std::vector<int> filled = it->holeIDs;
  filled.resize(static_cast<size_t>(std::clamp(it->holes, 0, mostHoles)));
  holes.Fill(filled, [](BenchCell& cell, int id) {
    const Inventory* gem = id > 0 ? Tables().inventory.Find(id) : nullptr;
    gem ? cell.Icon().Show(*gem) : cell.Icon().Clear();
    cell.Set(gem ? TextManager::SetQualityColor(fmt::format("{}级", gem->lv), 2)
                 : TextManager::SetQualityColor("可镶嵌", 3));
  });
  holes.SetActive(!filled.empty());

  const int percent = it->GetBaoShiLvPro(), level = GemSetLevel(*it);
  kongNumText.SetText("宝石孔数：{}", it->holes);
  fullLvText.SetText("部位宝石总等级套装1级：{}\n宝石总等级加成：{}%", it->GetFullLvInBaoshi(),
                     percent);
  std::string suit;
  const int gain = GemGain(*it);
  if (level >= gemTiers[0].level) {
    suit = fmt::format("（隐藏激活属性）{}{}级宝石套装 {}", it->invetory->equipTypeName, level,
                       ToolManager::GetBaoShiTaoZhuangLvStr(*it, level));
    for (const BonusTier& tier : gemTiers)
      if (level >= tier.level)
        suit +=
            fmt::format("\n（隐藏激活属性）{}级宝石套装 宝石属性提升{}%", tier.level, tier.gain);
  }
  baoshiJiHuoText.SetText(suit);
  baoshiJiHuoText.SetActive(!suit.empty());

  std::string plain, final;
  for (const int id : filled) {
    const Inventory* gem = id > 0 ? Tables().inventory.Find(id) : nullptr;
    if (!gem || gem->proTypes.empty() || gem->proNums.empty()) continue;
    const std::string name = ToolManager::BattleProToString(gem->proTypes[0]);
    plain += fmt::format("{}+{} ", name, gem->proNums[0]);
    final += fmt::format("{}+{} ", name, int64_t{gain + 100} * gem->proNums[0] / 100);
  }
  effectText.SetText("宝石效果：" + (plain.empty() ? "无" : plain));
  effectTextFinal.SetText("最终效果：" + (final.empty() ? "无" : final));
}

std::string BaoshiXiangqianPanel::WhyNoPunch() const {
  if (IsAnySet(it->holeIDs)) return "需要先把宝石全部卸下方可操作！";
  if (it->holes >= mostHoles) return "已经达到宝石孔上限！";
  return CountOf(punchStone) < StonesToPunch(it->holes) ? "打孔石不足，无法操作！" : "";
}

std::string BaoshiXiangqianPanel::WhyNoTurn() const {
  if (it->xueJiArr.empty()) return "无法切换，装备没有血祭";
  if (!IsAnySet(it->xueJiArr)) return "尚未镶嵌灵魄，无可切换";
  return Cost().Item(Goods::magicKey, KeysToTurn()).Lack("{}不足，无法操作");
}

void BaoshiXiangqianPanel::OnDakongBtnClick() {
  // Each hole costs more than the one before, so taps are ignored until the server has replied to
  // the previous request.
  if (Model().Awaits<TosEquipOp>()) return;
  SureDialoguePanel::Show(
      "打孔",
      fmt::format("确定消耗{}个打孔石将当前装备的宝石孔增加一个吗？", StonesToPunch(it->holes)),
      "dakong", {.it = it, .character = Piece().character});
}

void BaoshiXiangqianPanel::OnYijianxiexiaBtnClick() {
  std::vector<int> set;
  std::ranges::copy_if(it->holeIDs, std::back_inserter(set), [](int gem) { return gem > 0; });
  Model().CTosEquipOP(CharIndex(), *it, VQEQUIPOPPTYPE_XIEXIA, 0, std::move(set));
}

void BaoshiXiangqianPanel::OnQiehuanlingpoBtnClick() {
  SureDialoguePanel::Show(
      "切换灵魄",
      fmt::format("灵魄切换，消耗 神奇钥匙x{} ，一键将装备上的灵魄全部进行阴阳对调？",
                  KeysToTurn()),
      {this, [piece = Piece()] {
         const Shared<InventoryItem> now = piece.Find();
         if (!now || now->xueJiArr.empty()) return MessageManger::Show("无法切换，装备没有血祭");
         Model().CTosSpecialEquipOp(piece.WearerIndex(), *now, GearOp::TurnSouls, now->xueJiArr);
       }});
}

}  // namespace

void RegisterGems() {
  MyLauncher::Add<BaoshiXiangqianPanel>("BaoshiXiangqianPanel", "镶嵌").LooksLike("Bench");
  SureDialoguePanel::AddAction("dakong", [](const Question& about) {
    if (CountOf(punchStone) < StonesToPunch(about.it->holes))
      return Refuse("打孔石不足，无法操作！");
    Model().CTosEquipOP(OwnedPiece{about.it, about.character}.WearerIndex(), *about.it,
                        VQEQUIPOPPTYPE_XIANLIAN, 0, {RefiningOp::drill});
    return true;
  });
  RegisterGemList();
}
