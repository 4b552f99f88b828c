#include "config/enhancement.h"
#include "config/interface.h"
#include "config/itemnames.h"
#include "config/magicweapon.h"
#include "core/MessageManger.h"
#include "core/ToolManager.h"
#include "features/benches/Bench.h"
#include "features/benches/benches.h"
#include "rules/stones.h"
#include "ui/Cost.h"
#include "ui/MyLauncher.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

constexpr int partStone = 211, firstReforges = 10;

bool IsPart(const InventoryItem& it) {
  return it.magicWeaponPartItem != nullptr;
}

// The highest level that any piece may be enhanced to.
int MostLevel() {
  const GameParam* most = Tables().gameparam.Find(20);
  return most ? std::atoi(most->param1.c_str()) : 0;
}

int CapOf(const InventoryItem& it) {
  return IsPart(it) ? 30 + it.chongzhuTimes : it.strengthMax;
}

float BonusAt(int level) {
  const StrongData* row = level >= 1 ? Tables().strongData.Find(level) : nullptr;
  return row ? 1 + static_cast<float>(row->proRate) / 10000 : 1;
}

// 攻击：120→134, or the first half when there is no next level. Of several stats the last is told.
std::string PropertyLine(const InventoryItem& it, bool hasNext) {
  const int level = it.strengthLevel;
  const double now = BonusAt(level), next = level < MostLevel() ? BonusAt(level + 1) : 1;
  const auto line = [&](const std::string& name, double value) {
    std::string text = fmt::format("{}：{}", name, static_cast<int64_t>(now * value));
    if (hasNext) text += fmt::format("→{}", static_cast<int64_t>(next * value));
    return text;
  };
  if (IsPart(it)) {
    const MagicWeaponPart& part = *it.magicWeaponPartItem->magicweaponPart;
    return line(ToolManager::BattleProToString(part.battleType), part.proValue);
  }
  const Inventory& row = *it.invetory;
  if (row.proTypes.empty() || row.proNums.size() < row.proTypes.size()) return "";
  if (row.proTypes[0] == BattleInfoType::AtkMax || row.proTypes[0] == BattleInfoType::AtkMin)
    return line("攻击", row.proNums[0] / 1.25);
  const size_t last = row.proTypes.size() - 1;
  return line(ToolManager::BattleProToString(row.proTypes[last]), row.proNums[last]);
}

// The stone that a step takes, and how many.
std::pair<int, int> StonesFor(const InventoryItem& it, const StrongData& step) {
  return IsPart(it) ? std::pair(partStone, step.lianhunshiNum)
                    : std::pair(step.inventoryCostID, step.costNum);
}

// None at the cap.
const StrongData* NextStep(const InventoryItem& it) {
  return it.strengthLevel < std::min(CapOf(it), MostLevel())
             ? Tables().strongData.Find(it.strengthLevel + 1)
             : nullptr;
}

// Stones that can still be traded may be spared.
int StonesLeft(int stone, bool onlyBound) {
  if (!onlyBound) return CountOf(stone);
  int count = 0;
  for (const auto& [index, stack] : Player().daojuItemList)
    if (stack->invetory->id == stone && stack->IsBound()) count += stack->count;
  return count;
}

// The level that coins and stones suffice for.
int ReachableLevel(const InventoryItem& it, bool onlyBound) {
  int64_t coins = 0;
  std::map<int, int64_t> stones;
  int level = it.strengthLevel;
  while (level < CapOf(it)) {
    const StrongData* step = Tables().strongData.Find(level + 1);
    if (!step) break;
    const auto [stone, count] = StonesFor(it, *step);
    if ((coins += step->coinCost) > Player().coin ||
        (stones[stone] += count) > StonesLeft(stone, onlyBound))
      break;
    ++level;
  }
  return level;
}

