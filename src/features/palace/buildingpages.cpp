// The pages of the gold mine, the peach garden and other buildings.

#include "config/home.h"
#include "config/taskrows.h"
#include "core/Main.h"
#include "core/ToolManager.h"
#include "features/palace/BuildingPage.h"
#include "features/palace/grounds.h"
#include "player/records/palacerecords.h"
#include "player/state/Find.h"
#include "player/terms.h"
#include "protocol/operations.h"
#include "rules/goldmine.h"
#include "rules/peaches.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

namespace {

// --- Buildings that have their effect without any action of the player ---

class XianJieGongDianAbilityPanel final : public BuildingPage {
 public:
  XianJieGongDianAbilityPanel() : BuildingPage(Building::Tower) {}

 private:
  void Draw(const JianZaoInfo& building) override {
    tileName.SetText(building.data->name);
    icon.SetPicture("GongDian/" + building.data->Icon);
    facts->SetInfo(building);
  }
  void Clear() override { facts->Clear(); }

  Label tileName{this, "#tileName"};
  Image icon{this, "icon"};
  Nested<BuildingFacts> facts{this, "facts"};
  Button deleBtn{this, "keys/#deleBtn", [this] { PullDown(); }, "拆除", Grounds::AsGuest};
  Button upBtn{this, "keys/#upBtn", [this] { Raise(); }, "升级",
               &XianJieGongDianAbilityPanel::WhyNotRaised};
  Button closeBtn{this, "#closeBtn", [this] { Hide(); }};
};

// --- The gold mine, where coins pile up until the player collects them ---

class JinKuangPanel final : public BuildingPage {
 public:
  JinKuangPanel() : BuildingPage(Building::Mine) {}

 private:
  void OnSecond() override { OnSetInfo({}, {}); }
  void Draw(const JianZaoInfo& building) override {
    tileText.SetText(building.data->name);
    scene.SetPicture(fmt::format("gold-mine {}", building.GetNewData().lv));
    facts->SetInfo(building, true);
    OnSetInfo({}, {});
  }
  void Clear() override {
    facts->Clear();
    for (const Label* text : {&chanchuSpeed, &capacity, &upgradeLingShi}) text->SetText("");
    store.Set(0);
  }
  void OnSetInfo(Any, Any) override;
  void OnRewardBtnClick();
  std::string WhyNoUpgrade() const;

  static int RealmForUpgrade(const JIanZaoData& level) { return level.param1; }
  static int SecondsSinceCollected() {
    return std::max(0, Main::_instance->GetCurrentTime() - Grounds::MinedSince());
  }

  Label tileText{this, "#tileText"};
  Image scene{this, "scene"};
  Label chanchuSpeed{this, "store/#chanchuSpeed"};
  Label capacity{this, "store/#capacity"};
  Bar store{this, "store/bar"};
  Label upgradeLingShi{this, "store/#upgradeLingShi"};
  Nested<BuildingFacts> facts{this, "facts"};
  Button upBtn{this, "keys/#upBtn", [this] { Raise(); }, "升级", &JinKuangPanel::WhyNoUpgrade};
  Button rewardBtn{this, "keys/#rewardBtn", &JinKuangPanel::OnRewardBtnClick, "收取",
                   Grounds::AsGuest};
  Button closeBtn{this, "#closeBtn", [this] { Hide(); }};

  Delay rest;  // runs after each request for the coins
};

// Shows an estimate of the coins in the mine, because only the server knows the exact number.
void JinKuangPanel::OnSetInfo(Any, Any) {
  const auto building = Building();
  if (!building) return;
  const JIanZaoData& level = building->GetNewData();
  const GoldMine yield(level);
  const int64_t coins = yield.After(SecondsSinceCollected());
  // An hour is a year in the player's world.
  chanchuSpeed.SetText("产出速度：{}金钱/年", ToolManager::NumShow(yield.perHour));
  capacity.SetText("矿洞容量：{}/{}", ToolManager::NumShow(coins),
                   ToolManager::NumShow(yield.most));
  store.Set(double(coins), double(yield.most));
  facts->TellHindrance(WhyNoUpgrade());
  upgradeLingShi.SetText("升级境界：" + ToolManager::RealmName(RealmForUpgrade(level)));
}

// Collects the coins from the mine. The player must wait some seconds before he can do it again.
void JinKuangPanel::OnRewardBtnClick() {
  constexpr float secondsOfRest = 5;  // so that fast taps don't send too many requests
  const auto building = Building();
  if (!building) return;
  if (rest.IsWaiting()) return MessageManger::Show("操作频繁");
  rest = Pause(secondsOfRest, this);
  Model().CtosBuildingOP(BuildingOp::Mine, building->id, /*actorID=*/0, {}).ShowMask();
}

// Returns why the player can't upgrade the mine, or an empty text.
std::string JinKuangPanel::WhyNoUpgrade() const {
  const auto building = Building();
  if (!building) return "";  // without a mine, the button does nothing and needs no explanation
  if (const std::string why = WhyNotRaised(); !why.empty()) return why;
  // An upgrade also raises the number of coins that are in the mine already. So the player must
  // collect them first, less than five minutes earlier.
  constexpr int fiveMinutes = 5 * 60;
  if (SecondsSinceCollected() >= fiveMinutes) return "无法升级，请先领取当前奖励";
  const int realm = RealmForUpgrade(building->GetNewData());
  return Player().jingjieLevel < realm ? ToolManager::RealmName(realm) + "方可继续升级" : "";
}

// --- The peach garden, where the player can take a task each day ---

class PanTaoYuanPanel final : public BuildingPage {
 public:
  PanTaoYuanPanel() : BuildingPage(Building::Peaches) {}

