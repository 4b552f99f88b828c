#include "core/Main.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/words.h"
#include "features/offers/offers.h"
#include "features/welfare/LibaoPanel.h"
#include "player/OfRole.h"
#include "protocol/arts.h"
#include "protocol/enums.h"
#include "rules/heritage.h"
#include "rules/quality.h"
#include "ui/CatchesUp.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// A player can get back the things that he had bought for a deleted character. `count` is how many
// of these purchases are left, and preTime is when he last got some back.
struct Claim {
  int count = 0, preTime = 0;
};
OfRole<Claim> claim;

// The client sends a request for each of these purchases. This is the sum of the replies.
OfRole<TocLingQuQingHaoLingShi> claimed;

// The panel where a player reclaims spirit stones that he bought for a deleted character.
class QinghaoChonglaiChongzhiPanel final : public SinglePanel<QinghaoChonglaiChongzhiPanel>,
                                           public CatchesUp {
 public:
  void UpdateShow() override {
    text.SetText("前尘虽了，积蓄犹在。\n旧日充值与转移积分，每{}小时可领取一次",
                 Numeral(pauseOfHeritage / hour));
    tipsText.SetText(ClaimStatus());
  }

 private:
  static constexpr int minute = 60, hour = 60 * minute;

  // Says what the player can claim now, or how long he must still wait after his last claim.
  static std::string ClaimStatus() {
    const int wait = SecondsLeft(), points = Points();
    if (wait > 0)
      return TextManager::SetRedColor(
          fmt::format("冷却时间：{}小时{}分", wait / hour, wait % hour / minute));
    const bool hasPurchases = claim->count > 0, hasPoints = points > 0;
    if (!hasPurchases && !hasPoints) return TextManager::SetRedColor("当前不可领取");
    const auto green = [](const std::string& text) {
      return TextManager::SetQualityColor(text, Quality::Green);
    };
    if (!hasPurchases) return green(fmt::format("可领取转移积分：{}", points));
    return green(hasPoints ? "可领取充值项目和转移积分" : "可领取充值项目");
  }
  void OnCreate() override { UpdateOn({VQPROPTYPE_CANLINGQUZHUANYIJIFEN}); }
  void OnSecond() override { UpdateShow(); }  // updates the time until the next claim
  void CatchUp() override { Model().CTosUpdateQingHaoLingShiInfo(); }
  static int SecondsLeft() {
    const int now = Main::_instance ? Main::_instance->GetCurrentTime() : 0;
    return claim->preTime < 1 ? 0 : std::max(claim->preTime + pauseOfHeritage - now, 0);
  }
  static int Points() {
    return Player().zhuanYiJiFenFlag == 1 ? std::max(Player().canLingQuZhuanYiJiFen, 0) : 0;
  }
  static std::string WhyNone() {
    const bool hasPurchases = claim->count > 0;
    if (SecondsLeft() > 0 || (!hasPurchases && Points() < 1)) return "当前不可领取！";
    if (!hasPurchases || Player().inventoryNumMax > roomForHeritage) return "";
    return fmt::format("当前背包格子数量不够，请扩充到背包格子{}格子以上再进行领取！",
                       roomForHeritage);
  }
  // Each request restores one purchase. One tap sends many, so that he needn't tap for each.
  void OnLingquBtnClick() {
    constexpr int requests = 21;
    for (int i = 0; i < requests; ++i) Model().CTosLingQuQingHaoLingShi();
  }

  Label text{this, "card/text"};
  Label tipsText{this, "tipsBg/Text"};
  Button lingquBtn{this, "lingquBtn", &QinghaoChonglaiChongzhiPanel::OnLingquBtnClick, "领取",
                   WhyNone};
};

// Shows everything that the player has claimed, once no more replies are expected.
void TellIfAllHaveReplied() {
  if (!claimed->bSuccess || Model().Awaits<TosLingQuQingHaoLingShi>()) return;
  const auto all = std::exchange(*claimed, {});
  const auto tell = [](const char* what, int amount) {
    MessageManger::Show(fmt::format("{}+{}", what, amount));
  };
  if (all.chongzhijifen > 0) {  // each point also counts for the player's membership
    tell("灵石", all.diamond);
    tell("充值积分", all.chongzhijifen);
    tell("会员经验", all.chongzhijifen);
  }
  if (all.zhuanyijifen > 0) tell("转移积分", all.zhuanyijifen);
  MessageManger::Show("领取成功");
  Model().CTosUpdateQingHaoLingShiInfo();  // requests what is left
}

}  // namespace

void LogicModel::STocUpdateQingHaoLingShiInfo(const TocUpdateQingHaoLingShiInfo& reply) {
  *claim = {reply.itemCount, reply.preTime};
  if (LibaoPanel::_instance) LibaoPanel::_instance->Answered(QinghaoChonglaiChongzhiPanel::uiName);
}

// Adds up the replies to all requests of one tap, so that the player reads only one message.
void LogicModel::STocLingQuQingHaoLingShi(const TocLingQuQingHaoLingShi& reply) {
  if (reply.bSuccess) {
    claimed->bSuccess = true;
    claimed->diamond += reply.diamond;
    claimed->chongzhijifen += reply.chongzhijifen;
    claimed->zhuanyijifen += reply.zhuanyijifen;
  }
  TellIfAllHaveReplied();
}

void RegisterRestartClaim() {
  MyLauncher::Add<QinghaoChonglaiChongzhiPanel>("QinghaoChonglaiChongzhiPanel", "清号重来");
  for (const char* end : {"refused", "all anew"})
    Notifier::Reg(end, {PlayerInfoForSocket::_instance.Get(), TellIfAllHaveReplied});
}
