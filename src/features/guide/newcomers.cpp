/*
 * Leads a new player through his first steps, with zhiyinStep as the state that both panels share.
 * Confirming the welcome sets Step02 and shows ZhiYinPanel, which offers the boss fight. At Step03
 * the same panel shows its other group, and confirming that sets Step04.
 */
#include "features/combat/Fights.h"
#include "features/guide/guide.h"
#include "player/state/PlayerFeatures.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

namespace {

// The panel that sends a new player to his first boss, and then to the next map.
class ZhiYinPanel final : public SinglePanel<ZhiYinPanel> {
 public:
  void UpdateShow() override {
    const ZhiYinStep step = Player().zhiyinStep;
    // At other steps, both groups stay as they were.
    if (step != ZhiYinStep::Step02 && step != ZhiYinStep::Step03) return;
    step01.SetActive(step == ZhiYinStep::Step02);
    step02.SetActive(step == ZhiYinStep::Step03);
  }

 private:
  void OnStep01BtnClick() {
    // The step remains Step02 here, so the panel still offers the fight if it is updated again.
    Hide();
    Fights::OnFightBossBtnClick();
  }
  void OnStep02BtnClick() {
    PlayerInfoForSocket::_instance->zhiyinStep = ZhiYinStep::Step04;
    Hide();
  }

  Group step01{this, "step01"};
  Label step01Text{this, "step01/bg/guideDesc"};
  Button step01Btn{this, "step01/bg/fightBossBtn", &ZhiYinPanel::OnStep01BtnClick, "挑战首领"};
  Group step02{this, "step02"};
  Label step02Text{this, "step02/bg/guideDesc"};
  Button step02Btn{this, "step02/bg/Button", &ZhiYinPanel::OnStep02BtnClick, "知道了"};
};

// The welcome for a new player.
class XinShouYinDaoPanel final : public SinglePanel<XinShouYinDaoPanel> {
  void OnSureBtnClick() {
    Hide();
    // UpdateShow chooses the group by this step, so it is set before the panel is shown.
    PlayerInfoForSocket::_instance->zhiyinStep = ZhiYinStep::Step02;
    MyLauncher::Show("ZhiYinPanel");
  }

  Label guideTxt{this, "guideDesc"};
  Button sureBtn{this, "SureBtn", &XinShouYinDaoPanel::OnSureBtnClick, "知道了"};
};

}  // namespace

void RegisterNewcomers() {
  MyLauncher::Add<XinShouYinDaoPanel>("XinShouYinDaoPanel", "初入仙途");
  MyLauncher::Add<ZhiYinPanel>("ZhiYinPanel", "指引");
}
