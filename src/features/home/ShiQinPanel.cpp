#include "config/home.h"
#include "config/item.h"
#include "core/Main.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "features/cultivation/Portrait.h"
#include "features/home/home.h"
#include "net/Answers.h"
#include "player/InventoryItem.h"
#include "player/records/artsrecords.h"
#include "player/state/Find.h"
#include "protocol/operations.h"
#include "protocol/ruins.h"
#include "rules/practice.h"
#include "rules/zither.h"
#include "ui/BaseUI.h"
#include "ui/MyLauncher.h"
#include "ui/RedDotRegister.h"
#include "ui/SureDialoguePanel.h"
#include "ui/Widgets.h"
#include "ui/screen.h"
#include "ui/uses.h"

using namespace GameServerMessage;

namespace {

constexpr const char* gradeNames[] = {"初级", "中级", "高级"};

const ShiQinInfo* Recital() {
  const auto& info = Player().shiQinInfo;
  return info && info->qinType >= 1 && info->qinType <= int(std::size(recitalGrades)) ? info.get()
                                                                                      : nullptr;
}

int Interval() {
  return recitalGrades[Recital()->qinType - 1].secondsPerPlay;
}

int SecondsOfRecital() {
  return std::max(Main::_instance->GetCurrentTime() - Recital()->qinStartTime, 0);
}

int GetTime() {
  return Recital() ? std::min(SecondsOfRecital() / Interval(), playsOfRecital) : 0;
}

int Claimable() {
  return Recital() ? GetTime() - Recital()->RewardTimes : 0;
}

const DongfuData* ScoreAt(int id) {
  const DongfuData* row = Tables().dongfuData.Find(id);
  return row && row->type == DongfuType::Fuqin ? row : nullptr;
}

// Returns whether the player has this item in his bag or in his storage cabinet.
bool Owns(int itemID) {
  for (const auto* bag : {&Player().daojuItemList, &Player().daojuchuwuguiList})
    for (const auto& [index, stack] : *bag)
      if (stack->invetory->id == itemID) return true;
  return false;
}

// Returns the music of the current recital, or else the best that the player knows or owns.
const DongfuData* GetShuJiID() {
  if (Recital()) return ScoreAt(Recital()->id);
  const DongfuData* best = nullptr;
  const auto consider = [&](const DongfuData* row) {
    if (row && (!best || row->yueli > best->yueli)) best = row;
  };
  for (const auto& [id, known] : Player().dongfuDataItem)
    if (known->isCanwu) consider(ScoreAt(id));
  for (const auto* bag : {&Player().daojuItemList, &Player().daojuchuwuguiList})
    for (const auto& [index, stack] : *bag)
      if (UseOf(*stack->invetory) == InfoType::DongfuShuji)
        consider(ScoreAt(ValueOf(*stack->invetory)));
  while (best && Owns(best->id + 1) && ScoreAt(best->id + 1)) best = ScoreAt(best->id + 1);
  return best;
}

// The panel of the zither. Its music gives the player insight (yueli), a kind of experience.
class ShiQinPanel final : public BaseUI {
 private:
  void OnCreate() override { UpdateOn({PlayerChange::Home}); }
  void OnSecond() override {
    if (Recital()) ShowState();
  }

  // Shows the page of the zither, where the player begins a recital or collects its rewards.
  void OnUpdateShow(Any, Args) override {
    player.SetPicture("seated " + Portrait::LooksOfPlayer());
    _data = GetShuJiID();
    line01.SetActive(!Recital());  // the buttons that begin a recital
    line02.SetActive(Recital());   // the buttons for its rewards and its end
    Text_leijiCount.SetText("<{}>累计演奏次数", _data ? _data->name : "");
    ShowState();
    ShowProgress();
    // The server doesn't end a recital by itself, not even after the last reward.
    if (Recital() && Recital()->RewardTimes >= playsOfRecital)
      Model().CTosJiaYuanOP(HomeOp::PlayZither, {HomeOp::End});
  }

  static std::string StateOfRecital() {
    if (!Recital()) return "空闲";
    if (GetTime() == playsOfRecital) return "已完成";  // all plays are over
    const int left = Interval() - SecondsOfRecital() % Interval();
    return fmt::format("演奏中(本次结束：{})", ToolManager::GetCommonTimeStateStrs(left));
  }
  // In a recital, the hero plays many times. Shows how far it is, and how many rewards wait.
  void ShowState() {
    std::string grade = "尚未演奏", plays = "0", claimable = "0";
    if (Recital()) {
      grade = fmt::format("{}演奏", gradeNames[Recital()->qinType - 1]);
      plays = fmt::format("{}/{}", GetTime(), playsOfRecital);
      claimable = fmt::format("{}次", Claimable());
    }
    const int64_t reward = _data ? PracticeGain(_data->yueli, Player().jingjieLevel) : 0;
    Text_tips.SetText(
        "当前状态:{}\n演奏等级:{}\n当前琴谱:<{}>\n单次奖励:{}阅历\n演奏次数:{}\n未领取收益次数:{}",
        StateOfRecital(), grade, _data ? _data->name : "", reward, plays, claimable);
  }