// Why a piece can't be enhanced now, reforged or brought back to level 0; empty when it can.
std::string WhyNoEnhance(const InventoryItem& it, bool onlyBound) {
  if (!NextStep(it)) return "已经达到淬炼上限!";
  return ReachableLevel(it, onlyBound) == it.strengthLevel ? "材料不足，无法淬炼!" : "";
}
std::string WhyNoReturn(const InventoryItem& it) {
  constexpr int stone = 200;
  return it.strengthLevel < 1 ? "尚未淬炼，无需归元"
                              : Cost().Item(stone, 1).Lack("{}不足，无法归元");
}
std::string WhyNoReforge(const InventoryItem& it) {
  const int level = it.strengthLevel, times = it.chongzhuTimes, realm = Player().jingjieLevel;
  const int stone = TakesRareStone(*it.invetory) || IsPart(it) ? 199 : 198;
  constexpr const char *noMore = "重铸达到上限，无法继续重铸", *poor = "材料不够，无法重铸";
  if (level < 30) return "淬炼等级低于30，资质不够，无法重铸";
  if (level < times + 30) return "淬炼等级未满，无法重铸";
  if (times < firstReforges) {
    if (it.strengthMax > 39 || level > 39) return noMore;
    return CountOf(stone) < 1 ? poor : "";
  }
  if (realm < 91) return "真仙期方可进行二次重铸！";
  if (realm <= 99 && times > 19) return "金仙期方可重铸+50以上淬炼等级！";
  if (times > 29 || it.strengthMax >= MostLevel() || level >= MostLevel()) return noMore;
  return CountOf(stone) < 2 ? poor : "";
}

// Raises the level of a piece of gear or of a treasure's part, and starts it anew with a higher
// cap.
class EquipStrong final : public Bench {
 public:
  EquipStrong() : Bench("淬炼") {}

 private:
  void OnOpen(Any, Any) override { toggle.Set(false); }
  void Draw() override;
  int Flag() const { return toggle.IsOn() && it->strengthLevel < 40; }
  void Enhance(std::vector<int> args) {
    AskWork(Piece(), VQEQUIPOPPTYPE_CUILIAN, VQMAGICWEAPONOPTYPE_PEIJIANQIANGHUA, std::move(args));
  }
  void OnCuilianBtnClick() { Enhance({Flag()}); }
  void YiJianCuiLianBtnClick();
  void OnCuilianChongzhuBtnClick();
  void OnGuiyuanBtnClick();
  void OnGaiZaoClick();

  Label levelText{this, "texts/levelText"};
  Label basedescText{this, "texts/basedescText"};
  Label rateText{this, "texts/rateText"};
  Toggle toggle{this, "options/toggle", &EquipStrong::Redraw, "只用绑定的材料"};
  Label costText{this, "cost/costText"};
  Button cuilianBtn{this, "main/cuilianBtn", &EquipStrong::OnCuilianBtnClick, "淬炼",
                    Unless([this] { return WhyNoEnhance(*it, Flag()); })};
  Button yijiancuilianBtn{this, "main/yijiancuilianBtn", &EquipStrong::YiJianCuiLianBtnClick,
                          "一键淬炼", Unless([this] { return WhyNoEnhance(*it, Flag()); })};
  Button chongzhuBtn{this, "keys/chongzhuBtn", &EquipStrong::OnCuilianChongzhuBtnClick, "",
                     Unless([this] { return WhyNoReforge(*it); })};
  Button guiyuanBtn{this, "keys/guiyuanBtn", &EquipStrong::OnGuiyuanBtnClick, "归元",
                    Unless([this] { return WhyNoReturn(*it); })};
  Button gaizaoBtn{this, "keys/gaizaoBtn", &EquipStrong::OnGaiZaoClick, "重铸改造"};
};

