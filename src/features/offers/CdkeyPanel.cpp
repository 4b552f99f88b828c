/*
 * Sends a typed gift code off to be redeemed and tells the player what it brought. The input field
 * and the button share OnSureBtnClick, which picks one of two routes by Bootstrap::bZelphu. On the
 * server route, STocJiHuoMa handles the reply and reaches the page through its _instance.
 */
#include "config/NetManager.h"
#include "config/columns.h"
#include "config/itemnames.h"
#include "core/Bootstrap.h"
#include "core/MessageManger.h"
#include "features/offers/offers.h"
#include "protocol/arts.h"
#include "sdk/GmInf.h"
#include "sdk/playersgroup.h"
#include "ui/BaseUI.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

namespace {

// The page where the player types a gift code (cdkey) to get its reward.
class CdkeyPanel final : public SinglePanel<CdkeyPanel> {
 public:
  void UpdateShow() override {
    joinQQ.SetActive(HasPlayersGroup());
    // Here the label is only the caption of the join button, so it goes blank when there is no
    // group to join.
    if (Bootstrap::bZelphu) return qqText.SetText(HasPlayersGroup() ? "一键加入QQ群" : "");
    qqText.SetText("可去交流群群文件领取激活码，群号：" + NetManager::_instance->qqUIN);
  }
  void ForgetCode() { inputField.SetText(""); }

 private:
  void OnSureBtnClick() {
    const std::string typed = inputField.GetText();
    if (typed.empty()) return MessageManger::Show("请输入领奖码");
    const std::string code(config::Trim(typed));
    // This route bypasses CTosJiHuoMa and its mask.
    if (Bootstrap::bZelphu) return Zelph::GmInf::doExchange(code);
    Model().CTosJiHuoMa(code).ShowMask();
  }

  Label qqText{this, "qqText"};
  Input inputField{this, "InputField", &CdkeyPanel::OnSureBtnClick, "领奖码"};
  Button sureBtn{this, "Button", &CdkeyPanel::OnSureBtnClick, "兑换"};
  Button joinQQ{this, "joinQQbTn", JoinPlayersGroup, "加群"};
};

// Asks the player to rate the game in the app store. Nothing opens this dialog yet.
class PingFenRewardPanel final : public BaseUI {
  Button closeBtn{this, "Bg/#closeBtn", [this] { Hide(); }};
  Button later{this, "shilian/#Button01", [this] { Hide(); }, "以后再说"};
  Button rate{this, "shilian/#Button02", "去评分"};
};

}  // namespace

void LogicModel::STocJiHuoMa(const TocJiHuoMa& reply) {
  // A refused code stays in the input field, so the player can correct it.
  if (!reply.bSuccess) return;
  // The page may be gone when the reply arrives, but the rewards below are still announced.
  if (CdkeyPanel::_instance) CdkeyPanel::_instance->ForgetCode();  // it can't be used again
  for (const auto& item : reply.items) MessageManger::Show(ItemName(item.id, item.count));
  MessageManger::Show("兑换成功！");
}

void RegisterGiftCodes() {
  MyLauncher::Add<CdkeyPanel>("CdkeyPanel", "兑换码");
  MyLauncher::Add<PingFenRewardPanel>("PingFenRewardPanel", "评分有礼");
}
