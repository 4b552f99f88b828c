// The panels that add special effects (passive skills) to equipment, and pass them on.

#include <algorithm>

#include "config/enhancement.h"
#include "config/itemnames.h"
#include "config/skill.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "features/benches/Bench.h"
#include "features/benches/benches.h"
#include "features/equipment/XueJiTanChuangPanel.h"
#include "player/terms.h"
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

bool HasEffect(const InventoryItem& piece) {
  return FirstEffect(piece) >= 1;
}

// Returns the names and the descriptions of the equipment's special effects.
std::string EffectText(const InventoryItem* piece) {
  if (!piece || !HasEffect(*piece)) return "当前无特效";
  std::string text;
  for (const int id : piece->fengYinSkillIDs)
    if (const PassiveSkillData* row = id >= 1 ? Tables().passiveSkillData.Find(id) : nullptr)
      text += fmt::format("{}{}\n{}", text.empty() ? "" : "\n", row->name, row->desc);
  return TextManager::SetColor(text, ColorMySelf::Orange);
}

int BigRealmOf(const InventoryItem& piece) {
  return GreatRealmOf(piece.invetory->jingJieLv);
}

int CountIn(const Dictionary<int, int>& counters, int key) {
  const auto found = counters.find(key);
  return found == counters.end() ? 0 : found->second;
}

// By forging equipment, the player earns choices of effects, and the right to pass effects on.
constexpr bool forChoice = true, forPassing = false;

// Returns how much equipment of this realm the player has forged. Elixirs don't count for choices.
int ForgedIn(int realm, bool isForChoice) {
  int forged = 0;
  for (const auto [id, recipe] : Tables().peifangdata)
    if (SpecialEffects::IsOf(*recipe, realm, isForChoice))
      forged += CountIn(Player().peifangDaZaoTimes, id);
  return forged;
}

// The panel that adds a special effect to equipment. A random effect is cheaper than a chosen one.
class EquipFengYinSkillPanel final : public Bench {
 public:
  EquipFengYinSkillPanel() : Bench("注入灵魂", "请选择装备", "须已解封；穿在身上的请先卸下") {
    keepsPiece = true;
  }

 private:
  enum Way { AnyEffect, ChosenEffect };

  void OnCreate() override;
  void OnSlotClick() override { Pick("注入灵魂", TakesEffects); }
  void Draw() override;
  bool IsForChosenEffect() const { return ways.Chosen() == ChosenEffect; }
  const TeXiaoData* WantedEffect() const;
  // The price consists of stones for special effects (特效石) and of spirit stones (灵石).
  int EffectStones() const;
  int SpiritStones() const {
    return IsForChosenEffect() ? SpecialEffects::priceOfChosen : SpecialEffects::priceOfAny;
  }
  std::string CostLine() const;
  int ForgedPieces() const { return ForgedIn(BigRealmOf(*it), forChoice); }
  // How often the player can choose an effect for equipment of this realm, and how often he has.
  int EarnedChoices() const { return ForgedPieces() / SpecialEffects::piecesPerChoice; }
  int UsedChoices() const { return CountIn(Player().jingjieZhiDingZhuRuTimes, BigRealmOf(*it)); }
  std::string RulesOfChoice() const;
  std::string WhyNoInjection() const;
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
                  Unless(&EquipFengYinSkillPanel::WhyNoInjection)};

  std::vector<int> listIDs;
};

// Fills the list from which the player can choose a special effect.
void EquipFengYinSkillPanel::OnCreate() {
  Bench::OnCreate();
  std::vector<std::string> names;
  for (const auto [id, row] : Tables().texiaoData) {
    names.push_back(row->name);
    listIDs.push_back(id);  // in the same order as the names
  }
  dropdown.SetOptions(std::move(names));
}

// Returns the effect that the player has chosen, or nullptr if he wants a random one.
const TeXiaoData* EquipFengYinSkillPanel::WantedEffect() const {
  if (!IsForChosenEffect()) return nullptr;
  const size_t index = static_cast<size_t>(dropdown.Chosen());
  return index < listIDs.size() ? Tables().texiaoData.Find(listIDs[index]) : nullptr;
}

int EquipFengYinSkillPanel::EffectStones() const {
  const TeXiaoData* effect = WantedEffect();
  return effect ? SpecialEffects::StonesFor(*effect, *it->invetory) : it->invetory->param2;
}

std::string EquipFengYinSkillPanel::CostLine() const {
  std::string line = fmt::format("{}x{}、", ItemName(it->invetory->param1), EffectStones());
  const TeXiaoData* effect = WantedEffect();
  for (size_t i = 0; effect && i < effect->ids.size() && i < effect->nums.size(); ++i)
    if (effect->ids[i]) line += fmt::format("{}x{}、", ItemName(effect->ids[i]), effect->nums[i]);
  return line + fmt::format("灵石x{}", SpiritStones());
}

