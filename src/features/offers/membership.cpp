#include "config/NetManager.h"
#include "config/columns.h"
#include "config/vip.h"
#include "core/Bootstrap.h"
#include "features/offers/offers.h"
#include "protocol/enums.h"
#include "sdk/playersgroup.h"
#include "ui/PagesAbove.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

namespace {

// Returns the picture for a privilege: that of the first of these words that is in its text.
std::string SignOf(std::string_view privilege) {
  constexpr std::pair<const char*, const char*> signs[] = {{"快速战斗", "drawing items/jian"},
                                                           {"历练", "drawing items/incense"},
                                                           {"灵石", "stone"},
                                                           {"副本", "drawing items/token"},
                                                           {"攻击", "drawing widgets/attack"}};
  for (const auto& [word, picture] : signs)
    if (privilege.find(word) != privilege.npos) return picture;
  return "drawing widgets/medal";
}

// A line with a privilege, after a picture of what it is about.
class PrivilegeLine final : public Component {
 public:
  void Show(std::string_view privilege) {
    sign.SetPicture(SignOf(privilege));
    text.SetText(std::string(privilege));
  }

 private:
  Image sign{this, "sign"};
  Label text{this, "Text"};
};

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
    if (own) {
      const int progress = std::min(Player().vipExp, own->upexp);
      ownRobe.SetPicture("roundel " + own->name);
      ownRank.SetText(own->name);
      ownProgress.SetText("会员进度:({}/{})", progress, own->upexp);
      ownBar.Set(progress, own->upexp);
      ownPrivileges.Fill(config::Split(own->descArray, '\n'), &PrivilegeLine::Show);
    }
    if (browsed) {
      robe.SetPicture("roundel " + browsed->name);
      rank.SetText("{}特权", browsed->name);
      // A level begins where the one before it ends.
      price.SetText("所需进度值：{}", before ? before->upexp : 0);
      privileges.Fill(config::Split(browsed->descArray, '\n'), &PrivilegeLine::Show);
    }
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

  Image ownRobe{this, "own/robe"};
  Label ownRank{this, "own/rank"};
  Label ownProgress{this, "own/progress"};
  Bar ownBar{this, "own/bar"};
  Rows<PrivilegeLine> ownPrivileges{this, "own/privileges"};
  Image robe{this, "browsed/robe"};
  Label rank{this, "browsed/rank"};
  Label price{this, "browsed/price"};
  Rows<PrivilegeLine> privileges{this, "browsed/privileges"};
  Button lastBtn{this, "browsed/lastBtn", [this] { OnChangeDescText(-1); }, "上一级"};
  Button nextBtn{this, "browsed/nextBtn", [this] { OnChangeDescText(1); }, "下一级"};
  Label qqText{this, "qqText"};
  Button chongzhiBtn{this, "chongzhiBtn", &TeQuanPanel::OnChongzhiBtnClick, "充值"};
  Button joinqqQun{this, "joinqqQun", JoinPlayersGroup, "加群"};

  int vipInfoIndex = firstLevel;
};

}  // namespace

void RegisterMembership() {
  MyLauncher::Add<TeQuanPanel>("TequanPanel", "会员特权");
}
