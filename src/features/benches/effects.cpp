// The panels that add passive skills ("special effects") to equipment and move them to other
// equipment.

#include <algorithm>
#include <cmath>

#include "config/elixir.h"
#include "config/enhancement.h"
#include "config/itemnames.h"
#include "config/skill.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "features/benches/Bench.h"
#include "features/benches/benches.h"
#include "features/equipment/XueJiTanChuangPanel.h"
#include "player/terms.h"
#include "protocol/gearwork.h"
#include "protocol/operations.h"
#include "rules/goods.h"
#include "rules/realms.h"
#include "rules/specialeffects.h"
#include "ui/Cost.h"
#include "ui/Dropdown.h"
#include "ui/SureDealPanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

namespace {

bool TakesEffects(const InventoryItem& piece) {
  return SpecialEffects::Fit(*piece.invetory, piece.fengYinFlag);
}

int FirstEffect(const InventoryItem& piece) {
  return piece.fengYinSkillIDs.empty() ? 0 : piece.fengYinSkillIDs[0];
}

std::string EffectText(const InventoryItem* piece) {
  if (!piece || FirstEffect(*piece) < 1) return "当前无特效";
  std::string text;
  for (const int id : piece->fengYinSkillIDs)
    if (const PassiveSkillData* row = id >= 1 ? Tables().passiveSkillData.Find(id) : nullptr)
      text += fmt::format("{}{}\n{}", text.empty() ? "" : "\n", row->name, row->desc);
  return TextManager::SetColor(text, ColorMySelf::Orange);
}

int BigRealmOf(const InventoryItem& piece) {
  return GreatRealmOf(piece.invetory->jingJieLv);
}

// Returns how many pieces of equipment of this realm the player has forged. If forChoice is true,
// ignores the recipes of elixirs, which the stand-in server doesn't count anyway.
int ForgedIn(int realm, bool forChoice) {
  int forged = 0;
  for (const auto [id, recipe] : Tables().peifangdata) {
    if (!SpecialEffects::IsOf(*recipe, realm, forChoice)) continue;
    const auto& times = Player().peifangDaZaoTimes;
    if (const auto found = times.find(id); found != times.end()) forged += found->second;
  }
  return forged;
}

int CountIn(const Dictionary<int, int>& counters, int realm) {
  const auto found = counters.find(realm);
  return found == counters.end() ? 0 : found->second;
}

// The panel that adds a special effect to equipment. A random effect is cheaper than a chosen one.
class EquipFengYinSkillPanel final : public Bench {
 public:
  EquipFengYinSkillPanel() : Bench("注入灵魂", "请选择装备", "须已解封；穿在身上的请先卸下") {
    keepsPiece = true;
  }

 private:
  void OnCreate() override;
  void OnSlotClick() override { Pick("注入灵魂", TakesEffects); }
  void Draw() override;
  bool IsChosen() const { return ways.Chosen() == 1; }
  const TeXiaoData* Chosen() const;
  int Stones() const;
  int StonePrice() const {
    return IsChosen() ? SpecialEffects::priceOfChosen : SpecialEffects::priceOfAny;
  }
  std::string CostLine() const;
  std::string WhyNot() const;
  void Onbutton_zhuruBtnClick();
  void Inject();

  Choice ways{this,
              {{"tabs/toggle1", "随机注入"}, {"tabs/toggle2", "指定注入"}},
              &EquipFengYinSkillPanel::Redraw};
  Label texiaoText{this, "texts/texiaoText"};
  Label textHint{this, "texts/TextHint"};
  Label textEffect{this, "texts/TextEffect"};
  Dropdown dropdown{this, "picks/dropdown", &EquipFengYinSkillPanel::Redraw};
  Label costText{this, "cost/costText"};
  Button zhuruBtn{this, "main/zhuruBtn", &EquipFengYinSkillPanel::Onbutton_zhuruBtnClick, "注入",
                  Unless(&EquipFengYinSkillPanel::WhyNot)};

