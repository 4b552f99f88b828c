#include "config/cultivationrows.h"
#include "config/guide.h"
#include "engine/ScrollView.h"
#include "features/realm/realm.h"
#include "protocol/task.h"
#include "rules/quality.h"
#include "rules/realms.h"
#include "ui/HelpPanel.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// A name covers ten levels. Two names share the colour of the icon's frame.
int IconQuality(int level) {
  return std::min<int>(Quality::White + (level - 1) / 20, Quality::DarkRed);
}

// An entry in the list of the player's levels. A mask covers the levels that he hasn't reached.
class YueliItemUI final : public Component {
 public:
  void SetInfo(const XiuweiData& row, bool isChosen) {
    nameText.SetText(row.name);
    levelText.SetText("{}", row.level);
    icon.SetPicture(fmt::format("honour {} {}", IconQuality(row.level), row.name));
    mask.SetActive(Player().level < row.level);
    frame.SetActive(isChosen);
  }

 private:
  Image icon{this, "Image"};
  Label levelText{this, "Image/level"};
  Label nameText{this, "Text"};
  Image mask{this, "mask"};
  Image frame{this, "frame"};
};

// The page where the player pays for his next level with insight (yueli), a kind of experience.
class YueliPanel final : public SinglePanel<YueliPanel> {
 public:
  void Show() override {
    chosen = 0;
    SinglePanel::Show();
  }
  // Lists the levels of insight. After the player has risen, selects his new level.
  void UpdateShow() override {
    const bool hasRisen = ownLevel != Player().level;
    if (chosen == 0 || hasRisen) {
      chosen = ownLevel = Player().level;
      NextFrame({this, &YueliPanel::ScrollToOwn});
    }
    rows.clear();
    for (const auto [level, row] : Tables().xiuweiData) rows.push_back(row);
    levels.SetCount(rows.size());
    ShowOwn();
    ShowChosen();
  }

 private:
  void OnCreate() override { UpdateOn({PlayerChange::Title}); }

  void ScrollToOwn() {
    const int levelsAbove = (Player().level - 1) / columns * columns;  // in the lines above his
    const float part = float(levelsAbove) / float(std::max<size_t>(rows.size(), 1));
    if (auto* view = levels.Object().Get<ScrollView>()) view->SetPosition({0, part});
  }
  void FillLevel(YueliItemUI& item, int index) {
    const XiuweiData& row = *rows.at(size_t(index));
    item.SetInfo(row, /*isChosen=*/row.level == chosen);
  }
  void OnLevelTap(int index) {
    chosen = rows.at(size_t(index))->level;
    UpdateShow();
  }

  // Shows the player's own level of insight.
  void ShowOwn() {
    const XiuweiData* row = Tables().xiuweiData.Find(Player().level);
    if (!row) return;
    titleChenghaoIcon.SetItem(row->name, IconQuality(row->level));
    titleProInfoText.SetText(row->name);
    // Each new level uses up the player's insight (exp), so upExp only covers the next level.
    titlevalueText.SetText("阅历：{}/{}", Player().exp, row->upExp);
  }

  // Shows what the selected level brings.
  void ShowChosen() {
    const XiuweiData* row = Tables().xiuweiData.Find(chosen);
    if (!row) return;
    // The table has the sums of all levels, so a level brings the difference from the one below.
    const XiuweiData* below = chosen > 1 ? Tables().xiuweiData.Find(chosen - 1) : nullptr;
    chosenText.SetText("{}级 {}", row->level, row->name);
    // The last two attributes always rise like the fourth.
    if (below)
      addProInfoText.SetText("臂力+{0}\n内息+{1}\n身法+{2}\n体魄+{3}\n经脉+{3}\n罡气+{3}",
                             row->_str - below->_str, row->_int - below->_int,
                             row->_agi - below->_agi, row->_con - below->_con);
    else
      addProInfoText.SetText("无属性加成");
    erewardinfoText.SetText(row->rewardDesc);
    upgradeBtn.SetActive(chosen == Player().level);
    finishedTips.SetActive(chosen < Player().level);
  }

  static std::string WhyNoNextLevel() {
    const XiuweiData* row = Tables().xiuweiData.Find(Player().level);
    if (!Tables().xiuweiData.Find(Player().level + 1)) return "已经达到阅历等级上限";
    if (Player().level >= LastInsightIn(Player().jingjieLevel))
      return "已经达到阅历等级上限，突破境界后可再进";
    return row && Player().exp < row->upExp ? "阅历不足，无法升级" : "";
  }
  void OnUpGradeBtnClick() {
    if (!Model().Awaits<TosOPLevelUP>()) Model().CTosOPLevelUP(VQPROPTYPE_LEVEL);
  }
  void OnGetBtnClick() {
    HelpPanel::Instance().Show("阅历获取", "getyueli", HelpTextLoadType::HelpTextPath);
  }

  static constexpr int columns = 4;
  std::vector<const XiuweiData*> rows;
  int chosen = 0;    // the level in the list that was tapped, or 0
  int ownLevel = 0;  // the player's level when the page was last drawn

  Image titleChenghaoIcon{this, "TitleInfoBg/Icon"};
  Label titleProInfoText{this, "TitleInfoBg/infoBg/Text"};
  Label titlevalueText{this, "TitleInfoBg/infoBg/Text/valueText"};
  Button getBtn{this, "Text/getBtn", &YueliPanel::OnGetBtnClick, "获取"};
  LongRows<YueliItemUI> levels{this, "list", &YueliPanel::FillLevel, &YueliPanel::OnLevelTap,
                               columns};
  Label chosenText{this, "yueliInfoBg/title"};
  Label addProInfoText{this, "yueliInfoBg/proBg/Text"};
  Label erewardinfoText{this, "yueliInfoBg/rewardBg/Text"};
  Image finishedTips{this, "yueliInfoBg/finishedTips"};
  Button upgradeBtn{this, "yueliInfoBg/Button", &YueliPanel::OnUpGradeBtnClick, "升级",
                    WhyNoNextLevel};
  Button closeBtn{this, "backBtn", [this] { Hide(); }};
};

}  // namespace

void RegisterExperience() {
  MyLauncher::Add<YueliPanel>("YueliBg", "阅历").Alias("YueliPanel");
}
