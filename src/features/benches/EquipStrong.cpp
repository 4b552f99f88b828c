#include "config/enhancement.h"
#include "config/itemnames.h"
#include "config/magicweapon.h"
#include "core/MessageManger.h"
#include "core/ToolManager.h"
#include "features/benches/Bench.h"
#include "features/benches/benches.h"
#include "player/gameparam.h"
#include "player/terms.h"
#include "rules/attackrange.h"
#include "rules/reforging.h"
#include "ui/Cost.h"
#include "ui/MyLauncher.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// Returns the highest enhancement level in the game. Most equipment has a lower cap.
int MostLevel() {
  constexpr int highestEnhancement = 20;
  return GameParamNumber(highestEnhancement);
}

// Returns the factor by which this enhancement level increases an attribute.
float BonusAt(int level) {
  const StrongData* row = level >= 1 ? Tables().strongData.Find(level) : nullptr;
  return row ? 1 + static_cast<float>(row->proRate) / 10000 : 1;
}

// Returns the name of the attribute that the panel shows, or "" if there is none, and its value
// without enhancement: a weapon's average attack, or the last attribute in another item's row.
std::pair<std::string, float> ShownAttribute(const InventoryItem& it) {
  if (IsPart(*it.invetory)) {
    const MagicWeaponPart& part = *it.magicWeaponPartItem->magicweaponPart;
    return {ToolManager::BattleProToString(part.battleType), float(part.proValue)};
  }
  const Inventory& row = *it.invetory;
  if (row.proTypes.empty() || row.proNums.size() < row.proTypes.size()) return {};
  constexpr float highestPerAverage = 1.25f;  // the row of a weapon begins with its highest attack
  if (HasAttackRange(row)) return {"攻击", float(row.proNums[0]) / highestPerAverage};
  const size_t last = row.proTypes.size() - 1;
  return {ToolManager::BattleProToString(row.proTypes[last]), float(row.proNums[last])};
}

// Returns the attribute now and at the next enhancement level, such as 攻击：120→134.
std::string PropertyLine(const InventoryItem& it, bool hasNext) {
  const auto [name, value] = ShownAttribute(it);
  if (name.empty()) return "";
  const auto valueAt = [&](int level) { return int64_t(BonusAt(level) * value); };
  const std::string now = fmt::format("{}：{}", name, valueAt(it.strengthLevel));
  return hasNext ? fmt::format("{}→{}", now, valueAt(it.strengthLevel + 1)) : now;
}

// Returns the row for the item's next enhancement level, or nullptr if it has reached its limit.
const StrongData* NextStep(const InventoryItem& it) {
  const int limit = std::min(CapOf(it, *it.invetory), MostLevel());
  return it.strengthLevel < limit ? Tables().strongData.Find(it.strengthLevel + 1) : nullptr;
}

int StonesLeft(int stone, bool onlyBound) {
  if (!onlyBound) return CountOf(stone);
  int count = 0;
  for (const auto& [index, stack] : Player().daojuItemList)
    if (stack->invetory->id == stone && stack->IsBound()) count += stack->count;
  return count;
}

// What it costs to enhance an item by several levels.
struct Expense {
  int64_t coins = 0;
  std::map<int, int64_t> stones;  // how many of each item

  void Add(const StrongData& step, const Inventory& row) {
    const auto [stone, count] = StonesOf(step, row);
    coins += step.coinCost;
    stones[stone] += count;
  }
  bool IsPayable(bool onlyBound) const {
    return coins <= Player().coin && std::ranges::all_of(stones, [onlyBound](const auto& entry) {
             return entry.second <= StonesLeft(entry.first, onlyBound);
           });
  }
};

// Returns the highest level that the player can pay for. With onlyBound, only bound stones count.
int ReachableLevel(const InventoryItem& it, bool onlyBound) {
  Expense expense;
  int level = it.strengthLevel;
  for (; level < CapOf(it, *it.invetory); ++level) {
    const StrongData* step = Tables().strongData.Find(level + 1);
    if (!step) break;
    expense.Add(*step, *it.invetory);
    if (!expense.IsPayable(onlyBound)) break;
  }
  return level;
}

std::string WhyNoEnhance(const InventoryItem& it, bool onlyBound) {
  if (!NextStep(it)) return "已经达到淬炼上限!";
  return ReachableLevel(it, onlyBound) == it.strengthLevel ? "材料不足，无法淬炼!" : "";
}
std::string WhyNoReset(const InventoryItem& it) {
  return it.strengthLevel < 1 ? "尚未淬炼，无需归元"
                              : Cost().Item(Goods::originStone, 1).Lack("{}不足，无法归元");
}