  std::vector<int> listIDs;
};

void EquipFengYinSkillPanel::OnCreate() {
  Bench::OnCreate();
  std::vector<std::string> names;
  for (const auto [id, row] : Tables().texiaoData) {
    names.push_back(row->name);
    listIDs.push_back(id);
  }
  dropdown.SetOptions(std::move(names));
}

const TeXiaoData* EquipFengYinSkillPanel::Chosen() const {
  const size_t index = static_cast<size_t>(dropdown.Chosen());
  return index < listIDs.size() ? Tables().texiaoData.Find(listIDs[index]) : nullptr;
}

int EquipFengYinSkillPanel::Stones() const {
  const TeXiaoData* effect = IsChosen() ? Chosen() : nullptr;
  return effect ? SpecialEffects::StonesFor(*effect, *it->invetory) : it->invetory->param2;
}

std::string EquipFengYinSkillPanel::CostLine() const {
  std::string line = fmt::format("{}x{}、", ItemName(it->invetory->param1), Stones());
  const TeXiaoData* effect = IsChosen() ? Chosen() : nullptr;
  for (size_t i = 0; effect && i < effect->ids.size() && i < effect->nums.size(); ++i)
    if (effect->ids[i]) line += fmt::format("{}x{}、", ItemName(effect->ids[i]), effect->nums[i]);
  return line + fmt::format("灵石x{}", StonePrice());
}

void EquipFengYinSkillPanel::Draw() {
  texiaoText.SetText(EffectText(it.get()));
  dropdown.SetActive(IsChosen());
  textEffect.SetActive(IsChosen());
  costText.SetText(it ? "消耗：" + CostLine() : "消耗：暂无");
  if (!IsChosen())
    return textHint.SetText(
        "随机注入模式下，消耗装备对应境界的特效石一定数量和一定灵石，可以在随机生成一个特效。");
  const TeXiaoData* effect = Chosen();
  const PassiveSkillData* row = effect ? Tables().passiveSkillData.Find(effect->id) : nullptr;
  textEffect.SetText(row ? TextManager::SetColor(row->name + "：" + row->desc, ColorMySelf::Blue)
                         : "");
  const std::string rule =
      "指注入模式下，消耗对应的材料可以直接选择注入选择的特效（主装备必须拥有一个特效方可使用指定"
      "模式）。";
  if (!it) return textHint.SetText(rule + "\n指定注入次数随装备对应境界的装备累计打造次数决定。");
  const int realm = BigRealmOf(*it), forged = ForgedIn(realm, true),
            earned = forged / SpecialEffects::piecesPerChoice;
  textHint.SetText("{}每打造{}件（当前：{}件）{}装备可获得1次注入次数。\n剩余可注入次数：（{}/{}）",
                   rule, SpecialEffects::piecesPerChoice, forged,
                   ToolManager::GetBigJingJieStr(it->invetory->jingJieLv),
                   std::max(earned - CountIn(Player().jingjieZhiDingZhuRuTimes, realm), 0), earned);
}

std::string EquipFengYinSkillPanel::WhyNot() const {
  if (!TakesEffects(*it)) return "该装备不可注入";
  if (const TeXiaoData* effect = IsChosen() ? Chosen() : nullptr) {
    if (FirstEffect(*it) < 1) return "该装备尚无特效，请先随机注入";
    if (FirstEffect(*it) == effect->id) return "该装备已有此特效";
    const int realm = BigRealmOf(*it);
    if (CountIn(Player().jingjieZhiDingZhuRuTimes, realm) >=
        ForgedIn(realm, true) / SpecialEffects::piecesPerChoice)
      return "可注入次数不足";
    if (!Cost().Items(effect->ids, effect->nums).Missing().empty()) return "道具不足";
  }
  if (CountOf(it->invetory->param1) < Stones()) return "特效石数量不足";
  return Cost().Diamond(StonePrice()).Lack();
}

void EquipFengYinSkillPanel::Onbutton_zhuruBtnClick() {
  std::string text = "是否愿意花费" + CostLine() + "给装备注入灵魂", changes;
  if (FirstEffect(*it) >= 1) changes += "原有的特效会被替换。";
  if (!it->IsBound()) changes += "装备会绑定。";
  if (!changes.empty()) text += "？" + changes;
  SureDialoguePanel::Show("注入灵魂", text, {this, &EquipFengYinSkillPanel::Inject});
}

void EquipFengYinSkillPanel::Inject() {
  if (!it || !TakesEffects(*it)) return MessageManger::Show("当前装备无法操作");
  const TeXiaoData* effect = Chosen();
  Model().CTosSpecialEquipOp(0, *it, GearOp::InjectEffect,
                             IsChosen() && effect ? std::vector{1, effect->id} : std::vector{0});
}

// The panel that moves special effects from a piece of equipment to one of the next higher realm.
class EquipJiChengTeXiaoSkillPanel final : public Bench {
 public:
  EquipJiChengTeXiaoSkillPanel()
      : Bench("特效传承", "请选择传承装备", "须已注入特效；穿在身上的请先卸下") {}

 private:
  void OnOpen(Any, Any) override { target = {}; }
  void OnSlotClick() override;
  void OnTargetClick();
  void Draw() override;
  int Stones() const {
    return SpecialEffects::StonesToPass(Tables(), it->fengYinSkillIDs, *target.it->invetory);
  }
  int Allowed() const {
    return ForgedIn(BigRealmOf(*target.it), false) / SpecialEffects::piecesPerPassing;
  }
  int Used() const {
    return CountIn(Player().jingjieZhiDingChuanChengTimes, BigRealmOf(*target.it));
  }
  std::string WhyNot() const;
  void OnJiChengBtnClick();