// Shows what a special effect costs: a random one, or one that the player chooses from a list.
void EquipFengYinSkillPanel::Draw() {
  const bool hasList = IsForChosenEffect();
  texiaoText.SetText(EffectText(it.get()));
  costText.SetText(it ? "消耗：" + CostLine() : "消耗：暂无");
  textHint.SetText(
      hasList
          ? RulesOfChoice()
          : "随机注入模式下，消耗装备对应境界的特效石一定数量和一定灵石，可以在随机生成一个特效。");
  dropdown.SetActive(hasList);
  textEffect.SetActive(hasList);
  const TeXiaoData* effect = WantedEffect();
  const PassiveSkillData* skill = effect ? Tables().passiveSkillData.Find(effect->id) : nullptr;
  textEffect.SetText(
      skill ? TextManager::SetColor(skill->name + "：" + skill->desc, ColorMySelf::Blue) : "");
}

// Returns the rules for choosing a special effect, and how often the player can still do that.
std::string EquipFengYinSkillPanel::RulesOfChoice() const {
  const std::string rule =
      "指注入模式下，消耗对应的材料可以直接选择注入选择的特效（主装备必须拥有一个特效方可使用指定"
      "模式）。";
  if (!it) return rule + "\n指定注入次数随装备对应境界的装备累计打造次数决定。";
  const int left = std::max(EarnedChoices() - UsedChoices(), 0);
  return rule +
         fmt::format("每打造{}件（当前：{}件）{}装备可获得1次注入次数。\n",
                     SpecialEffects::piecesPerChoice, ForgedPieces(),
                     ToolManager::GetBigJingJieStr(it->invetory->jingJieLv)) +
         fmt::format("剩余可注入次数：（{}/{}）", left, EarnedChoices());
}

// Returns why the equipment can't get a random or the chosen special effect now, or an empty text.
std::string EquipFengYinSkillPanel::WhyNoInjection() const {
  if (!TakesEffects(*it)) return "该装备不可注入";
  if (const TeXiaoData* effect = WantedEffect()) {
    if (!HasEffect(*it)) return "该装备尚无特效，请先随机注入";
    if (FirstEffect(*it) == effect->id) return "该装备已有此特效";
    if (UsedChoices() >= EarnedChoices()) return "可注入次数不足";
    if (!Cost().Items(effect->ids, effect->nums).Missing().empty()) return "道具不足";
  }
  const int effectStone = it->invetory->param1;
  if (CountOf(effectStone) < EffectStones()) return "特效石数量不足";
  return Cost().Diamond(SpiritStones()).Lack();
}

void EquipFengYinSkillPanel::Onbutton_zhuruBtnClick() {
  std::string text = "是否愿意花费" + CostLine() + "给装备注入灵魂", changes;
  if (HasEffect(*it)) changes += "原有的特效会被替换。";
  if (!it->IsBound()) changes += "装备会绑定。";
  if (!changes.empty()) text += "？" + changes;
  SureDialoguePanel::Show("注入灵魂", text, {this, &EquipFengYinSkillPanel::Inject});
}

void EquipFengYinSkillPanel::Inject() {
  if (!it || !TakesEffects(*it)) return MessageManger::Show("当前装备无法操作");
  const TeXiaoData* effect = WantedEffect();
  Model().CTosSpecialEquipOp(/*charIndex=*/0, *it, GearOp::InjectEffect,
                             effect ? std::vector{1, effect->id} : std::vector{0});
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
  void ShowTerms(const Inventory& heir);
  int EffectStones() const {
    return SpecialEffects::StonesToPass(Tables(), it->fengYinSkillIDs, *target.it->invetory);
  }
  int ForgedPieces() const { return ForgedIn(BigRealmOf(*target.it), forPassing); }
  // How often the player can pass effects on to equipment of this realm, and how often he has.
  int EarnedPasses() const { return ForgedPieces() / SpecialEffects::piecesPerPassing; }
  int UsedPasses() const {
    return CountIn(Player().jingjieZhiDingChuanChengTimes, BigRealmOf(*target.it));
  }
  std::string WhyNoPassing() const;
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
                    "传承", Unless(&EquipJiChengTeXiaoSkillPanel::WhyNoPassing, "请选择传承装备")};

  OwnedPiece target;  // the equipment that gets the effects
};

// Opens a list of the equipment that has a special effect to pass on.
void EquipJiChengTeXiaoSkillPanel::OnSlotClick() {
  const auto hasEffect = [](const InventoryItem& piece) {
    return TakesEffects(piece) && HasEffect(piece);
  };
  const auto choose = [this](const Shared<InventoryItem>& piece) {
    target = {};  // it may not fit the new piece
    Lay(piece);
  };
  XueJiTanChuangPanel::Show("特效传承", PiecesOf(Player().inventoryItemlist, hasEffect),
                            {this, choose});
}