  // Shows how close the player is to better music, which he gets for playing often enough.
  void ShowProgress() {
    const int exp = Player().shiQinInfo ? Player().shiQinInfo->curExp : 0;
    const int need = _data ? _data->upExp : 0;
    Text_count.SetText("{}/{}", exp, need);
    Slider_Slider.Set(exp, need);
    if (_data && !ScoreAt(_data->id + 1)) return Text_xiaohaoItem.SetText("已是最高一级琴谱");
    std::string state = "<未达成>";
    if (need > 0 && exp >= need) state = TextManager::SetColor("<可领取>", ColorMySelf::Green);
    const bool isClaimed = !isGetInventory();
    if (isClaimed) state = TextManager::SetRedColor("<已领取>");
    Text_xiaohaoItem.SetText("当演奏次数达到上限后可获得下一级阅历" + state);
  }
  // Returns whether the player can still get the next music. He gets each only once.
  bool isGetInventory() const {
    if (!Player().shiQinInfo || !_data) return true;
    const DongfuData* next = ScoreAt(_data->id + 1);
    const int music = (next ? next : _data)->inventoryid;
    return !std::ranges::count(Player().shiQinInfo->yueLiIds, music);
  }

  std::string WhyNoRecital(int grade) const {
    if (Player().diamond < recitalGrades[grade - 1].price) return "灵石不足";
    if (!_data) return "请先参悟完琴谱";
    const auto known = Find(Player().dongfuDataItem, _data->id);
    return known && known->isCanwu ? "" : "请先参悟完" + _data->name;
  }
  static std::string WhyNoPlays() { return Claimable() < 1 ? "当前没有抚琴奖励" : ""; }
  static std::string WithPlays() { return Claimable() > 0 ? "请先领取奖励" : ""; }

  // Asks whether to pay for a recital of this grade, which is counted from 1.
  void OnBeginClick(int grade) {
    const RecitalGrade& chosen = recitalGrades[grade - 1];
    SureDialoguePanel::Show(
        "抚琴",
        fmt::format("是否愿意花费{}灵石，进行{}演奏，每次演奏{}分钟", chosen.price,
                    gradeNames[grade - 1], chosen.secondsPerPlay / 60),
        {this, [grade] {
           // A recital may have begun while the question was open.
           if (Recital() || Model().Awaits<TosJiaYuanOP>()) return;
           Model().CTosJiaYuanOP(HomeOp::PlayZither, {HomeOp::Begin, grade});
         }});
  }
  void OnEndClick() {
    if (!Recital()) return;
    const auto end = [] { Model().CTosJiaYuanOP(HomeOp::PlayZither, {HomeOp::End}); };
    if (Recital()->RewardTimes >= playsOfRecital) return end();
    SureDialoguePanel::Show("抚琴结束", "当前抚琴次数尚未达到上限，是否确认结束此次抚琴？",
                            {this, end});
  }

  const DongfuData* _data = nullptr;  // the piece of music

  Image player{this, "player"};
  Label Text_tips{this, "#tips"};
  Label Text_leijiCount{this, "line/#leijiCount"};
  Bar Slider_Slider{this, "line/xiaohaoGo (1)/#Slider"};
  Label Text_count{this, "line/xiaohaoGo (1)/#Slider/#count"};
  Label Text_xiaohaoItem{this, "line/#xiaohaoItem"};
  Group line01{this, "line01"};
  Button Button_chuji{this, "line01/#chuji", [this] { OnBeginClick(1); }, "初级演奏",
                      [this] { return WhyNoRecital(1); }};
  Button Button_zhongji{this, "line01/#zhongji", [this] { OnBeginClick(2); }, "中级演奏",
                        [this] { return WhyNoRecital(2); }};
  Button Button_gaoji{this, "line01/#gaoji", [this] { OnBeginClick(3); }, "高级演奏",
                      [this] { return WhyNoRecital(3); }};
  Group line02{this, "line02"};
  Button Button_reward{this, "line02/#reward",
                       [] { Model().CTosJiaYuanOP(HomeOp::PlayZither, {HomeOp::Claim}); },
                       "领取奖励", WhyNoPlays};
  Button Button_end{this, "line02/#end", &ShiQinPanel::OnEndClick, "结束演奏", WithPlays};
  Button Button_closeBtn{this, "Bg/#closeBtn", [this] { Hide(); }};
};

// Tells the player that a recital has begun or ended, or which rewards it has brought.
void OnAnswer(const TocJiaYuanOP& reply) {
  const int act = reply.params.empty() ? 0 : reply.params[0];
  if (act == HomeOp::Begin) return MessageManger::Show("开始演奏");
  if (reply.yueli > 0) MessageManger::Show(fmt::format("获得阅历x{}", reply.yueli));
  MessageManger::ShowInventory(reply.items);
  if (act == HomeOp::End) MessageManger::Show("结束演奏");
}

}  // namespace

void RegisterZither() {
  MyLauncher::Add<ShiQinPanel>("ShiQinPanel", "古琴");
  Answers<TocJiaYuanOP>::On({HomeOp::PlayZither}, OnAnswer);
  // Three buttons show a red dot when the player can claim all rewards for playing the zither.
  for (const int dot : {18, 19, 20})
    RedDotRegister::Add(dot, [] { return Claimable() == playsOfRecital; });
}
