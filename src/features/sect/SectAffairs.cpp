// Duties (shiwu) are work for the sect: either waiting for a fixed time, or fights.

#include "config/counted.h"
#include "config/menpai.h"
#include "config/shop.h"
#include "core/Main.h"
#include "core/MessageManger.h"
#include "features/combat/Fights.h"
#include "features/sect/SectFacts.h"
#include "features/sect/sect.h"
#include "player/terms.h"
#include "protocol/sect.h"
#include "rules/quality.h"
#include "rules/years.h"
#include "ui/MenuBtn.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

using enum AffairType;

SectStores StoresOf(const std::vector<int>& types, const std::vector<int>& amounts) {
  const auto counted = Counted(types, amounts);
  return {counted.begin(), counted.end()};
}

// A row with a duty for the sect, and the player's progress in it.
class ShiwuItemUI final : public Component {
 public:
  void SetData(const ShiwuData* row);

 private:
  bool IsCurrent() const { return Player().menpaishiwuid == shiwuData->id; }
  // The server sends one number, whose meaning depends on the type of the present duty.
  static int FightsDone() { return Player().menpaishiwujindu; }
  static int EndTime() { return Player().menpaishiwujindu; }
  int FightsNeeded() const { return shiwuData->param2; }
  bool IsFinished() const;
  std::string StateText() const;
  std::string WhyNoDuty() const;
  void ShowGoal() const;
  void OnBtnClick();
  void OnStopBtnClick();
  void OnFinishBtnClick();

  Image icon{this, "icon"};
  Label titleText{this, "titleText"};
  Label rewardText{this, "rewardText"};
  Label costText{this, "costText"};
  Label timeText{this, "timeText"};
  Label diweiText{this, "diweiText"};
  Button btn{this, "btn", &ShiwuItemUI::OnBtnClick, "前往", &ShiwuItemUI::WhyNoDuty};
  Group state{this, "state"};
  Label stateText{this, "state/stateText"};
  Button stopBtn{this, "state/stopBtn", &ShiwuItemUI::OnStopBtnClick, "中止"};
  Button finishBtn{this, "finishBtn", &ShiwuItemUI::OnFinishBtnClick, "完成"};

  const ShiwuData* shiwuData = nullptr;
};

bool ShiwuItemUI::IsFinished() const {
  if (shiwuData->type == Fought) return FightsDone() >= FightsNeeded();
  return shiwuData->type == Timed && EndTime() < Main::_instance->GetGameServerTime();
}

std::string ShiwuItemUI::StateText() const {
  if (shiwuData->type == Fought)
    return fmt::format("{}...\n{}/{}", shiwuData->descGuaji, FightsDone(), FightsNeeded());
  const int secondsLeft = std::max(EndTime() - Main::_instance->GetGameServerTime(), 0);
  return fmt::format("{}...\n剩余{}分钟", shiwuData->descGuaji, secondsLeft / 60);
}

// Shows a duty that members can do for the sect. A member does one duty at a time.
void ShiwuItemUI::SetData(const ShiwuData* row) {
  shiwuData = row;
  const int color = row->type == Fought ? Quality::Red : Quality::Green;
  icon.SetPicture(fmt::format("task {} {}", color, row->name));
  titleText.SetText(row->name);
  rewardText.SetText("奖励：" +
                     InWords(StoresOf(row->rewardSourceTypeArr, row->rewardNumArr), "门派{}+{}"));
  const std::string cost = InWords(StoresOf(row->costSourceTypeArr, row->costNumArr), "门派{}x{}");
  costText.SetText("所需消耗：" + (cost.empty() ? "无" : cost));
  ShowGoal();
  diweiText.SetText("所需职位：无限制");
  btn.SetText(row->descBtn);
  const bool isFinished = IsCurrent() && IsFinished();
  btn.SetActive(!IsCurrent());
  state.SetActive(IsCurrent() && !isFinished);
  finishBtn.SetActive(isFinished);
  stateText.SetText(IsCurrent() ? StateText() : "");
}

