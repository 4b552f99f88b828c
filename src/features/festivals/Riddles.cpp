// The riddles of the temple fair. A player pays for one and has two minutes to solve it.

#include "rules/riddles.h"

#include "config/calendar.h"
#include "core/Main.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "features/festivals/fair.h"
#include "features/festivals/festivals.h"
#include "net/Answers.h"
#include "protocol/kinds.h"
#include "protocol/treasure.h"
#include "ui/BaseUI.h"
#include "ui/Countdown.h"
#include "ui/MyLauncher.h"
#include "ui/Rows.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

using namespace RiddleState;

bool IsOwn(const DengMiInfo& lantern) {
  return lantern.actorKey == Player().actorKey();
}

// A lantern in the list.
class DengMiItemUI final : public Component {
 public:
  // Shows the lantern's number, and the player who has grabbed it.
  void SetInfo(const DengMiInfo& lantern) {
    trueGo.SetActive(lantern.state == Free);
    falseGo.SetActive(lantern.state != Free);
    number.SetText("{}", lantern.index + 1);
    if (lantern.actorKey.empty()) return TextPlayer.SetText("");
    const std::string server = fmt::format("s{}", ToolManager::GetServerID(lantern.actorKey));
    TextPlayer.SetText(TextManager::SetColor(server, ColorMySelf::Green) + "." +
                       PlainText(lantern.name));
  }

 private:
  void OnCreate() override { Object().GetOrAdd<TouchArea>().isShrinking = true; }

  Image trueGo{this, "trueGo"};
  Image falseGo{this, "falseGo"};
  Label number{this, "number"};
  Label TextPlayer{this, "TextPlayer"};
};

// The page with the lanterns of the temple fair. The player pays for one and solves its riddle.
class QiangDengMiPanel final : public BaseUI {
  void OnCreate() override { UpdateOn({PropCouple::DengMiTimes}); }
  void OnSetInfo(Any told, Any) override {
    riddles = Param<std::vector<DengMiInfo>>(told);
    if (IsShown()) UpdateShow();
  }
  // Shows the lanterns with riddles, and when and how the player can solve them.
  void OnUpdateShow(Any, Args) override {
    constexpr int activity = 133;  // its id in huodongData
    listItems.Fill(riddles, &DengMiItemUI::SetInfo);
    huodongTimeText.SetText(FairPeriod(activity));
    timuValue.SetText(
        "*每次抢灯谜需要消耗{}灵石。\n灯谜答题成功自动扣除1张庙会门票然后发放奖励。\n"
        "（今天已答对{}/{}题）",
        priceOfRiddle, Player().DengMiTimes, riddlesADay);
    LeftTimeUpdate();
  }
  void OnSecond() override {
    constexpr int pollSeconds = 3;
    LeftTimeUpdate();
    if (++secondsToPoll % pollSeconds == 0) Model().CTosMiaoHuiOP(ListRiddles, {0});
  }
  void LeftTimeUpdate() {
    const int left = secondsToNewRiddles - Main::_instance->GetCurrentTime() % secondsToNewRiddles;
    leftTimeText.SetText("（距下一次灯谜刷新时间：00时{:02}分{:02}秒）", left / 60, left % 60);
  }
  void QiangDengMi(int place);

  Label huodongTimeText{this, "GameObject/#huodongTimeText"};
  Label leftTimeText{this, "GameObject/#leftTimeText"};
  Label timuValue{this, "GameObject/#timuValue"};
  Rows<DengMiItemUI> listItems{this, "list", &QiangDengMiPanel::QiangDengMi, 4};
  Button paihangbangBtn{this, "GameObject/#paihangbangBtn",
                        [] { Model().CTosMiaoHuiOP(RankRiddles, {0}).ShowWait(); }, "排行榜"};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};

  std::vector<DengMiInfo> riddles;  // from the server's latest reply
  int secondsToPoll = 0;
};

// Grabs the lantern in this place of the list. A player who has already paid for a lantern can't
// grab another one until he has solved its riddle. If he taps his own, its riddle opens again.
void QiangDengMiPanel::QiangDengMi(int place) {
  const DengMiInfo lantern = riddles.at(static_cast<size_t>(place));
  const auto own = std::ranges::find_if(
      riddles, [](const DengMiInfo& each) { return IsOwn(each) && each.state == Grabbed; });
  const bool hasPaid = own != riddles.end();
  if (!HasTicket()) return MessageManger::Show("庙会门票不足");
  if (!hasPaid && Player().diamond < priceOfRiddle) return MessageManger::Show("灵石不足");
  if (Player().DengMiTimes >= riddlesADay) return MessageManger::Show("今天猜灯谜次数已上限");
  if (lantern.state == Grabbed && !IsOwn(lantern)) return MessageManger::Show("正在解谜中");
  if (lantern.state == Solved) return MessageManger::Show("已解谜");
  if (!hasPaid)
    Model().CTosMiaoHuiOP(GrabRiddle, {lantern.index}).ShowMask();
  else if (own->index == lantern.index)
    MyLauncher::BaseCreatorShow("CaiDengMiPanel", *own);
  else
    MessageManger::Show(fmt::format("您抢到的{}号灯谜，尚未解密", own->index + 1));
}

