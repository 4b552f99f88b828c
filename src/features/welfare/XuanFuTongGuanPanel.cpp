#include "config/vip.h"
#include "core/Bootstrap.h"
#include "features/guide/YinDaoManager.h"
#include "features/welfare/chests.h"
#include "features/welfare/welfare.h"
#include "protocol/enums.h"
#include "ui/PagesAbove.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

namespace {

// A small panel on the adventure screen with the next reward for cleared maps.
class XuanFuTongGuanPanel final : public SinglePanel<XuanFuTongGuanPanel> {
 public:
  // Shows the next reward for cleared maps.
  void UpdateShow() override {
    const auto open = ChestsOf([](const GetTreasure& chest) {
      return clearRewards.Contain(chest.id) && StateOf(chest) != ChestState::Claimed;
    });
    const bool isReady = !open.empty() && StateOf(*open.front()) == ChestState::Ready;
    rewardTips.SetText(isReady ? "可领取" : "");
    rewardTips.SetActive(isReady);
    state.SetPicture(open.empty() || isReady ? "check" : "lock");
    card.SetPicture(isReady ? "golden-band" : "band");
    if (open.empty()) {
      nameText.SetText("通关奖励");
      return tips01.SetText("已全部领取");
    }
    const GetTreasure& next = *open.front();
    // In the table, these rewards have their condition as their name.
    tips01.SetText(next.name);
    nameText.SetText(next.desc);
    icon.SetPicture(PictureOf(next));
  }

 private:
  void OnCreate() override {
    Bootstrap::SetWindowHeight(Object(), 1);
    UpdateOn({PlayerChange::Chests, GameServerMessage::VQPROPTYPE_MAXMAPID});
    YinDaoManager::AddYingDaoBtn(
        YinDaoBtnName::ShaoXiaBtn, button,
        {this, [] { PagesAbove::Open("TongGuanRwardPanel", "通关奖励"); }});
  }

  Image card{this, "bg"};
  Image icon{this, "bg/iconBg/#icon"};
  Image state{this, "bg/#state"};  // whether the condition for the reward is met
  Label rewardTips{this, "bg/iconBg/#rewardTips"};
  Label tips01{this, "bg/#tips01"};
  Label nameText{this, "bg/#nameText"};
  Button button{this, "#Button"};
};

}  // namespace

void RegisterClearRewardCard() {
  MyLauncher::Add<XuanFuTongGuanPanel>("XuanFuTongGuanPanel").On(Layer::Ground);
}
