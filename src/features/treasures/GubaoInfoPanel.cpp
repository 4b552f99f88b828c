#include <fmt/format.h>

#include <algorithm>

#include "config/stats.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "core/numbers.h"
#include "features/treasures/ancient.h"
#include "features/treasures/treasures.h"
#include "player/itemtexts.h"
#include "protocol/operations.h"
#include "ui/BaseUI.h"
#include "ui/ItemIcon.h"
#include "ui/SetAllActive.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using GameServerMessage::GubaoInfo;

namespace {

// Multiplies the `amounts` by `growth`, and returns a line such as "气血 5000 " (health 5000).
std::string Properties(const std::vector<BattleInfoType>& types,
                       const std::vector<int32_t>& amounts, float growth) {
  const size_t count = std::min(types.size(), amounts.size());
  if (count == 0 || types[0] == BattleInfoType::None) return "";
  const auto value = [&](size_t i) { return Truncate(growth * float(amounts[i])); };
  std::string text;
  for (size_t i = 0; i < count; ++i) {
    const bool isAttack = types[i] == BattleInfoType::AtkMax || types[i] == BattleInfoType::AtkMin;
    if (isAttack && i + 1 < count) {
      text += fmt::format("攻击 {}-{} ", value(i), value(i + 1));
      ++i;
    } else {
      text += fmt::format("{} {} ", ToolManager::BattleProToString(types[i]), value(i));
    }
  }
  return text;
}

// Returns a line about one of the bonuses of a set. The player gets it if he has activated all
// treasures of the set, and each of them has so many stars.
std::string SuitBonus(const std::string& label, int ability, const std::vector<GubaoInfo>& members,
                      int leastStars) {
  const AbilityExtraData* bonus = ability > 0 ? Tables().abilityExtraDatas.Find(ability) : nullptr;
  if (!bonus) return "";
  const auto count = std::ranges::count_if(members, [leastStars](const GubaoInfo& member) {
    return member.bActive && member.star >= leastStars;
  });
  const std::string line = fmt::format("{}({}/{})：{}", label, count, members.size(), bonus->desc);
  const bool isComplete = count == std::ssize(members);
  return TextManager::SetColor(line, isComplete ? ColorMySelf::Green : ColorMySelf::Dark) + "\n";
}

// Returns a text about the treasure's set and its three bonuses, or "" if it belongs to none.
std::string getGuBaoSuitProInfo(const GuBaoData& row) {
  const GubaoSuitData* suit =
      row.gubaoSuitID > 0 ? Tables().gubaoSuitDatas.Find(row.gubaoSuitID) : nullptr;
  if (!suit) return "";
  std::vector<std::string> names;
  std::vector<GubaoInfo> members;
  for (const int id : suit->gubaoIDs) {
    const AncientTreasure member(id);
    names.push_back(member.row.name);
    members.push_back(member.info);
  }
  // How many stars all treasures of the set need for each of the bonuses.
  const auto [starsForFirst, starsForSecond, starsForThird] = Ancient::starsOfSuit;
  const std::string title = TextManager::SetColor("【" + suit->name + "】", ColorMySelf::Orange);
  return fmt::format("{}\n{}\n", title, fmt::join(names, "、")) +
         SuitBonus("收集套装", suit->abilityExtraID01, members, starsForFirst) +
         SuitBonus(fmt::format("{}星套装", starsForSecond), suit->abilityExtraID02, members,
                   starsForSecond) +
         SuitBonus("觉醒套装", suit->abilityExtraID03, members, starsForThird);
}

// Returns a text with everything that the treasure gives at its present level, stars and evolution.
std::string getProInfo(const AncientTreasure& treasure) {
  const GuBaoData& row = treasure.row;
  const Ancient::Growth growth = Ancient::GrowthOf(Tables(), row, treasure.info);
  std::string text;
  const auto addProperties = [&](const char* label, const std::string& properties) {
    if (!properties.empty()) text += fmt::format("{}：{}\n", label, properties);
  };
  const auto addEssence = [&](const char* label, int weight) {
    if (weight < 1 || growth.essence <= 0) return;
    const float essence = growth.essence * float(weight);
    text += TextManager::SetRedColor(fmt::format("{}+ {:.0f}", label, essence)) + "\n";
  };
  addProperties("角色属性", Properties(row.proTypeArr01, row.proNumArr01, growth.properties));
  addProperties("上阵道侣属性", Properties(row.proTypeArr02, row.proNumArr02, growth.properties));
  addEssence("角色仙元力上限", row.xianyuanWeight01);
  addEssence("上阵道侣仙元力上限", row.xianyuanWeight02);
  return text + TextManager::SetColor(" （可通过升级、进化、升星提升）", ColorMySelf::Dark) +
         "\n\n" + ToolManager::GetGuBaoAbilityExtraProInfo(treasure.AbilityID(), &treasure.info) +
         getGuBaoSuitProInfo(row);
}

// The details window of an ancient treasure (gubao), with buttons to activate and improve it.
class GubaoInfoPanel final : public BaseUI {
 public:
  void ShowTreasure(int id, GubaoTab from) {
    gubaoID = id;
    panelIndex = from;
    details.ScrollToTop();
    Show();
  }

