/*
 * Draws the player's home from what Player() holds and leads on to his cave, garden, servant and
 * other places. UpdateShow redraws the whole page, while the state of the garden is also redrawn
 * as time passes. Taps open another page, show a message or send a request to the server. Buying
 * the servant takes the longest path: a tap asks for consent, consent sends the request, and the
 * answer handled in RegisterValley opens the servant's page.
 */
#include "config/boss.h"
#include "config/cultivationrows.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "features/cultivation/Portrait.h"
#include "features/guide/YinDaoManager.h"
#include "features/home/Furniture.h"
#include "features/home/herbs.h"
#include "features/home/home.h"
#include "net/Answers.h"
#include "player/CharacterData.h"
#include "player/terms.h"
#include "protocol/operations.h"
#include "protocol/ruins.h"
#include "rules/servant.h"
#include "ui/PagesAbove.h"
#include "ui/SinglePanel.h"
#include "ui/SureDealPanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// The panel of the player's home, with buttons to his cave and his garden.
class JiaYuanPanel final : public SinglePanel<JiaYuanPanel> {
 public:
  void UpdateShow() override {
    titleText.SetText("{}的洞府", Player().playerName);
    owner.SetPicture("seated " + Portrait::LooksOfPlayer());
    ShowGarden();
    ShowBeast();
    furniture.Show();
  }

 private:
  // The button first sells the servant to the player, and later opens the servant's page.
  static std::string WhyNoServant() {
    // This test must come first: once the servant is bought, the player may have less than the
    // price left, and the later tests would keep him from the servant's page.
    if (Player().lingPuInfo) return "";  // he has bought him already
    const auto& hero = Player().character01;
    // Either the realm or the level is enough. Without character01 only the realm counts.
    const bool mayHaveHim = Player().jingjieLevel >= firstRealmWithServant ||
                            (hero && hero->lv >= firstLevelWithServant);
    if (!mayHaveHim)
      return fmt::format("{}期或者{}级方可激活灵仆",
                         ToolManager::GetBigJingJieStr(firstRealmWithServant),
                         firstLevelWithServant);
    return Player().diamond >= priceOfServant
               ? ""
               : fmt::format("灵石不足{}，无法激活灵仆", priceOfServant);
  }
  static std::string WhyNoEssence() {
    // A realm without a row in the table is refused with the same message as one whose reqXianYuan
    // is 0.
    const JingJieData* realm = Tables().jingJieData.Find(Player().jingjieLevel);
    return realm && realm->reqXianYuan > 0 ? "" : "成仙后方可凝聚仙元";
  }
  static bool IsSomethingGrowing() {
    return std::ranges::any_of(Plots(), [](const auto& plot) { return plot.startTime > 0; });
  }

  void OnCreate() override {
    UpdateOn({PlayerChange::Home, PropCouple::NianShouBossId});
    // btn02 is declared without an action, so what its tap does is given here.
    YinDaoManager::AddYingDaoBtn(YinDaoBtnName::QianXiuShi, btn02,
                                 {this, [] { PagesAbove::Open("XiulianPanel"); }});
  }

  // Herbs ripen while the panel is open.
  void OnSecond() override { ShowGarden(); }

  void ShowGarden() {
    // The text lies inside yaoyuanBg and disappears with it, so "生长中" is not seen over an empty
    // garden. The basket lies outside and is switched separately.
    yaoyuanBg.SetActive(IsSomethingGrowing());
    // One plot is enough. If Ripened gives 3 and shouQuNum is 2, the basket appears; at 3 and 3
    // that plot adds nothing.
    const bool isRipe = std::ranges::any_of(
        Plots(), [](const auto& plot) { return Ripened(plot) > plot.shouQuNum; });
    yaoyuanText.SetText(isRipe ? "可收获" : "生长中");
    harvest.SetActive(isRipe);
  }

  // At the New Year, a beast can be in the player's home, and he can fight it.
  void ShowBeast() {
    // An id without a row in the table means no beast. The picture and the name are parts of the
    // button, so hiding it hides them too.
    const BossData* beast = Tables().bossData.Find(Player().NianShouBossId);
    Btn_JinShuBtn.SetActive(beast != nullptr);
    if (!beast) return;
    Go_NianShou01.SetPicture("foe " + beast->name);
    JiHuoText.SetText(TextManager::SetQualityColor(beast->name, beast->quality));
  }

  void OnYaoYuanClick() {
    // The basket and btn04 share this handler, so the check holds for both ways into the garden.
    if (Player().CheckAppStoreShenhe()) return MessageManger::Show("未开垦的药田！");
    PagesAbove::Open("YaoYuanPanel");
  }

  void OnLingPuBtnClick() {
    // Tests the same field as WhyNoServant, so the offer to buy appears only while there is no
    // servant.
    if (Player().lingPuInfo) return MyLauncher::BaseCreatorShow("LingPuPanel");
    SureDealPanel::Show(
        "activeLingPu", {this, [] { Model().CTosJiaYuanOP(HomeOp::UnlockServant, {}); }},
        fmt::format("是否愿意消耗{}灵石激活灵仆？灵仆可以帮你快捷扫荡副本，自动寒玉床收功",
                    priceOfServant));
  }

  void OnJinShuBtnClick() {
    Model().CtosUpdateJinShuBossInfo(Player().actorID, Player().NianShouBossId);
  }

  Label titleText{this, "Image/Text"};
  Image yaoyuanBg{this, "yaoyuanBG"};
  Label yaoyuanText{this, "yaoyuanBG/Text"};
  Button harvest{this, "harvest", &JiaYuanPanel::OnYaoYuanClick};  // a full basket
  Image owner{this, "owner"};
  Furniture furniture{this, "zhuangshi"};
  Button btn01{this, "btn01", [] { MyLauncher::Show("DongFuPanel"); }, "洞府"};
  Button btn02{this, "btn02", "潜修室"};
  Button btn03{this, "btn03", [] { MessageManger::Show("一股磅礴之力自地下传出"); }, "地脉"};
  Button btn04{this, "btn04", &JiaYuanPanel::OnYaoYuanClick, "药园"};
  Button btn05{this, "btn05"};
  Button btn06{this, "btn06", [] { MessageManger::Show("天机不显，凡人退避！"); }, "天机"};
  Button btn07{this, "btn07", [] { MessageManger::Show("铺满灰尘的石桌"); }, "石桌"};
  Button btn08{this, "btn08", [] { MyLauncher::BaseCreatorShow("NingJuXianYuanPanel"); }, "仙元池",
               WhyNoEssence};
  Button lingpuBtn{this, "lingpuBtn", &JiaYuanPanel::OnLingPuBtnClick, "灵仆", WhyNoServant};
  Button Btn_JinShuBtn{this, "jinshuBtn", &JiaYuanPanel::OnJinShuBtnClick};
  Image Go_NianShou01{this, "jinshuBtn/photo01"};
  Label JiHuoText{this, "jinshuBtn/Image/Text"};
  Button backBtn{this, "backBtn", [this] { Hide(); }};
};

}  // namespace

void RegisterValley() {
  MyLauncher::Add<JiaYuanPanel>("JiaYuanPanel", "洞府");
  // Handles only the unlocking; other home operations have their own handlers. The page opens on
  // the server's answer, not right after the player consents.
  Answers<TocJiaYuanOP>::On({HomeOp::UnlockServant}, [](const TocJiaYuanOP&) {
    MessageManger::Show("灵仆解锁成功");
    MyLauncher::BaseCreatorShow("LingPuPanel");
  });
}