// Shows what the duty takes: time or a number of fights.
void ShiwuItemUI::ShowGoal() const {
  // The page shows the time in years of the game, which last secondsPerYear real seconds.
  const int seconds = shiwuData->param1;
  if (shiwuData->type == Timed) return timeText.SetText("所需时间：{}年", seconds / secondsPerYear);
  if (shiwuData->type != Fought) return;
  if (IsCurrent())  // only the present duty is shown with its unit, such as 批
    timeText.SetText("所需数量：{}/{}{}", FightsDone(), FightsNeeded(), shiwuData->descUnit);
  else
    timeText.SetText("所需数量：0/{}", FightsNeeded());
}

// Returns why the player can't begin this duty, or an empty text. Some use up the sect's supplies.
std::string ShiwuItemUI::WhyNoDuty() const {
  if (!shiwuData) return "数据错误";
  if (Player().menpaishiwuid > 0) return "当前正在进行其它门派事务！";
  for (const auto& [type, amount] : StoresOf(shiwuData->costSourceTypeArr, shiwuData->costNumArr)) {
    const auto kind = CmdMenPaiSourceType(type);
    if (InStore(*Player().menpaiInfo, kind) < amount)
      return ToolManager::GetMenpaiSourceTypeStr(kind) + "不足，无法操作";
  }
  // The table has other types of duties, which the game doesn't support yet.
  const bool isBuilt = shiwuData->type == Timed || shiwuData->type == Fought;
  return isBuilt ? "" : "这种类型目前没有开发完成！";
}

void ShiwuItemUI::OnBtnClick() {
  if (shiwuData->type == Fought && !Fights::CheckCurrentFight(CombatManner::ChuansongMap)) return;
  Model().CTosStartMenPaiShiWu(shiwuData->id).ShowMask();
}

void ShiwuItemUI::OnStopBtnClick() {
  if (!IsCurrent()) return MessageManger::Show("数据错误");
  SureDialoguePanel::Show("中止事务",
                          "现在中止，门派只得到已完成的部分，你得不到贡献与威望。确定中止吗？",
                          {&Model(), [] { Model().CTosCancelMenPaiShiWu().ShowMask(); }});
}

// Ends the duty and claims its reward, if the player has done enough.
void ShiwuItemUI::OnFinishBtnClick() {
  if (!IsCurrent()) return MessageManger::Show("数据错误");
  if (shiwuData->type == Timed && EndTime() > Main::_instance->GetGameServerTime())
    return MessageManger::Show("时间不足，无法完成");
  if (shiwuData->type == Fought && FightsDone() < FightsNeeded())
    return MessageManger::Show("进度未完成");
  Model().CTosFinishMenPaiShiWu().ShowMask();
}

// The panel with the duties for the sect. Each of the seven halls has its own tab.
class ShiwuPanel final : public SinglePanel<ShiwuPanel> {
 public:
  void UpdateShow() override;

 private:
  void OnCreate() override {
    UpdateOn({VQPROPTYPE_MENPAISHIWUID, VQPROPTYPE_MENPAIPARMA, PlayerChange::Sect});
  }
  void OnSecond() override;
  void OnMenuBtnClick() {
    UpdateShow();
    list.ScrollToTop();
  }

  static constexpr int firstHall = 101, halls = 7;

  Label jieshaoText{this, "jieshaoText"};
  Rows<ShiwuItemUI> list{this, "list"};
  Choice btnList{this,
                 {{"menu/btn01", "外事"},
                  {"menu/btn02", "戒律"},
                  {"menu/btn03", "炼丹"},
                  {"menu/btn04", "炼器"},
                  {"menu/btn05", "农事"},
                  {"menu/btn06", "香火"},
                  {"menu/btn07", "后勤"}},
                 &ShiwuPanel::OnMenuBtnClick};
  Many<Image> tipsList{this, "tips/tips01", halls};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};
};

void ShiwuPanel::OnSecond() {
  const ShiwuData* affair = Tables().shiwuData.Find(Player().menpaishiwuid);
  if (affair && affair->type == Timed) UpdateShow();
}

// Lists the duties of the chosen hall. The hall of the player's present duty is marked.
void ShiwuPanel::UpdateShow() {
  const ShiwuShopData& hall = Tables().shiwuShopData[firstHall + btnList.Chosen()];
  jieshaoText.SetText("{}：\n{}", hall.name, hall.desc);
  std::vector<const ShiwuData*> affairs;
  for (const int id : hall.idArray)
    if (const ShiwuData* affair = Tables().shiwuData.Find(id)) affairs.push_back(affair);
  list.Fill(affairs, &ShiwuItemUI::SetData);
  const int hallOfCurrent = Player().menpaishiwuid / 100;  // the first digit of the duty's id
  for (int tab = 1; tab <= halls; ++tab) tipsList[tab].SetActive(tab == hallOfCurrent);
}