void EquipStrong::Draw() {
  const int level = it->strengthLevel, cap = CapOf(*it);
  const StrongData* step = NextStep(*it);
  const std::string next = step ? fmt::format("→{}", level + 1) : "";
  levelText.SetText("淬炼等级：{}{}（淬炼上限：{}）", level, next, cap);
  basedescText.SetText(PropertyLine(*it, step != nullptr));
  if (step) {
    const auto [stone, count] = StonesFor(*it, *step);
    costText.SetText("需要{}：{}（当前数量：{}）\n需要金币：{}（当前数量：{}）", ItemName(stone),
                     count, StonesLeft(stone, Flag()), step->coinCost,
                     ToolManager::NumShow(Player().coin));
  } else {
    costText.SetText("已达上限\n无");
  }
  // Gear never fails.
  rateText.SetText("成功率：{}%", !step ? 0 : IsPart(*it) ? step->rate / 100 : 100);
  rateText.SetActive(cap < 40);
  toggle.SetActive(cap >= 40 && level < 40);
  chongzhuBtn.SetText(it->chongzhuTimes < firstReforges ? "重铸" : "重铸Ⅱ");
}

void EquipStrong::YiJianCuiLianBtnClick() {
  const int level = ReachableLevel(*it, Flag());
  int64_t coins = 0;
  std::map<int, int64_t> stones;
  for (int next = it->strengthLevel + 1; next <= level; ++next) {
    const StrongData& step = Tables().strongData[next];
    const auto [stone, count] = StonesFor(*it, step);
    stones[stone] += count;
    coins += step.coinCost;
  }
  Cost price;
  for (const auto& [stone, count] : stones) price.Item(stone, count);
  price.Coin(coins);
  // A part may fail on its way.
  const char* upTo = IsPart(*it) ? "至多淬炼到" : "淬炼到";
  price.Ask("一键淬炼", fmt::format("{}+{}", upTo, level), {this, [this, level] {
                                                              if (it) Enhance({Flag(), level});
                                                            }});
}

void EquipStrong::OnCuilianChongzhuBtnClick() {
  const std::string stone = TakesRareStone(*it->invetory) ? "天机·重铸石" : "重铸石";
  const bool isFirst = it->chongzhuTimes < firstReforges;
  const std::string text =
      isFirst ? fmt::format(
                    "确定重铸吗？消耗一个{}可以将当前装备进行重铸，重铸后淬炼等级归0，"
                    "淬炼上限+1！淬炼上限30以上的装备方可重铸！",
                    stone)
              : fmt::format(
                    "确定重铸吗？消耗2个{}可以将当前装备进行二次重铸，重铸后淬炼等级归0，"
                    "淬炼上限+1！境界达到真仙期的玩家，淬炼上限40以上的装备方可二次重铸！",
                    stone);
  SureDialoguePanel::Show(isFirst ? "装备重铸" : "装备重铸Ⅱ", text,
                          {this, [piece = Piece()] {
                             const Shared<InventoryItem> it = piece.Find();
                             if (!it) return;
                             const std::string why = WhyNoReforge(*it);
                             if (!why.empty()) return MessageManger::Show(why);
                             AskWork({it, piece.character}, VQEQUIPOPPTYPE_CHONGZHU,
                                     VQMAGICWEAPONOPTYPE_PEIJIANCHONGZHU, {});
                           }});
}

void EquipStrong::OnGuiyuanBtnClick() {
  SureDialoguePanel::Show("归元", "确定归元吗？消耗一个归元石可以将当前装备的淬炼等级归零！",
                          "cuilianguiyuan", {.it = it, .character = Piece().character});
}

void EquipStrong::OnGaiZaoClick() {
  const OwnedPiece piece = Piece();
  Hide();
  OpenBench("GaiZaoPanel", piece);
}

}  // namespace

void RegisterEquipStrong() {
  MyLauncher::Add<EquipStrong>("EquipStongPanel", "淬炼").LooksLike("Bench");
  SureDialoguePanel::AddAction("cuilianguiyuan", [](const Question& about) {
    if (const std::string why = WhyNoReturn(*about.it); !why.empty()) return Refuse(why);
    AskWork({about.it, about.character}, VQEQUIPOPPTYPE_GUIYUAN, VQMAGICWEAPONOPTYPE_PEIJIANGUIYUAN,
            {});
    return true;
  });
}