 private:
  void OnCreate() override {
    BuildingPage::OnCreate();
    UpdateOn({PropCouple::PanTaoYuanOverTaskID, PropCouple::PanTaoYuanTaskID,
              PropCouple::PanTaoYuanFengNuValue, PropCouple::PanTaoYuanTimes,
              PropCouple::PanTaoYuanTaskFinish});
  }
  void Draw(const JianZaoInfo& building) override {
    tileText.SetText(building.data->name);
    facts->SetInfo(building);
    OnSetInfo({}, {});
  }
  void Clear() override { facts->Clear(); }
  void OnSetInfo(Any, Any) override;
  void OnQiyuBtnClick();
  void Ask(std::vector<int32_t> params) const {
    if (const auto building = Building())
      Model().CtosBuildingOP(BuildingOp::PeachTask, building->id, 0, std::move(params)).ShowMask();
  }

  static bool IsDone() { return Player().PanTaoYuanTaskFinish == 1; }
  static bool IsUnderWay() { return Player().PanTaoYuanTaskID != 0 && !IsDone(); }
  static std::string WhyNoTask() {
    if (Grounds::AreVisited()) return Grounds::AsGuest();
    if (IsDone()) return "今日任务已完成";
    const bool isFree = IsUnderWay() || Player().PanTaoYuanTimes != 0;
    return isFree || Player().diamond >= peachTaskPrice ? "" : "灵石不足";
  }
  static std::string WhyNoLastTask() {
    if (Player().PanTaoYuanFengNuValue < mostPeachAnger) return "尚未激活";
    const auto last = Find(Player().taskItemDic, Player().PanTaoYuanOverTaskID);
    const bool isUnderWay = last && last->step != GameServerMessage::VQTASKSTATUS_REWARD;
    return isUnderWay ? "已接取该任务" : "";
  }

  Label tileText{this, "#tileText"};
  Image scene{this, "scene"};
  Group trouble{this, "trouble"};
  Bar hpSlider{this, "trouble/#hpSlider"};
  Label taskText{this, "trouble/#taskText"};
  Button xiangfuBtn{this, "trouble/#xiangfuBtn",
                    [this] {
                      Ask({PeachChoice::TakeLast, Player().PanTaoYuanOverTaskID});
                    },
                    "降服", WhyNoLastTask};
  Button qiyuBtn{this, "keys/#qiyuBtn", &PanTaoYuanPanel::OnQiyuBtnClick, "桃园奇遇", WhyNoTask};
  Button upBtn{this, "keys/#upBtn", [this] { Raise(); }, "升级", &PanTaoYuanPanel::WhyNotRaised};
  Nested<BuildingFacts> facts{this, "facts"};
  Button closeBtn{this, "#closeBtn", [this] { Hide(); }};
};

// Shows the player's task. As a visitor he sees none: the server doesn't tell him others' tasks.
void PanTaoYuanPanel::OnSetInfo(Any, Any) {
  trouble.SetActive(!Grounds::AreVisited());
  hpSlider.SetCount(Player().PanTaoYuanFengNuValue, mostPeachAnger);
  qiyuBtn.SetText(IsUnderWay() && !Grounds::AreVisited() ? "放弃" : "桃园奇遇");
  const Task* task = Tables().taskData.Find(Player().PanTaoYuanTaskID);
  taskText.SetText(IsDone()               ? "今日任务已完成"
                   : IsUnderWay() && task ? "进行中：" + task->name
                                          : "");
}

// Takes a task in the peach garden, or gives up the present one. Further tasks cost spirit stones.
void PanTaoYuanPanel::OnQiyuBtnClick() {
  if (IsUnderWay())
    return SureDialoguePanel::Show("放弃任务", "是否确定放弃当前奇遇任务？",
                                   {this, [this, task = int32_t(Player().PanTaoYuanTaskID)] {
                                      Ask({PeachChoice::GiveUp, task});
                                    }});
  if (Player().PanTaoYuanTimes != 0) return Ask({PeachChoice::Take});  // he has free tasks left
  SureDialoguePanel::Show("蟠桃奇遇",
                          fmt::format("是否愿意花费{}灵石，重置奇遇任务？", peachTaskPrice),
                          {this, [this] { Ask({PeachChoice::Take}); }});
}

}  // namespace

void RegisterBuildingPages() {
  MyLauncher::Add<XianJieGongDianAbilityPanel>("XianJieGongDianAbilityPanel", "建筑");
  MyLauncher::Add<JinKuangPanel>("JinKuangPanel", "金矿");
  MyLauncher::Add<PanTaoYuanPanel>("PanTaoYuanPanel", "蟠桃园");
}