 private:
  void OnCreate() override { UpdateOn({PlayerChange::Bag, PlayerChange::Treasures}); }
  void OnUpdateShow(Any, Args) override;
  void ShowButtons(const AncientTreasure& treasure);
  void ShowNextGuBaoInfo(int step);
  void OnActivate();
  std::string NothingToConvert() const {
    if (!Tables().guBaoDatas.Find(gubaoID)) return "";
    const AncientTreasure treasure(gubaoID);
    if (!treasure.info.bActive) return "古宝尚未激活";
    return treasure.fragments < 1 ? "没有多余的本体碎片" : "";
  }
  void OnConvert();
  void GoTo(GubaoPage page) const { ShowAncientTraining(gubaoID, page); }

  ItemIcon icon{this, "head/icon"};
  Label nameText{this, "head/nameText"};
  Label gradeText{this, "head/line/gradeText"};
  Label starText{this, "head/line/starText"};
  Label jinhuaText{this, "head/line/jinhuaText"};
  Label lvText{this, "head/line/lvText"};
  Button leftBtn{this, "leftBtn", [this] { ShowNextGuBaoInfo(-1); }};
  Button rightBtn{this, "rightBtn", [this] { ShowNextGuBaoInfo(1); }};
  Bar suipian{this, "suipian"};
  Group details{this, "info"};
  Label descText{this, "info/descText"};
  Label proText{this, "info/proText"};
  Button btnactive{this, "keys/btnactive", &GubaoInfoPanel::OnActivate, "激活"};
  Button shengjiBtn{this, "keys/shengjiBtn", [this] { GoTo(GubaoPage::Level); }, "升级"};
  Button shengxingBtn{this, "keys/shengxingBtn", [this] { GoTo(GubaoPage::Star); }, "升星"};
  Button jinhuaBtn{this, "keys/jinhuaBtn", [this] { GoTo(GubaoPage::Evolve); }, "进化"};
  Button tunshiBtn{this, "keys/tunshiBtn", [this] { GoTo(GubaoPage::Devour); }, "吞噬"};
  Button starZhuanHua{this, "keys/starZhuanHua", &GubaoInfoPanel::OnConvert, "碎片转化",
                      &GubaoInfoPanel::NothingToConvert};
  Button getBtn{this, "keys/getBtn", [this] { ShowDrawsFor(gubaoID + fragmentOf); }, "获取"};

