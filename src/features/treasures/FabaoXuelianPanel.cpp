#include <fmt/format.h>

#include "config/guide.h"
#include "config/magicweapon.h"
#include "features/equipment/sheettexts.h"
#include "features/treasures/TreasureBench.h"
#include "features/treasures/treasures.h"
#include "net/Answers.h"
#include "protocol/bag.h"
#include "protocol/gearwork.h"
#include "rules/treasures.h"
#include "ui/Cost.h"
#include "ui/HelpPanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

using namespace BloodRefining;

constexpr const char* titles[] = {"尚未选择", "血炼向性（更改法宝成长方向）",
                                  "血炼属性（血炼法宝成长属性）", "血炼属性（血炼法宝属性上限）",
                                  "血炼基础属性（百分比）"};

// Only one property of a treasure can be refined at a time, which is called its direction (向性).
// Returns its index, or nothing if there is none yet, or no record of how often it was refined.
std::optional<size_t> DirectionOf(const MagicWeaopnItem& treasure) {
  const int number = treasure.xiangxingIndex;  // from 1
  if (number < 1 || number > std::ssize(treasure.groupTimesArray)) return {};
  return size_t(number) - 1;
}

// The panel where the player improves a treasure's attributes with blood (xuelian).
class FabaoXuelianPanel final : public SinglePanel<FabaoXuelianPanel, TreasureBench> {
 public:
  FabaoXuelianPanel() { title = "血炼"; }

 private:
  void Draw() override;
  std::string Describe() const;
  std::string DescribeProperties() const;
  std::string DescribePercents() const;
  void OnChooseBtnClick();
  Cost Price() const {
    return Cost()
        .Item(Goods::treasureSoul, 1, &Player().daojuItemList)
        .Item(Treasure::RefiningItem(chooseIndex), 1, &Player().daojuItemList);
  }
  std::string WhyNoRefining() const;

  Label kindText{this, "texts/kindText"};
  Label proText{this, "texts/proText"};
  Label costText{this, "cost/costText"};
  Button xuelianBtn{this, "main/xuelianBtn",
                    [this] { Ask(VQMAGICWEAPONOPTYPE_XUELIAN, {chooseIndex}); }, "血炼",
                    &FabaoXuelianPanel::WhyNoRefining};
  Button chooseBtn{this, "more/chooseBtn", &FabaoXuelianPanel::OnChooseBtnClick, "切换类型"};
  Button helpBtn{this, "more/helpBtn",
                 [] {
                   HelpPanel::Instance().Show("血炼系统详解", "fabaoxuelian",
                                              HelpTextLoadType::HelpTextPath);
                 },
                 "说明"};

  int chooseIndex = Property;  // the chosen way of refining
};

void FabaoXuelianPanel::Draw() {
  kindText.SetText("血炼类型：\n{}", titles[chooseIndex]);
  proText.SetText(Describe());
  costText.SetText("道具消耗：\n" + Price().Lines());
}

// Returns those values of the treasure that the chosen way of refining changes.
std::string FabaoXuelianPanel::Describe() const {
  const MagicWeaopnItem& treasure = *it->magicWeaponItem;
  switch (chooseIndex) {
    case Direction:
      if (treasure.xiangxingIndex < 1) return "法宝向性：无";
      return fmt::format("法宝向性：{}", PropertyName(size_t(treasure.xiangxingIndex) - 1));
    case Property:
      return DescribeProperties();
    case Limit:
      return fmt::format("单属性血炼成功上限手数：{}手", treasure.singleProLimit);
    default:  // Percent
      return DescribePercents();
  }
}

// Lists the treasure's properties, and how often the one that can be refined has been refined.
std::string FabaoXuelianPanel::DescribeProperties() const {
  const MagicWeaopnItem& treasure = *it->magicWeaponItem;
  const TreasureProperties values = treasure.BaseProArray();
  std::vector<std::string> lines;
  for (size_t i = 0; i < values.size(); ++i)
    lines.push_back(fmt::format("{} +{}", PropertyName(i), values[i]));
  if (const std::optional<size_t> direction = DirectionOf(treasure))
    lines.push_back(fmt::format("{}已血炼：{}/{}手（法宝等级越高，增益越大）",
                                PropertyName(*direction), treasure.groupTimesArray[*direction],
                                treasure.singleProLimit));
  return fmt::format("{}", fmt::join(lines, "\n"));
}

// Lists by how many percent refining has raised the treasure's basic properties.
std::string FabaoXuelianPanel::DescribePercents() const {
  constexpr size_t basicProperties = 4;
  // For each of its nine properties, in hundredths of a percent. The list can also be empty.
  const std::vector<int>& rates = it->magicWeaponItem->proRateArray;
  std::vector<std::string> lines;
  for (size_t i = 0; i < basicProperties; ++i)
    lines.push_back(
        fmt::format("{} +{:.2f}%", PropertyName(i), rates.empty() ? 0 : rates.at(i) / 100.0));
  return fmt::format("{}", fmt::join(lines, "\n"));
}

// Goes on to the next way of refining. Only players of a high realm can refine by percents.
void FabaoXuelianPanel::OnChooseBtnClick() {
  const bool hasPercent = Player().jingjieLevel >= Treasure::firstRealmOfPercent;
  int next = Property;
  if (chooseIndex == Property) next = Direction;
  if (chooseIndex == Direction) next = Limit;
  if (chooseIndex == Limit && hasPercent) next = Percent;
  chooseIndex = next;
  UpdateShow();
}

// Returns why the chosen way of refining isn't possible now, or an empty text.
std::string FabaoXuelianPanel::WhyNoRefining() const {
  if (!it) return "";  // the panel isn't open yet
  const MagicWeaopnItem& treasure = *it->magicWeaponItem;
  const std::optional<size_t> direction = DirectionOf(treasure);
  const int timesRefined = direction ? treasure.groupTimesArray[*direction] : 0;
  const int timesAllowed = treasure.singleProLimit;
  const int mostAllowed = Treasure::MostRefinings(treasure.magicWeapon->singleProRandLimitMax,
                                                  treasure.lv, it->specialSkillLv);
  // Direction chooses a property, Property refines it, and Limit raises how often that is allowed.
  const bool needsDirection = chooseIndex == Property || chooseIndex == Limit;
  if (needsDirection && treasure.xiangxingIndex < 1) return "法宝尚未拥有向性，无法血炼";
  if (chooseIndex == Property && timesRefined >= timesAllowed)
    return "该属性已经血炼达到上限，无法再继续血炼";
  if (chooseIndex == Limit && timesAllowed >= mostAllowed)
    return "该属性已经到达最大上限，无法继续提升";
  if (chooseIndex == Percent && Treasure::AreAllMaxed(treasure.proRateArray))
    return "基础属性已经全部血炼到上限";
  return Price().Lack("{}不足，无法血炼");
}

}  // namespace

void RegisterRefining() {
  MyLauncher::Add<FabaoXuelianPanel>("FabaoXuelianPanel").LooksLike("TreasureBench");
  Answers<TocMagicWeaponOp>::On({VQMAGICWEAPONOPTYPE_XUELIAN}, [](const TocMagicWeaponOp& reply) {
    MessageManger::Show(reply.bDealSuccess ? "血炼成功" : "血炼失败");
  });
}
