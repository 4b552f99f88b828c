#include "config/vip.h"
#include "features/combat/Fights.h"
#include "features/contests/contests.h"
#include "features/mainscreen/DoufaPanel.h"
#include "features/social/DianShiManager.h"
#include "net/Answers.h"
#include "protocol/task.h"
#include "ui/NumberInput.h"
#include "ui/PlayerLine.h"
#include "ui/SetAllActive.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

constexpr int forDuels = 2;  // marks the replies for this panel: others request profiles, too

// The panel where the player enters the id of another player to fight him.
class PKPanel final : public SinglePanel<PKPanel> {
 public:
  void UpdateShow() override;
  void UpdateShow(const TocViewOtherInfo& found) {
    pkViewInfo = found;
    UpdateShow();
  }

 private:
  void OnSerchBtnClick();
  std::string WhyNoFight() const;
  void OnFightBtnClick();
  void OnBackBtnClick() {
    Hide();
    DoufaPanel::Instance().OnMenuBtnClick();
  }

  NumberInput InputField{this, "SerchPanel/InputField", &PKPanel::OnSerchBtnClick,
                         "请输入对手的ID"};
  Button serchBtn{this, "SerchPanel/serchBtn", &PKPanel::OnSerchBtnClick, "查找"};
  Group doufaPanel{this, "doufaPanel"};
  Group placeOfOpponent{this, "behind/opponent"};  // keeps the gate out from under his card
  Nested<PlayerLine> opponent{this, "doufaPanel/who"};
  Label powerText{this, "doufaPanel/powerText"};
  Label rewardText{this, "doufaPanel/rewardText"};
  Button fightBtn{this, "fightBtn", &PKPanel::OnFightBtnClick, "斗法", &PKPanel::WhyNoFight};
  Button postBtn{this, "postBtn", [] { DianShiManager::Instance().TestAdd(); }, "传闻"};
  Button backBtn{this, "backBtn", &PKPanel::OnBackBtnClick};

  std::optional<TocViewOtherInfo> pkViewInfo;  // the player who was last found
};

// Shows the player whom the search has found, as an opponent for a duel.
void PKPanel::UpdateShow() {
  SetAllActive({&doufaPanel, &placeOfOpponent}, pkViewInfo.has_value());
  if (!pkViewInfo) return;
  const ViewOtherMainInfo& who = *pkViewInfo->info->mainInfo;
  opponent->Show({.actorID = pkViewInfo->actorID,
                  .name = who.name,
                  .level = who.lv,
                  .sex = who.headIcon,  // the portrait's number says the sex
                  .costume = who.shiZhuangID,
                  .realm = who.jingjieLv,
                  .sect = who.menpaiID,
                  .chivalry = who.xiayiLv});
  powerText.SetText("战斗力：{}", who.power);
  const VipData* vip = Tables().vipData.Find(std::min(who.vipLv, Tables().maxVipLevel));
  rewardText.SetText("会员等级：{}", vip ? vip->name : "");
}

void PKPanel::OnSerchBtnClick() {
  if (const auto id = InputField.Read("请输入要挑战的对手的ID"))
    Model().CTosViewOtherInfo(*id, forDuels, /*deleteHaoYouID=*/0).ShowMask();
}

std::string PKPanel::WhyNoFight() const {
  if (!pkViewInfo) return "请先找到要挑战的道友";
  return pkViewInfo->actorID == Player().actorID ? "不能挑战自己" : "";
}

void PKPanel::OnFightBtnClick() {
  if (Fights::CheckCurrentFight(CombatManner::Pk)) Fights::OnPkBtnClick(*pkViewInfo).Watch();
}

}  // namespace

void RegisterDuel() {
  MyLauncher::Add<PKPanel>("PKPanel", "斗法");
  Answers<TocViewOtherInfo>::On({forDuels}, [](const TocViewOtherInfo& reply) {
    if (!reply.bSuccess || !reply.info || !reply.info->mainInfo)
      return MessageManger::Show("服务器校验ID不合法");
    if (PKPanel::_instance) PKPanel::_instance->UpdateShow(reply);
  });
}