  int gubaoID = 0;
  GubaoTab panelIndex = GubaoTab::Mine;  // where the player has chosen the treasure
};

// Describes an ancient treasure (古宝), which the player activates with its fragments.
void GubaoInfoPanel::OnUpdateShow(Any, Args) {
  if (!Tables().guBaoDatas.Find(gubaoID)) return BaseUI::Hide();
  const AncientTreasure treasure(gubaoID);
  const GubaoInfo& info = treasure.info;
  icon.SetItem(treasure.row.name, treasure.row.quality);
  nameText.SetText(treasure.Name());
  gradeText.SetText("品质：" + treasure.Grade());
  const std::string stars = TextManager::Stars(info.star);
  starText.SetText("星级：" + (stars.empty() ? "无" : TextManager::SetColor(stars, "FFFF9BFF")));
  jinhuaText.SetText("进化：+{}", info.jinhuaLv);
  const GubaoUpgradeData* level = Tables().gubaoUpgrades.Find(info.lv);
  lvText.SetText("等级：{}级（经验：{}/{}）", info.lv, info.exp, level ? level->exp : 0);
  suipian.SetCount(treasure.fragments, treasure.row.activeNum);
  descText.SetText("描述：{}", treasure.row.desc);
  proText.SetText(getProInfo(treasure));
  ShowButtons(treasure);
}

// Shows what the player can do with the treasure. Some treasures grow by devouring items.
void GubaoInfoPanel::ShowButtons(const AncientTreasure& treasure) {
  const GubaoInfo& info = treasure.info;
  const AbilityExtraData* ability = treasure.Ability();
  const int condition = ability ? ability->conditionType : 0;
  const bool devoursItems = condition == GrowsBy::Devouring ||
                            condition == GrowsBy::DevouringStack ||
                            condition == GrowsBy::DevouringOne;
  // These buttons go through the list of single treasures, which the tab of sets doesn't show.
  SetAllActive({&leftBtn, &rightBtn}, panelIndex != GubaoTab::Suits);
  starZhuanHua.SetActive(info.star >= Ancient::firstStarToConvert);
  tunshiBtn.SetActive(devoursItems);
  SetAllActive({&shengxingBtn, &shengjiBtn, &jinhuaBtn}, info.bActive);
  getBtn.SetActive(!info.bActive);
  btnactive.SetActive(!info.bActive && treasure.fragments >= treasure.row.activeNum);
}

// Shows the next treasure of the list from which the player came (step 1), or the one before it
// (step -1). After the last treasure comes the first.
void GubaoInfoPanel::ShowNextGuBaoInfo(int step) {
  std::vector<int> ids;
  for (const GuBaoData* row : Tables().guBaoDataSortOrderIndexList)
    if (panelIndex != GubaoTab::Mine || AncientTreasure(row->gubaoID).info.bActive)
      ids.push_back(row->gubaoID);
  const auto here = std::ranges::find(ids, gubaoID);
  if (ids.size() < 2 || here == ids.end()) return;
  const int count = int(ids.size()), next = int(here - ids.begin()) + step + count;
  ShowTreasure(ids[size_t(next % count)], panelIndex);
}

void GubaoInfoPanel::OnActivate() {
  const AncientTreasure treasure(gubaoID);
  if (treasure.info.bActive) return MessageManger::Show("古宝已激活，请不要重复激活");
  if (treasure.fragments < treasure.row.activeNum) return MessageManger::Show("碎片不足，无法激活");
  Model().CTosGubaoOp(gubaoID, GubaoOp::Activate, /*param=*/0).ShowMask();
}

// Asks whether to turn the remaining fragments of this treasure into common ones.
void GubaoInfoPanel::OnConvert() {
  const AncientTreasure treasure(gubaoID);
  const std::string common = TextManager::SetQualityColor(
      ToolManager::GetGuBaoQuality(treasure.row.quality) + "通用碎片", treasure.row.quality);
  SureDialoguePanel::Show(
      "碎片转换",
      fmt::format("是否将当前古宝剩余的本体碎片x{0}全部转换为{1}x{0}？", treasure.fragments,
                  common),
      {this, [id = gubaoID] {
         Model().CTosGubaoOp(id, GubaoOp::ConvertShards, /*param=*/0).ShowMask();
       }});
}

}  // namespace

void ShowAncientTreasure(int id, GubaoTab from) {
  dynamic_cast<GubaoInfoPanel&>(*MyUiManger::OpenUI("GubaoInfoPanel")).ShowTreasure(id, from);
}

void RegisterAncientSheet() {
  MyLauncher::Add<GubaoInfoPanel>("GubaoInfoPanel");
}
