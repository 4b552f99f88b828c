#include "features/home/HanYuChuangPanel.h"

#include <fmt/format.h>

#include "config/home.h"
#include "core/Main.h"
#include "core/MessageManger.h"
#include "core/scenes.h"
#include "features/cultivation/Portrait.h"
#include "features/home/home.h"
#include "net/Answers.h"
#include "player/records/artsrecords.h"
#include "protocol/operations.h"
#include "protocol/ruins.h"
#include "rules/practice.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// Returns the methods of training that the player has learned.
std::vector<const DongfuData*> LearnedMethods() {
  std::vector<const DongfuData*> methods;
  for (const auto& [id, known] : Player().dongfuDataItem) {
    const DongfuData* row = Tables().dongfuData.Find(id);
    if (row && known->isCanwu && row->type == DongfuType::XiuLian) methods.push_back(row);
  }
  return methods;
}

}  // namespace

void HanYuChuangPanel::OnCreate() {
  const auto begin = [this] { SetInfo(0); };
  time = NextFrame({this, begin});
  Notifier::Reg("all anew", {this, begin});  // A new day brings new attempts.
}

void HanYuChuangPanel::Show() {
  Text_tipsText.SetText("");
  SetInfo(0);
  SinglePanel::Show();
}

// Returns whether the player's servant begins the training for him, and collects what it brings.
bool HanYuChuangPanel::IsLeftToServant() {
  return Player().lingPuInfo && Player().lingPuInfo->auToHanYuChuang == 1;
}

// Shows the bed as the server has described it, and goes on with the training. `done` is what the
// player has just done with the bed, a value of HomeOp, or 0.
void HanYuChuangPanel::SetInfo(int done) {
  const auto& bed = Player().hanyuchuang;
  DownTimes = bed ? bed->leftTimes : bedTimesADay;
  startTime = bed ? bed->startTime : 0;
  is_xiulian = startTime > 0;
  isFinished = false;
  if (!is_xiulian) Text_tipsText.SetText("");
  UpdateShow();
  if (done == HomeOp::CollectBed) MessageManger::Show(fmt::format("获得修为{}", xiuweiValue));
  if (is_xiulian)
    OnUpdateHanYuChuang();  // shows how long the training takes, or that it is finished
  else if (IsLeftToServant() && WhyNoTraining().empty())
    StartTraining();
}

// Shows the methods by which the player trains on his jade bed, and how often he still can today.
void HanYuChuangPanel::UpdateShow() {
  player.SetPicture("seated " + Portrait::LooksOfPlayer());
  const std::vector<const DongfuData*> methods = LearnedMethods();
  studenCount = int(methods.size());
  Button_Button.SetText(isFinished ? "收功" : is_xiulian ? "修炼中..." : "修炼");
  Text_Text03.SetText("剩余次数：{}", DownTimes);
  if (!methods.empty()) return ShowMethods(methods);
  xiuweiValue = 0;
  Text_Text01.SetText("主修功法：无");
  Text_Text02.SetText("辅修功法：无");
  Text_Text04.SetText("单次收益：0");
}

// Shows the strongest method as the main one, and the others as its support. Needs at least one.
void HanYuChuangPanel::ShowMethods(std::vector<const DongfuData*> methods) {
  const auto strongest = std::ranges::max_element(methods, {}, &DongfuData::xiuwei);
  const DongfuData& main = **strongest;
  methods.erase(strongest);
  std::vector<std::string> others;
  for (const DongfuData* method : methods) others.push_back(method->name);
  if (others.empty()) others = {"无"};
  Text_Text01.SetText("主修功法：{}", main.name);
  Text_Text02.SetText("辅修功法：{}", fmt::join(others, "、"));
  CountXiuWeiValue(methods, main);
}

void HanYuChuangPanel::CountXiuWeiValue(const std::vector<const DongfuData*>& others,
                                        const DongfuData& main) {
  int sum = 0;
  for (const DongfuData* method : others) sum += method->xiuwei;
  xiuweiValue = int(BedGain(main.xiuwei, sum, Player().jingjieLevel,
                            Tables().lingGenData.Find(Player().linggenLv)));
  Text_Text04.SetText("单次收益：{}", xiuweiValue);
}

std::string HanYuChuangPanel::WhyNoTraining() const {
  if (isFinished) return "";
  if (is_xiulian) return "修炼尚未完成";
  if (DownTimes < 1) return "次数不足";
  return studenCount < 1 ? "没有可修炼的书籍" : "";
}

void HanYuChuangPanel::OnButton_ButtonClick() {
  if (isFinished) return onButton_ShouGongBtnClick();
  StartTraining();
}

void HanYuChuangPanel::StartTraining() {
  Model().CTosJiaYuanOP(HomeOp::StartBed, {});
}

void HanYuChuangPanel::onButton_ShouGongBtnClick() {
  Model().CTosJiaYuanOP(HomeOp::CollectBed, {});
}

// Shows every second how long the training still takes, until it is finished.
void HanYuChuangPanel::OnUpdateHanYuChuang() {
  time.Stop();
  if (!is_xiulian) return;
  const int left = startTime + secondsOnBed - Main::_instance->GetCurrentTime();
  if (left > 0) {
    Text_tipsText.SetText("{}分钟后收功", std::max(left / 60, 1));
    time = After(1, {this, &HanYuChuangPanel::OnUpdateHanYuChuang});
    return;
  }
  is_xiulian = false;
  isFinished = true;
  Text_tipsText.SetText("修炼完成");
  Button_Button.SetText("收功");
  if (IsLeftToServant()) onButton_ShouGongBtnClick();  // collects what the training has brought
}

void RegisterBed() {
  MyLauncher::Add<HanYuChuangPanel>("HanYuChuangPanel", "寒玉床").MadeWith(gameScene);
  Answers<TocJiaYuanOP>::On({HomeOp::StartBed, HomeOp::CollectBed}, [](const TocJiaYuanOP& reply) {
    HanYuChuangPanel::Instance().SetInfo(reply.type);
    MessageManger::Show(reply.type == HomeOp::StartBed ? "开始修炼" : "收功成功");
  });
  // The player has changed what his servant does. If that now includes the bed, he begins at once.
  Answers<TocJiaYuanOP>::On({HomeOp::SetServant}, [](const TocJiaYuanOP& reply) {
    MessageManger::Show("设置成功");
    constexpr size_t ofBed = 1;  // the position of this setting
    constexpr int isOn = 1;
    const bool isLeftToServant = reply.params.size() > ofBed && reply.params[ofBed] == isOn;
    if (isLeftToServant) HanYuChuangPanel::Instance().LetServantBegin();
  });
}