  Button targetBtn{this, "target", &EquipJiChengTeXiaoSkillPanel::OnTargetClick};
  Nested<PieceCard> targetCard{this, "target"};
  Label texiaoText{this, "texts/texiaoText"};
  Label textDesc{this, "texts/TextDesc"};
  Label dazaoTimes{this, "texts/dazaoTimes"};
  Label chuanchengTimes{this, "texts/chuanchengTimes"};
  Group cost{this, "cost"};
  Label costText{this, "cost/costText"};
  Label costText02{this, "cost/costText02"};
  Button jichengBtn{this, "main/jichengBtn", &EquipJiChengTeXiaoSkillPanel::OnJiChengBtnClick,
                    "传承", Unless(&EquipJiChengTeXiaoSkillPanel::WhyNot, "请选择传承装备")};

  OwnedPiece target;
};

void EquipJiChengTeXiaoSkillPanel::OnSlotClick() {
  XueJiTanChuangPanel::Show("特效传承",
                            PiecesOf(Player().inventoryItemlist,
                                     [](const InventoryItem& piece) {
                                       return TakesEffects(piece) && FirstEffect(piece) >= 1;
                                     }),
                            {this, [this](const Shared<InventoryItem>& chosen) {
                               target = {};
                               Lay(chosen);
                             }});
}

void EquipJiChengTeXiaoSkillPanel::OnTargetClick() {
  if (!it) return MessageManger::Show("请选择传承装备");
  const Inventory& from = *it->invetory;
  XueJiTanChuangPanel::Show("特效传承",
                            PiecesOf(Player().inventoryItemlist,
                                     [&](const InventoryItem& piece) {
                                       return TakesEffects(piece) && &piece != it.get() &&
                                              piece.invetory->EquipType == from.EquipType &&
                                              piece.invetory->jingJieLv ==
                                                  from.jingJieLv + realmsOfOneName;
                                     }),
                            {this, [this](const Shared<InventoryItem>& chosen) {
                               target = {chosen, {}};
                               UpdateShow();
                             }});
}

void EquipJiChengTeXiaoSkillPanel::Draw() {
  texiaoText.SetText(EffectText(it.get()));
  target.it = it ? target.Find() : nullptr;
  for (const Label* label : {&textDesc, &dazaoTimes, &chuanchengTimes}) label->SetText("");
  cost.SetActive(target.it != nullptr);
  targetCard.SetActive(true);
  targetCard->Show(target.it.get(), "请选择接受传承的装备", "须已解封、同部位、高一个大境界");
  if (!target.it) return;
  const Inventory& row = *target.it->invetory;
  textDesc.SetText("每打造{}件{}境界装备可获得1次传承次数", SpecialEffects::piecesPerPassing,
                   ToolManager::GetBigJingJieStr(row.jingJieLv));
  dazaoTimes.SetText("打造件数：{}", ForgedIn(BigRealmOf(*target.it), false));
  chuanchengTimes.SetText("剩余可传承次数：（{}/{}）", std::max(Allowed() - Used(), 0), Allowed());
  costText.SetText("动态消耗：{}x{}(当前拥有：{})", ItemName(row.param1), Stones(),
                   CountOf(row.param1));
  costText02.SetText("固定消耗：灵石x{}、特效传承石x1（当前拥有：{}）",
                     SpecialEffects::priceOfPassing, CountOf(Goods::effectStone));
}

std::string EquipJiChengTeXiaoSkillPanel::WhyNot() const {
  if (FirstEffect(*it) < 1) return "该装备尚无特效";
  if (!target.it) return "请选择接受传承的装备";
  if (BigRealmOf(*target.it) != BigRealmOf(*it) + 1) return "传承装备境界不能超过1个大境界";
  if (target.it->fengYinSkillIDs == it->fengYinSkillIDs) return "对方已有相同的特效";
  if (Allowed() - Used() < 1) return "传承次数不足";
  return Cost()
      .Diamond(SpecialEffects::priceOfPassing)
      .Item(Goods::effectStone, 1)
      .Item(target.it->invetory->param1, Stones())
      .Lack();
}

void EquipJiChengTeXiaoSkillPanel::OnJiChengBtnClick() {
  SureDealPanel::Show("Action",
                      {this,
                       [from = it->index, to = target.it] {
                         Model().CTosSpecialEquipOpTwo(0, *to, GearOp::PassEffects, from, {});
                       }},
                      std::string("请输入“确认”，确认当前特效传承操作。") +
                          (FirstEffect(*target.it) >= 1 ? "对方原有的特效会被替换。" : "") +
                          (it->IsBound() && target.it->IsBound() ? "" : "两件装备都会绑定。"));
}

}  // namespace

void RegisterEffects() {
  MyLauncher::Add<EquipFengYinSkillPanel>("EquipFengYinSkillPanel").LooksLike("Bench");
  MyLauncher::Add<EquipJiChengTeXiaoSkillPanel>("EquipJiChengTeXiaoSkillPanel").LooksLike("Bench");
}
