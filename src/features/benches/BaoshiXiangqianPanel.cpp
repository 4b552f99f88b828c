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
#include "rules/quality.h"
#include "rules/soulturning.h"
#include "rules/stones.h"
#include "ui/Cost.h"
#include "ui/SetAllActive.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

using Gems::mostHoles, Gems::StonesToPunch, Goods::punchStone;

// Returns the gem in each of the equipment's holes, and nullptr for an empty hole.
std::vector<const Inventory*> GemsOf(const InventoryItem& it) {
  std::vector<const Inventory*> gems;
  for (int hole = 0; hole < std::min(it.holes, mostHoles); ++hole)
    gems.push_back(GemIn(it, static_cast<size_t>(hole)));
  return gems;
}

// Returns what the gems add to the wearer's attributes, if a bonus adds `gain` percent to that.
std::string EffectsOf(const std::vector<const Inventory*>& gems, int gain) {
  std::string text;
  for (const Inventory* gem : gems) {
    if (!gem || gem->proTypes.empty() || gem->proNums.empty()) continue;
    const int64_t value = int64_t{100 + gain} * gem->proNums[0] / 100;
    text += fmt::format("{}+{} ", ToolManager::BattleProToString(gem->proTypes[0]), value);
  }
  return text.empty() ? "无" : text;
}

// Four gems of a high level form a set. Returns a text with its bonuses, or "" if there is no set.
std::string GemSetText(const InventoryItem& it) {
  const int level = GemSetLevel(it);
  if (level < gemTiers[0].level) return "";
  std::string text = fmt::format("（隐藏激活属性）{}{}级宝石套装 {}", it.invetory->equipTypeName,
                                 level, ToolManager::GetBaoShiTaoZhuangLvStr(it, level));
  for (const BonusTier& tier : gemTiers)
    if (level >= tier.level)
      text += fmt::format("\n（隐藏激活属性）{}级宝石套装 宝石属性提升{}%", tier.level, tier.gain);
  return text;
}

// The panel where the player sets gems and souls, which add attributes, into equipment.
class BaoshiXiangqianPanel final : public Bench {
 public:
  BaoshiXiangqianPanel() : Bench("镶嵌") {}

 private:
  enum Tab { GemTab, SoulTab };

  void OnOpen(Any, Any) override {
    tabs.Choose(GemTab);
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
  void OnYijianxiexiaBtnClick() {
    std::vector<int> gems = it->holeIDs;
    std::erase(gems, 0);  // the empty holes
    AskWork(Piece(), VQEQUIPOPPTYPE_XIEXIA, std::move(gems));
  }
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
                            [this] { return souls->WhyNotSettable(); }};
  Button qiehuanlingpoBtn{this, "main/qiehuanlingpoBtn",
                          &BaoshiXiangqianPanel::OnQiehuanlingpoBtnClick, "阴阳切换",
                          Unless(&BaoshiXiangqianPanel::WhyNoTurn)};
};

// Shows the chosen tab: the gems in the equipment that the player has chosen, or its souls (灵魄).
void BaoshiXiangqianPanel::Draw() {
  const bool isForGems = tabs.Chosen() == GemTab;
  SetAllActive({&holes, &kongNumText, &fullLvText, &effectText, &effectTextFinal, &baoshiJiHuoText,
                &dakongBtn, &xiexiaBtn},
               isForGems);
  SetAllActive({&souls, &lingpoText, &xiangqianlingpoBtn, &qiehuanlingpoBtn}, !isForGems);
  if (isForGems) return ShowGems();
  const OwnedPiece& chosen = Piece();
  souls->Show(chosen);
  const bool canHoldSouls = chosen.it->xueJiFlag == 1;  // the flag for a blood sacrifice (血祭)
  lingpoText.SetText(canHoldSouls ? ToolManager::GetSoulText(*chosen.it)
                                  : "尚未血祭。血祭过的装备，方可嵌入五行灵魄。");
}

// Shows the equipment's gems and their effect, first without the bonuses for sets, then with them.
void BaoshiXiangqianPanel::ShowGems() {
  const std::vector<const Inventory*> gems = GemsOf(*it);
  holes.SetActive(!gems.empty());
  holes.Fill(gems, [](BenchCell& cell, const Inventory* gem) {
    if (gem) {
      cell.Icon().Show(*gem);
      cell.Set(TextManager::SetQualityColor(fmt::format("{}级", gem->lv), Quality::Blue));
    } else {
      cell.Icon().Clear("宝石");
      cell.Set(TextManager::SetQualityColor("可镶嵌", Quality::Green));
    }
  });
  kongNumText.SetText("宝石孔数：{}", it->holes);
  fullLvText.SetText("部位宝石总等级套装1级：{}\n宝石总等级加成：{}%", it->GetFullLvInBaoshi(),
                     it->GetBaoShiLvPro());
  const std::string bonuses = GemSetText(*it);
  baoshiJiHuoText.SetText(bonuses);
  baoshiJiHuoText.SetActive(!bonuses.empty());
  effectText.SetText("宝石效果：" + EffectsOf(gems, /*gain=*/0));
  effectTextFinal.SetText("最终效果：" + EffectsOf(gems, GemGain(*it)));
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

// Asks whether to drill another hole for a gem into the equipment ("dakong", see DrillHole).
void BaoshiXiangqianPanel::OnDakongBtnClick() {
  // Each hole costs more than the one before, so the reply to the last request must come first.
  if (Model().Awaits<TosEquipOp>()) return;
  SureDialoguePanel::Show(
      "打孔",
      fmt::format("确定消耗{}个打孔石将当前装备的宝石孔增加一个吗？", StonesToPunch(it->holes)),
      "dakong", {.it = it, .character = Piece().character});
}

// Asks whether to turn all yin souls in the equipment into yang souls, and the other way round.
void BaoshiXiangqianPanel::OnQiehuanlingpoBtnClick() {
  const auto turn = [piece = Piece()] {
    const Shared<InventoryItem> it = piece.Find();  // it may have changed since the question
    if (!it || it->xueJiArr.empty()) return MessageManger::Show("无法切换，装备没有血祭");
    Model().CTosSpecialEquipOp(piece.WearerIndex(), *it, GearOp::TurnSouls, it->xueJiArr);
  };
  SureDialoguePanel::Show(
      "切换灵魄",
      fmt::format("灵魄切换，消耗 神奇钥匙x{} ，一键将装备上的灵魄全部进行阴阳对调？",
                  KeysToTurn()),
      {this, turn});
}

// Drills a hole for a gem, after the player has confirmed. Returns whether the dialog closes.
bool DrillHole(const Question& about) {
  if (CountOf(punchStone) < StonesToPunch(about.it->holes)) return Refuse("打孔石不足，无法操作！");
  AskWork({about.it, about.character}, VQEQUIPOPPTYPE_XIANLIAN, {RefiningOp::drill});
  return true;
}

}  // namespace

void RegisterGems() {
  MyLauncher::Add<BaoshiXiangqianPanel>("BaoshiXiangqianPanel", "镶嵌").LooksLike("Bench");
  SureDialoguePanel::AddAction("dakong", DrillHole);
  RegisterGemList();
}