// The dialog at the end of a duty for the sect.
class MenpaiShiwuJiesuanPanel final : public SinglePanel<MenpaiShiwuJiesuanPanel> {
 public:
  using SinglePanel::Show;
  void Show(const std::string& str) {
    descText.SetText(str);
    Show();
  }

 private:
  Label descText{this, "Scroll View/descText"};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};
  Button sureBtn{this, "sureBtn", [this] { Hide(); }, "知道了"};
};

// Returns a sentence about what the player has earned for the sect, or an empty text.
std::string Gains(const ShiwuData& affair, const SectStores& stores) {
  if (stores.empty()) return "";
  return "你为门派贡献了" + InWords(stores, "{1}" + affair.descUnit + "{0}") + "。\n";
}

std::string Years(const std::string& years) {
  return "时光飞逝，光阴似箭，不知不觉，" + years + "年过去了\n";
}

// Returns for how many years of the game the player has done a duty that would end at `end`.
std::string YearsServed(const ShiwuData& affair, int end) {
  const int duration = affair.param1, left = end - Main::_instance->GetGameServerTime();
  return fmt::format("{:.2f}", 1.0 * std::clamp(duration - left, 0, duration) / secondsPerYear);
}

constexpr const char* fightLine = "不知道身上受了多少伤，也不知道战斗了多少次。\n";
constexpr const char* thanks = "为感谢你给门派做出的贡献，长老在功劳簿上给你记上了一笔。\n";

}  // namespace

void LogicModel::STocStartMenPaiShiWu(const TocStartMenPaiShiWu& reply) {
  const ShiwuData* affair = reply.bSuccess ? Tables().shiwuData.Find(reply.shiwuID) : nullptr;
  if (!affair || affair->type != Fought) return;
  MenuBtn::OnCombatBtnClick();
  Fights::OnChuansongFuMapUseBtnClick();
}

// The player has stopped a duty too early. A short story tells what the sect gets nevertheless.
void LogicModel::STocCancelMenPaiShiWu(const TocCancelMenPaiShiWu& reply) {
  const ShiwuData* affair = reply.bSuccess ? Tables().shiwuData.Find(reply.shiwuid) : nullptr;
  if (!affair) return;
  SectStores stores;
  for (const auto& source : reply.sources) stores.emplace_back(source.type, source.value);
  std::string story = affair->word + "\n";
  if (affair->type == Fought) story += fightLine + Gains(*affair, stores);
  if (affair->type == Timed)
    story += Years(YearsServed(*affair, /*end=*/reply.param)) + Gains(*affair, stores);
  MenpaiShiwuJiesuanPanel::Instance().Show(story + thanks +
                                           "看到门派越来越强大，你的脸上露出了满足的笑容！");
}

// The player has finished a duty for the sect. A short story tells what it has brought.
void LogicModel::STocFinishMenPaiShiWu(const TocFinishMenPaiShiWu& reply) {
  const ShiwuData* affair = reply.bSuccess ? Tables().shiwuData.Find(reply.shiwuid) : nullptr;
  if (!affair) return;
  std::string story = affair->word + "\n";
  if (affair->type == Fought) story += fightLine;
  if (affair->type == Timed) story += Years(std::to_string(affair->param1 / secondsPerYear));
  story += Gains(*affair, StoresOf(affair->rewardSourceTypeArr, affair->rewardNumArr));
  MenpaiShiwuJiesuanPanel::Instance().Show(
      story + thanks +
      "又进了一步，念儿，我们终于要相见了吗？平时冷漠寡言的你，此时却开心的像个孩子一样！");
}

void RegisterSectAffairs() {
  MyLauncher::Add<ShiwuPanel>("NewShiwuPanel", "门派事务").Alias("ShiwuPanel");
  MyLauncher::Add<MenpaiShiwuJiesuanPanel>("MenpaiShiwuJiesuanPanel", "事务结算");
}
