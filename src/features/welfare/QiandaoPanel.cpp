#include "config/itemnames.h"
#include "core/MessageManger.h"
#include "features/welfare/welfare.h"
#include "protocol/welfare.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

namespace {

// The panel for the daily sign-in, which brings a reward once a day.
class QiandaoPanel final : public SinglePanel<QiandaoPanel> {
 public:
  // Shows on how many days the player has signed in, and whether he has done so today.
  void UpdateShow() override {
    const bool isDone = Player().isTodayQiandao;
    streak.SetText("当前连续签到天数：{}天", Player().lianxuqiandaoDays);
    total.SetText("已累计签到 {} 天", Player().leijiqiandaoDays);
    signIn.SetText(isDone ? "已签到" : "签到");
    seal.SetPicture(isDone ? "medallion" : "red-medallion");
    signIn.SetEnabled(!isDone);
  }

 private:
  void OnCreate() override { UpdateOn({GameServerMessage::VQPROPTYPE_ISTODAYQIANDAO}); }
  void OnQiandaoBtnClick() {
    if (!Player().isTodayQiandao) Model().CTosQianDao().ShowMask();
  }

  Label streak{this, "Image/Text"};
  Label total{this, "Image/Text02"};
  Button signIn{this, "Button", &QiandaoPanel::OnQiandaoBtnClick};
  Image seal{this, "Button"};
};

}  // namespace

void LogicModel::STocQianDao(const TocQianDao& reply) {
  if (reply.bSuccess) MessageManger::Show("获得" + ItemNames(reply.itemRewards, Ink::Plain, "，"));
}

void RegisterSignIn() {
  MyLauncher::Add<QiandaoPanel>("QianDaoPanel", "每日签到");
}