// Lists the equipment that can get the effects: the same type, made for the next great realm.
void EquipJiChengTeXiaoSkillPanel::OnTargetClick() {
  if (!it) return MessageManger::Show("请选择传承装备");
  const auto fits = [this](const InventoryItem& piece) {
    const Inventory &from = *it->invetory, &to = *piece.invetory;
    const int nextGreatRealm = from.jingJieLv + realmsOfOneName;
    return TakesEffects(piece) && &piece != it.get() && to.EquipType == from.EquipType &&
           to.jingJieLv == nextGreatRealm;
  };
  const auto choose = [this](const Shared<InventoryItem>& piece) {
    target = {piece, {}};
    UpdateShow();
  };
  XueJiTanChuangPanel::Show("特效传承", PiecesOf(Player().inventoryItemlist, fits), {this, choose});
}

// Shows the equipment with the special effects (it), and the piece that gets them (target).
void EquipJiChengTeXiaoSkillPanel::Draw() {
  texiaoText.SetText(EffectText(it.get()));
  target.it = it ? target.Find() : nullptr;
  for (const Label* label : {&textDesc, &dazaoTimes, &chuanchengTimes}) label->SetText("");
  cost.SetActive(target.it != nullptr);
  targetCard.SetActive(true);
  targetCard->Show(target.it.get(), "请选择接受传承的装备", "须已解封、同部位、高一个大境界");
  if (target.it) ShowTerms(*target.it->invetory);
}

// Shows how often the player can still pass effects on to equipment like `heir`, and the price.
void EquipJiChengTeXiaoSkillPanel::ShowTerms(const Inventory& heir) {
  const int stoneOfRealm = heir.param1;  // equipment of each great realm needs another one
  textDesc.SetText("每打造{}件{}境界装备可获得1次传承次数", SpecialEffects::piecesPerPassing,
                   ToolManager::GetBigJingJieStr(heir.jingJieLv));
  dazaoTimes.SetText("打造件数：{}", ForgedPieces());
  chuanchengTimes.SetText("剩余可传承次数：（{}/{}）", std::max(EarnedPasses() - UsedPasses(), 0),
                          EarnedPasses());
  costText.SetText("动态消耗：{}x{}(当前拥有：{})", ItemName(stoneOfRealm), EffectStones(),
                   CountOf(stoneOfRealm));
  costText02.SetText("固定消耗：灵石x{}、特效传承石x1（当前拥有：{}）",
                     SpecialEffects::priceOfPassing, CountOf(Goods::effectMovingStone));
}

// Returns why the special effects can't be passed on to the chosen piece (target), or "".
std::string EquipJiChengTeXiaoSkillPanel::WhyNoPassing() const {
  if (!HasEffect(*it)) return "该装备尚无特效";
  if (!target.it) return "请选择接受传承的装备";
  // Only the next great realm is allowed, though the game's text sounds less strict.
  const bool isOfNextRealm = BigRealmOf(*target.it) == BigRealmOf(*it) + 1;
  if (!isOfNextRealm) return "传承装备境界不能超过1个大境界";
  if (target.it->fengYinSkillIDs == it->fengYinSkillIDs) return "对方已有相同的特效";
  if (EarnedPasses() - UsedPasses() < 1) return "传承次数不足";
  const int stoneOfRealm = target.it->invetory->param1;
  return Cost()
      .Diamond(SpecialEffects::priceOfPassing)
      .Item(Goods::effectMovingStone, 1)  // 特效传承石, the one for passing effects on
      .Item(stoneOfRealm, EffectStones())
      .Lack();
}

// Passes the special effects on, after the player has typed the word 确认 ("confirm").
void EquipJiChengTeXiaoSkillPanel::OnJiChengBtnClick() {
  std::string text = "请输入“确认”，确认当前特效传承操作。";
  if (HasEffect(*target.it)) text += "对方原有的特效会被替换。";
  if (!it->IsBound() || !target.it->IsBound()) text += "两件装备都会绑定。";
  const auto pass = [giverIndex = it->index, heir = target] {
    Model().CTosSpecialEquipOpTwo(heir.WearerIndex(), *heir.it, GearOp::PassEffects, giverIndex,
                                  /*args=*/{});
  };
  constexpr const char* byTypedWord = "Action";  // with this key, the dialog asks for 确认
  SureDealPanel::Show(byTypedWord, {this, pass}, text);
}

}  // namespace

void RegisterEffects() {
  MyLauncher::Add<EquipFengYinSkillPanel>("EquipFengYinSkillPanel").LooksLike("Bench");
  MyLauncher::Add<EquipJiChengTeXiaoSkillPanel>("EquipJiChengTeXiaoSkillPanel").LooksLike("Bench");
}
