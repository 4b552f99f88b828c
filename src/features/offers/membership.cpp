#include "config/NetManager.h"
#include "config/vip.h"
#include "core/Bootstrap.h"
#include "features/offers/offers.h"
#include "protocol/enums.h"
#include "rules/quality.h"
#include "sdk/playersgroup.h"
#include "ui/PagesAbove.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

namespace {

// The page with the privileges of the membership levels (VIP).
class TeQuanPanel final : public SinglePanel<TeQuanPanel> {
 public:
  void Show() override {
    vipInfoIndex = firstLevel;
    SinglePanel::Show();
  }

  // Shows the player's membership level, and the privileges of the level that he is looking at.
  void UpdateShow() override {
    const VipData* own = Tables().vipData.Find(Player().vipLevel);
    const VipData* browsed = Tables().vipData.Find(vipInfoIndex);
    const VipData* before = Tables().vipData.Find(vipInfoIndex - 1);
    currentIcon.SetItem(own ? own->name : "", Quality::Gold);
    if (own)
      currentVipDesc.SetText("{}\n会员进度:({}/{})\n\n{}", own->name,
                             std::min(Player().vipExp, own->upexp), own->upexp, own->descArray);
    // A level begins where the one before it ends.
    if (browsed)
      vipTextDesc.SetText("{}特权\n所需进度值：{}\n{}", browsed->name, before ? before->upexp : 0,
                          browsed->descArray);
    lastBtn.SetEnabled(vipInfoIndex > firstLevel);
    nextBtn.SetEnabled(vipInfoIndex < Levels());
    // The publisher's build (bZelphu) doesn't name the game's chat group.
    qqText.SetText(
        Bootstrap::bZelphu ? "" : "加群可领取修真大礼包 Q群：" + NetManager::_instance->qqUIN);
  }

 private:
  static constexpr int firstLevel = 2;  // Everybody has level 1, so it isn't shown.

  void OnCreate() override {
    UpdateOn({GameServerMessage::VQPROPTYPE_VIPLV, GameServerMessage::VQPROPTYPE_VIPEXP});
    joinqqQun.SetActive(HasPlayersGroup());
  }
  static int Levels() { return static_cast<int>(Tables().vipData.size()); }
  void OnChangeDescText(int by) {
    vipInfoIndex = std::clamp(vipInfoIndex + by, firstLevel, std::max(Levels(), firstLevel));
    UpdateShow();
  }
  void OnChongzhiBtnClick() {
    PagesAbove::Open("ChongzhiPanel");
    Hide();
  }

  Image currentIcon{this, "currentIcon"};
  Label currentVipDesc{this, "currentVipDesc"};
  Button lastBtn{this, "lastBtn", [this] { OnChangeDescText(-1); }, "上一级"};
  Button nextBtn{this, "nextBtn", [this] { OnChangeDescText(1); }, "下一级"};
  Label vipTextDesc{this, "vipTextDesc"};
  Label qqText{this, "qqText"};
  Button chongzhiBtn{this, "chongzhiBtn", &TeQuanPanel::OnChongzhiBtnClick, "充值"};
  Button joinqqQun{this, "joinqqQun", JoinPlayersGroup, "加群"};

  int vipInfoIndex = firstLevel;
};

}  // namespace

void RegisterMembership() {
  MyLauncher::Add<TeQuanPanel>("TequanPanel", "会员特权");
}