// Returns which realm the player needs to reforge an item again that was reforged `times` times.
std::string NeededRealm(int times) {
  constexpr int firstTwenty = 2 * Reforging::timesPerStage;
  const std::string realm = ToolManager::GetBigJingJieStr(Reforging::LeastRealm(times));
  if (times < firstTwenty) return realm + "期方可进行二次重铸！";
  return fmt::format("{}期方可重铸+{}以上淬炼等级！", realm, Reforging::LeastLevel(firstTwenty));
}

// Returns why the item can't be reforged, or an empty text. Reforging sets the enhancement level to
// 0, and raises its limit by 1. The item must reach this new limit before the next reforging.
std::string WhyNoReforge(const InventoryItem& it) {
  using namespace Reforging;
  const int level = it.strengthLevel, times = it.chongzhuTimes;
  if (level < fullEnhancementCap)
    return fmt::format("淬炼等级低于{}，资质不够，无法重铸", fullEnhancementCap);
  if (level < LeastLevel(times)) return "淬炼等级未满，无法重铸";
  if (Player().jingjieLevel < LeastRealm(times)) return NeededRealm(times);
  if (IsFinished(it, MostLevel())) return "重铸达到上限，无法继续重铸";
  return CountOf(Stone(*it.invetory)) < StonesFor(times) ? "材料不够，无法重铸" : "";
}

// Returns the question before reforging. After ten times, it takes a higher realm and more stones.
std::string ReforgeQuestion(const InventoryItem& it) {
  using namespace Reforging;
  const std::string stone = TakesRareStone(*it.invetory) ? "天机·重铸石" : "重铸石";
  if (it.chongzhuTimes < timesPerStage)
    return fmt::format(
        "确定重铸吗？消耗一个{}可以将当前装备进行重铸，重铸后淬炼等级归0，"
        "淬炼上限+1！淬炼上限{}以上的装备方可重铸！",
        stone, fullEnhancementCap);
  constexpr int timesBefore = timesPerStage;  // when the second stage begins
  return fmt::format(
      "确定重铸吗？消耗{}个{}可以将当前装备进行二次重铸，重铸后淬炼等级归0，"
      "淬炼上限+1！境界达到{}期的玩家，淬炼上限{}以上的装备方可二次重铸！",
      StonesFor(timesBefore), stone, ToolManager::GetBigJingJieStr(LeastRealm(timesBefore)),
      LeastLevel(timesBefore));
}

// Reforges the equipment after the player has confirmed. It may have changed since the question.
void Reforge(const OwnedPiece& piece) {
  const Shared<InventoryItem> it = piece.Find();
  if (!it) return;
  if (const std::string why = WhyNoReforge(*it); !why.empty()) return MessageManger::Show(why);
  AskWork({it, piece.character}, VQEQUIPOPPTYPE_CHONGZHU, VQMAGICWEAPONOPTYPE_PEIJIANCHONGZHU);
}

// The panel where the player enhances equipment, or reforges it to raise its maximum level.
class EquipStrong final : public Bench {
 public:
  EquipStrong() : Bench("淬炼") {}

 private:
  // Below this enhancement level, the player can choose to pay only with bound materials.
  static constexpr int choiceEndsAt = 40;

  void OnOpen(Any, Any) override { toggle.Set(false); }
  void Draw() override;
  void ShowPrice(const StrongData* step);
  bool OnlyBound() const { return toggle.IsOn() && it->strengthLevel < choiceEndsAt; }
  void Enhance(std::vector<int> args) {
    AskWork(Piece(), VQEQUIPOPPTYPE_CUILIAN, VQMAGICWEAPONOPTYPE_PEIJIANQIANGHUA, std::move(args));
  }
  void OnCuilianBtnClick() { Enhance({OnlyBound()}); }
  void YiJianCuiLianBtnClick();
  void OnCuilianChongzhuBtnClick() {
    const char* title = it->chongzhuTimes < Reforging::timesPerStage ? "装备重铸" : "装备重铸Ⅱ";
    SureDialoguePanel::Show(title, ReforgeQuestion(*it),
                            {this, [piece = Piece()] { Reforge(piece); }});
  }
  void OnGuiyuanBtnClick() {
    SureDialoguePanel::Show("归元", "确定归元吗？消耗一个归元石可以将当前装备的淬炼等级归零！",
                            "cuilianguiyuan", {.it = it, .character = Piece().character});
  }
  void OnGaiZaoClick() {
    const OwnedPiece piece = Piece();
    Hide();
    OpenBench("GaiZaoPanel", piece);
  }

