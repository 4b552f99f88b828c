#include "config/item.h"
#include "core/MessageManger.h"
#include "features/festivals/festivals.h"
#include "protocol/contest.h"
#include "protocol/operations.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

constexpr const char* blessings[] = {"学业有成", "合家团圆", "十全十美", "恭喜发财", "财源滚滚",
                                     "年年有余", "心想事成", "身体健康", "步步高升", "龙马精神",
                                     "六六大顺", "四季平安", "六畜兴旺", "鸿案齐眉", "日月长明",
                                     "万象更新", "人间改岁", "百业俱兴", "招财进宝", "金玉满堂"};

// A red envelope, a gift at New Year, with a blessing such as 恭喜发财.
class HongBaoItemUi final : public Component {
 public:
  void SetInfo(const char* blessing) { itemname.SetText(blessing); }

 private:
  void OnCreate() override { Object().GetOrAdd<TouchArea>().isShrinking = true; }

  Label itemname{this, "itemName"};
};

// The page with red envelopes. The gift is random and doesn't depend on the chosen envelope.
class TianZunHongBaoPanel final : public SinglePanel<TianZunHongBaoPanel> {
 public:
  void UpdateShow() override {
    ListitemUi.Fill(blessings, &HongBaoItemUi::SetInfo);
    surplusText.SetText("剩余红包次数：{}", Player().TianZunHongBaoTimes);
  }

 private:
  void OnCreate() override { UpdateOn({PropCouple::TianZunHongBaoTimes}); }
  void OnBtnClick() {
    if (Player().TianZunHongBaoTimes < 1) return MessageManger::Show("红包开启次数为0");
    Model().CTosChunJieHuoDongReward(NewYearOp::OpenEnvelope, 0).ShowMask();
  }

  Label surplusText{this, "surplusText"};
  Rows<HongBaoItemUi> ListitemUi{this, "list", &TianZunHongBaoPanel::OnBtnClick, 4};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};
};

}  // namespace

// Shows what the player gets for a New Year's greeting, or finds in a red envelope.
void LogicModel::STocChunJieHuoDongReward(const TocChunJieHuoDongReward& reply) {
  if (!reply.bSuccess) return;
  if (reply.type == NewYearOp::Greet) {
    MessageManger::Show("好友收到了你的祝福");
    MessageManger::Show("递给你一份新年红包");
  } else if (reply.type == NewYearOp::OpenEnvelope) {
    for (const ItemInfo& gift : reply.items)
      if (const Inventory* row = Tables().inventory.Find(gift.id))
        MessageManger::Show(fmt::format("{}x{}", row->name, gift.count));
  }
}

void RegisterRedEnvelopes() {
  MyLauncher::Add<TianZunHongBaoPanel>("TianZunHongBaoPanel", "天尊红包");
}