// An answer from which the player can choose.
class DengMiOptionItemUI final : public Component {
 public:
  void SetInfo(const std::string& answer) { value.SetText(answer); }
  void SetSelect(bool isSelect) { ok.SetActive(isSelect); }

 private:
  Image ok{this, "ok"};
  Label value{this, "value"};
};

// The dialog with the riddle of the player's lantern, and four answers to choose from.
class CaiDengMiPanel final : public BaseUI {
  void OnShow(Any info, Any, Args) override;
  void OnHide(Any) override { textTime.Stop(); }
  void SetSelect(int index) {
    lastIndex = index;
    for (size_t i = 0; i < listItems.Count(); ++i)
      listItems[i].SetSelect(static_cast<int>(i) == index);
  }
  void BtnTiJiaoClick() {
    Model().CTosMiaoHuiOP(AnswerRiddle, {dengMi.index, lastIndex + 1}).ShowMask();
  }

  Label textDengLong{this, "GameObject/#TextDengLong"};
  Countdown textTime{this, "GameObject/#TextTime", [this] { Hide(); }};
  Label textDesc{this, "GameObject/#TextDesc"};
  Rows<DengMiOptionItemUI> listItems{this, "list", &CaiDengMiPanel::SetSelect};
  Label textReward{this, "GameObject/#TextReward"};
  Button btnTiJiao{this, "GameObject/#BtnTiJiao", &CaiDengMiPanel::BtnTiJiaoClick, "提交",
                   [] { return HasTicket() ? "" : "庙会门票不足"; }};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};

  DengMiInfo dengMi;
  int lastIndex = 0;
};

// Shows the riddle on the lantern that the player has grabbed, and how long he can still solve it.
void CaiDengMiPanel::OnShow(Any lantern, Any, Args) {
  dengMi = Param<DengMiInfo>(lantern);
  const DengMiData* riddle = Tables().dengmiDatas.Find(dengMi.id);
  if (!riddle) {
    const bool hasLantern = dengMi.id != 0;
    if (hasLantern) Log::Error("there is no riddle {}", dengMi.id);
    return Hide();
  }
  constexpr int ordinary = 1;
  textDesc.SetText(riddle->title);
  textDengLong.SetText(riddle->quality == ordinary ? "恭喜道友抢到灯谜" : "恭喜道友抢到高级灯谜");
  listItems.Fill(riddle->answer, &DengMiOptionItemUI::SetInfo);
  SetSelect(0);
  textReward.SetText("奖励：\n答题成功，自动消耗1张庙会门票，获得{}张庙会凭证。",
                     VouchersForRiddle(riddle->quality));
  textTime.Start(dengMi.startTime + secondsForRiddle, [](int left) {
    return fmt::format("猜谜倒计时：{:02}分{:02}秒", left / 60, left % 60);
  });
}

void KeepRiddles(const TocMiaoHuiOP& reply) {
  if (!reply.dengmis.empty() && MyLauncher::GetBaseUI("QiangDengMiPanel"))
    MyLauncher::BaseSetInfo("QiangDengMiPanel", reply.dengmis);
}

void OnGrabbed(const TocMiaoHuiOP& reply) {
  KeepRiddles(reply);
  if (!reply.bSuccess) return MessageManger::Show("您没有抢到这个灯谜");
  const size_t place = reply.params.empty() ? reply.dengmis.size() : size_t(reply.params[0]);
  if (place < reply.dengmis.size())
    MyLauncher::BaseCreatorShow("CaiDengMiPanel", reply.dengmis[place]);
}

void OnAnswered(const TocMiaoHuiOP& reply) {
  MessageManger::Show(reply.bSuccess && reply.bRight ? "解谜成功" : "解谜失败");
  if (reply.bSuccess) MessageManger::ShowInventory(reply.items);
  KeepRiddles(reply);
  MyLauncher::HideUi("CaiDengMiPanel");
}

}  // namespace

// Opens the page with the riddles when the server has sent them. Later replies don't reopen it.
void OpenRiddles() {
  MyLauncher::Register("QiangDengMiPanel");
  const auto open = [] { MyLauncher::BaseCreatorShow("QiangDengMiPanel"); };
  Model().CTosMiaoHuiOP(ListRiddles, {0}).ShowMask().Then({&Model(), open});
}

// All parts of the fair get replies of the type TocMiaoHuiOP, so each names its own operations.
void RegisterRiddles() {
  MyLauncher::Add<QiangDengMiPanel>("QiangDengMiPanel", "灯谜会");
  MyLauncher::Add<CaiDengMiPanel>("CaiDengMiPanel", "猜灯谜");
  using Fair = Answers<TocMiaoHuiOP>;
  Fair::On({ListRiddles}, KeepRiddles);
  Fair::On({GrabRiddle}, OnGrabbed);
  Fair::On({AnswerRiddle}, OnAnswered);
  Fair::On({RankRiddles}, [](const TocMiaoHuiOP& reply) {
    constexpr FairRanking ranking{"DengMiPaiHangPanel", "灯谜会排行", "题"};
    if (reply.bSuccess) ranking.Open(reply.infos);
  });
}