  Label levelText{this, "texts/levelText"};
  Label basedescText{this, "texts/basedescText"};
  Label rateText{this, "texts/rateText"};
  Toggle toggle{this, "options/toggle", &EquipStrong::Redraw, "只用绑定的材料"};
  Label costText{this, "cost/costText"};
  Button cuilianBtn{this, "main/cuilianBtn", &EquipStrong::OnCuilianBtnClick, "淬炼",
                    Unless([this] { return WhyNoEnhance(*it, OnlyBound()); })};
  Button yijiancuilianBtn{this, "main/yijiancuilianBtn", &EquipStrong::YiJianCuiLianBtnClick,
                          "一键淬炼", Unless([this] { return WhyNoEnhance(*it, OnlyBound()); })};
  Button chongzhuBtn{this, "keys/chongzhuBtn", &EquipStrong::OnCuilianChongzhuBtnClick, "",
                     Unless([this] { return WhyNoReforge(*it); })};
  Button guiyuanBtn{this, "keys/guiyuanBtn", &EquipStrong::OnGuiyuanBtnClick, "归元",
                    Unless([this] { return WhyNoReset(*it); })};
  Button gaizaoBtn{this, "keys/gaizaoBtn", &EquipStrong::OnGaiZaoClick, "重铸改造"};
};

// Shows the item's enhancement level, and what the next one costs.
void EquipStrong::Draw() {
  const int level = it->strengthLevel, cap = CapOf(*it, *it->invetory);
  const StrongData* step = NextStep(*it);
  const std::string next = step ? fmt::format("→{}", level + 1) : "";
  levelText.SetText("淬炼等级：{}{}（淬炼上限：{}）", level, next, cap);
  basedescText.SetText(PropertyLine(*it, step != nullptr));
  ShowPrice(step);
  // With the toggle, the player pays only with bound materials. Items that can reach level 40 have
  // it until then. The others show their chance of success instead.
  const bool hasToggle = cap >= choiceEndsAt;
  rateText.SetActive(!hasToggle);
  toggle.SetActive(hasToggle && level < choiceEndsAt);
  chongzhuBtn.SetText(it->chongzhuTimes < Reforging::timesPerStage ? "重铸" : "重铸Ⅱ");
}

// Shows the next level's price and chance of success. `step` is nullptr if the limit is reached.
void EquipStrong::ShowPrice(const StrongData* step) {
  if (!step) {
    costText.SetText("已达上限\n无");
    return rateText.SetText("成功率：0%");
  }
  const auto [stone, count] = StonesOf(*step, *it->invetory);
  costText.SetText("需要{}：{}（当前数量：{}）\n需要金币：{}（当前数量：{}）", ItemName(stone),
                   count, StonesLeft(stone, OnlyBound()), step->coinCost,
                   ToolManager::NumShow(Player().coin));
  const int percent = IsPart(*it->invetory) ? step->rate / 100 : 100;  // only parts can fail
  rateText.SetText("成功率：{}%", percent);
}

// Asks whether to enhance the item by as many levels as the player can pay for.
void EquipStrong::YiJianCuiLianBtnClick() {
  const int level = ReachableLevel(*it, OnlyBound());
  Expense expense;
  for (int next = it->strengthLevel + 1; next <= level; ++next)
    expense.Add(Tables().strongData[next], *it->invetory);
  Cost price;
  for (const auto& [stone, count] : expense.stones) price.Item(stone, count);
  price.Coin(expense.coins);
  // Attempts to enhance a part of a treasure can fail, so its text says 至多 (at most).
  const char* upTo = IsPart(*it->invetory) ? "至多淬炼到" : "淬炼到";
  // The player may have been asked twice before the first reply.
  const auto enhance = [this, level] {
    if (it && it->strengthLevel < level) Enhance({OnlyBound(), level});
  };
  price.Ask("一键淬炼", fmt::format("{}+{}", upTo, level), {this, enhance});
}

// Sets the enhancement to 0, after the player has confirmed. Returns whether the dialog closes.
bool ResetEnhancement(const Question& about) {
  if (const std::string why = WhyNoReset(*about.it); !why.empty()) return Refuse(why);
  AskWork({about.it, about.character}, VQEQUIPOPPTYPE_GUIYUAN, VQMAGICWEAPONOPTYPE_PEIJIANGUIYUAN);
  return true;
}

}  // namespace

void RegisterEquipStrong() {
  MyLauncher::Add<EquipStrong>("EquipStongPanel", "淬炼").LooksLike("Bench");
  SureDialoguePanel::AddAction("cuilianguiyuan", ResetEnhancement);
}
