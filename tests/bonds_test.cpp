/*
 * Plays the ties between two characters, from apprenticeship and courtship to marriage, birth and
 * star watching, against a server that the tests themselves drive. A BondsTest logs in at a chosen
 * Progress, taps pages by their paths or sends a message through model, then waits until the
 * client's player, a page or a toast shows the server's answer. The other partner is one of the
 * server's own characters and answers after some seconds, so a test has to move the shared offset
 * later before it waits. Many tests cut the connection at a chosen moment and demand that the news
 * still arrives after the next login. The BondsServer tests at the end do without pages: they hand
 * messages to the server and read the answers.
 */
#include "features/bonds/bonds.h"

#include "aging.h"
#include "config/couple.h"
#include "config/equipmentrows.h"
#include "engine/TextField.h"
#include "features/bonds/charge.h"
#include "features/combat/Adventure.h"
#include "player/records/MailData.h"
#include "protocol/bag.h"
#include "protocol/dungeon.h"
#include "protocol/friends.h"
#include "protocol/kinds.h"
#include "protocol/marriage.h"
#include "protocol/treasure.h"
#include "sandbox/bonds/couples.h"
#include "sandbox/social/others.h"
#include "server.h"
#include "ui/BaseUI.h"
#include "ui/RedDotConfig.h"

using namespace GameServerMessage;

namespace {

// The paths that end in a slash are prefixes to which a test adds the rest, and they also go to
// IsShown as they are. The first one is the whole path of a button, so nothing may be appended to
// it.
const std::string sure = "Questions/SureDialoguePanel/keys/sureBtn",
                  profile = "Dialogs/ChakanInfoPanel/", school = "Pages/ShiTuPanel/",
                  couple = "Pages/FuQiPanel/", hub = "Pages/HuaiTaiShiYuePanel/";

// Adds the steps that most bond tests share to the client and server of AgingTest. An ASSERT in a
// void helper leaves just that helper, so the test itself runs on to its next step after such a
// failure.
class BondsTest : public AgingTest {
 protected:
  // The second tap happens only if the first one worked. Use it where a question is expected: if
  // the server or page refuses at once, no question appears and plain Tap is the right call.
  bool TapAndAgree(const std::string& path) { return Tap(path) && Tap(sure); }
  // The tap on the home button isn't checked, while the two that follow are. The key is the last
  // part of the path, such as shituBtn for master and pupil or fuqiBtn for couples.
  void OpenSocial(const std::string& key) {
    Tap("Bars/MenuBtn/HomeBtn");
    ASSERT_TRUE(Tap("Pages/HomePanel/Bg_Button/List/DoufaBtn"));
    ASSERT_TRUE(Tap("Pages/DoufaPanel/menuPanel/" + key));
  }
  // Asks for the other's profile by a message instead of searching for him on a page. The answer
  // opens the profile, so the keys below that prefix can be tapped once this returns.
  void Visit(int actorID) {
    model.CTosViewOtherInfo(actorID, 1, 0);
    ASSERT_TRUE(Until([&] { return IsShown(profile); }));
    Wait();
  }
  // Searches the server's own list and returns the first character of that name, or 0 if there is
  // none. The client's player needn't have met him.
  int IdOf(std::string_view name) {
    for (const Player& other : server->Others())
      if (other.props->ActorName == name) return other.role->ActorID;
    return 0;
  }
  // Puts the text straight into the field and replaces what was there, so a loop can write one
  // wrong value after the other without clearing.
  void Write(const std::string& input, const std::string& text) {
    stage.Root().At(input).Get<TextField>()->Set(text);
  }
  // The condition can't tell a fight that is over from one that hasn't begun. Call it directly
  // after the tap that starts the fight.
  bool Fought() {
    return Until([] { return Adventure::Manner() == CombatManner::Normal; }, 0.5f);
  }
  // Gives the couple the affection that it has after some time.
  void GrowFond() {
    const int before = player.loverData->qingyuanValue;
    // If the value already stood at 999, the wait below would succeed without the server's message
    // having arrived.
    EXPECT_LT(before, 999);
    // The value is changed on the server, since that is where a proposal is decided, and TellBond
    // then brings the client's copy into line. A change to the client's copy alone would leave the
    // two apart.
    server->WithPlayer(player.actorID, [](::Visit& visit) {
      BondOf(visit.player).qingyuanValue = 999;
      TellBond(visit);
    });
    ASSERT_TRUE(Until([&] { return player.loverData->qingyuanValue == 999; }));
    Wait();
  }
  // Moves the clock forward and waits for the condition. The next heartbeat tells the client the
  // time, and what the other players have done by then.
  bool Later(int seconds, const std::function<bool()>& isSo) {
    later += seconds;
    return Until(isSo);
  }
};

// Follows one pupil through invitation, a shared boss, dismissal and a second invitation. The
// second half matters because ending and renewing the bond on one day must not yield another boss.
TEST_F(BondsTest, AMasterFightsBesideHisPupilAndPartsFromHim) {
  Enter(Progress::End);
  const int pupil = IdOf("半夏");
  Visit(pupil);
  ASSERT_TRUE(Tap(profile + "keys/chakanBtn"));
  EXPECT_TRUE(Hears("成功发出收徒邀请！"));
  // The toast above only says that the invitation was sent. The pupil agrees later by the server's
  // clock, so two seconds are added and the list of pupils is watched.
  ASSERT_TRUE(Later(2, [&] { return !player.tocUpdateShiTuInfo->tudiInfo.empty(); }));
  EXPECT_TRUE(Hears("半夏成为了你的徒弟！"));
  ASSERT_TRUE(Tap(profile + "backBtn"));

  RedDotConfig::Init();
  Tap("Bars/MenuBtn/HomeBtn");
  EXPECT_TRUE(
      Until([&] { return IsShown("Pages/HomePanel/Bg_Button/List/DoufaBtn/RedDotItemUI"); }));
  OpenSocial("shituBtn");
  const int virtue = player.shideValue;
  // The item is looked up by its id in the bag of the logged-in player, and the iterator is
  // checked before it is followed. One use must add 50: from 100, for example, the value goes to
  // 150.
  const auto tablet = std::ranges::find_if(
      player.daojuItemList, [](const auto& each) { return each.second->invetory->id == 503; });
  ASSERT_NE(tablet, player.daojuItemList.end());
  model.CTosUsePackageItem(*tablet->second, 1);
  EXPECT_TRUE(Until([&] { return player.shideValue == virtue + 50; }));
  EXPECT_EQ(player.shideLeijiValue, player.shideValue);
  EXPECT_TRUE(IsShown(school + "menu/menuBtn02/tips")) << "this mark says that his pupil needs him";
  ASSERT_TRUE(Tap(school + "panelForTudi/BtnList/shitushoulingBtn"));
  ASSERT_TRUE(Tap("Pages/TuiJianPanel/list/row(Clone)/Button"));
  ASSERT_TRUE(Tap("Pages/ShituBossPanel/fightBtn"));
  ASSERT_TRUE(Fought());
  // The bound includes the 50 of the item used above, so this holds only if the fight itself
  // brought more.
  EXPECT_GT(player.shideValue, virtue + 50);

  OpenSocial("shituBtn");
  EXPECT_FALSE(IsShown(school + "menu/menuBtn02/tips"));
  const std::string dismissal = "Dialogs/JieChuShituPanel/";
  // Kept for the comparison after the dismissal. The question shown there promises that parting is
  // free when the pupil has been away for three days, so the number must not change.
  const int stones = player.diamond;
  ASSERT_TRUE(Tap(school + "panelForTudi/BtnList/jiechuBtn"));
  // The first three entries fail by their form: empty, zero and not a number. The last is a proper
  // number that belongs to no pupil of his. Only the first entry names its type, and the others
  // are converted to it, because a braced list needs one element type.
  for (const auto& [typed, refusal] : {std::pair{"", "徒弟ID不能为空！"},
                                       {"0", "徒弟ID不能为0！"},
                                       {"a1", "输入内容非法只能输入数字！"},
                                       {"1234567", "他不是你的弟子"}}) {
    Write(dismissal + "inputField", typed);
    ASSERT_TRUE(Tap(dismissal + "sureBtnClick"));
    EXPECT_TRUE(Hears(refusal));
  }
  // The refusals have left the dialog open, so the right number goes into the same field.
  Write(dismissal + "inputField", std::to_string(pupil));
  ASSERT_TRUE(Tap(dismissal + "sureBtnClick"));
  ASSERT_TRUE(Until([&] { return IsShown(sure); }));
  Wait();
  EXPECT_EQ(TextOf("Questions/SureDialoguePanel/basedescText"),
            "你的徒弟三天没有上线了，可免费解除师徒关系？");
  ASSERT_TRUE(Tap(sure));
  EXPECT_TRUE(Hears("你和半夏解除了师徒关系！"));
  EXPECT_TRUE(player.tocUpdateShiTuInfo->tudiInfo.empty());
  EXPECT_EQ(player.diamond, stones);

  Visit(pupil);
  ASSERT_TRUE(Tap(profile + "keys/chakanBtn"));
  ASSERT_TRUE(Later(2, [&] { return !player.tocUpdateShiTuInfo->tudiInfo.empty(); }));
  EXPECT_EQ(player.shituBossNum, 0) << "a pupil who comes back on the same day brings no new boss";
  // A full day of 86400 seconds reaches the next date from whatever hour the test began, so the
  // count must rise from 0 to 1.
  EXPECT_TRUE(Later(24 * 3600, [&] { return player.shituBossNum == 1; }));
  // The stream after the check is evaluated only when the check fails, so front() is never called
  // on an empty list.
  EXPECT_TRUE(errors.empty()) << errors.front();
}

// Here the answer falls into the time when the master is offline. He must find the pupil in his
// list at the next login and be told of it as well.
TEST_F(BondsTest, WhoWasAskedAnswersAlsoWhenTheConnectionIsGone) {
  Enter(Progress::End);
  Visit(IdOf("半夏"));
  ASSERT_TRUE(Tap(profile + "keys/chakanBtn"));
  EXPECT_TRUE(Hears("成功发出收徒邀请！"));
  Varne::NetRunTime::Inst->StopServerConnect();
  // The pupil answers only when the server knows that the master has gone.
  const auto isOnline = [&] { return server->WithEveryoneOnline([](::Visit&) {}) > 0; };
  // The client is gone, so the server is stepped by hand until it notices. The limit of 1000 keeps
  // a server that never notices from hanging the test, and the ASSERT below tells which of the two
  // ended the loop.
  for (int steps = 0; steps < 1000 && isOnline(); ++steps) server->Step(1);
  ASSERT_FALSE(isOnline());
  later += 2;
  // A few steps with the clock two seconds further let the pupil answer while nobody is connected.
  for (int steps = 0; steps < 5; ++steps) server->Step(1);
  ASSERT_TRUE(EnterGame(*server));
  EXPECT_EQ(player.tocUpdateShiTuInfo->tudiInfo.size(), 1u);
  EXPECT_TRUE(Later(3, [&] { return WasTold("半夏成为了你的徒弟！"); }));
}

// The bond grows by ten a day. Starting from 280, the first day gives 290, and the second, which
// would make 300, ends the apprenticeship: the pupil is gone from the list and taoliValue counts
// one.
TEST_F(BondsTest, WhoHasLearnedEverythingLeavesHisMasterWithHonours) {
  Enter(Progress::End);
  const int pupil = IdOf("半夏");
  Visit(pupil);
  ASSERT_TRUE(Tap(profile + "keys/chakanBtn"));
  ASSERT_TRUE(Later(2, [&] { return !player.tocUpdateShiTuInfo->tudiInfo.empty(); }));
  // at(0) throws on an empty list, so the pupil must have been accepted before this runs. The wait
  // above sees to that.
  server->WithEveryoneOnline(
      [](::Visit& his) { his.player.Of<TocUpdateShiTuInfo>().tudiInfo.at(0).shituValue = 280; });
  constexpr int day = 24 * 3600;
  // The two days pass one after the other, so that the client sees the value in between. One jump
  // of two days couldn't show the step from 280 to 290.
  ASSERT_TRUE(
      Later(day, [&] { return player.tocUpdateShiTuInfo->tudiInfo.at(0).shituValue == 290; }));
  ASSERT_TRUE(Later(day, [&] { return player.tocUpdateShiTuInfo->tudiInfo.empty(); }));
  EXPECT_TRUE(Until([&] { return player.taoliValue == 1; }));
}

TEST_F(BondsTest, APupilLearnsBeatsHisMastersShadowAndGraduates) {
  Enter(Progress::Pupil);
  OpenSocial("shituBtn");
  ASSERT_TRUE(Until([&] { return IsShown(school + "list/row(Clone)"); }));
  Wait();
  ASSERT_TRUE(Tap(school + "panelForShimen/BtnList/meirishouyeBtn"));
  // The player has enough experience for the next level, and saves it.
  int64_t before = 0, after = 0;
  // The server's record is changed so that the experience equals what the next level costs. If
  // that is 1000, the lesson must bring at least another 1000, and the sum read back is 2000 or
  // more.
  server->WithEveryoneOnline([&](::Visit& his) {
    CharMainData& self = *his.MainCharacter().mainData;
    // With automatic levelling the saved experience could be spent before it is read back, and the
    // comparison with twice the amount would fail.
    his.player.props->IsAotoUpgrade = false;
    self.exp = before = his.server.tables.upGradeData[self.lv].upExp;
  });
  ASSERT_TRUE(Tap("Dialogs/ShouyePanel/qiandaoBtn"));
  EXPECT_TRUE(Hears("授业成功"));
  server->WithEveryoneOnline([&](::Visit& his) { after = his.MainCharacter().mainData->exp; });
  // At least, not exactly, because the character may earn experience elsewhere between the two
  // readings.
  EXPECT_GE(after, 2 * before) << "a lesson is worth a level";
  Wait();
  ASSERT_TRUE(Tap("Dialogs/ShouyePanel/qiandaoBtn"));
  EXPECT_FALSE(WasTold("授业成功")) << "once a day";
  ASSERT_TRUE(Tap("Dialogs/ShouyePanel/backBtn"));

  // The player can graduate without having beaten the other bosses.
  for (int fights = 0; fights < 5 && player.shiTuChuShiBoss == 0; ++fights) {
    ASSERT_TRUE(TapAndAgree(school + "panelForShimen/BtnList/chushiBtn"));
    ASSERT_TRUE(Tap("Pages/ShituBossPanel/fightBtn"));
    ASSERT_TRUE(Fought());
    OpenSocial("shituBtn");
  }
  // The number of mails before graduating is the base, because other mails may already lie there.
  // One more shows that something was sent.
  const size_t mails = player.mailData.size();
  ASSERT_TRUE(TapAndAgree(school + "panelForShimen/BtnList/chushiBtn"));
  EXPECT_TRUE(Hears("出师成功！"));
  EXPECT_TRUE(Until([&] { return player.mailData.size() > mails; }));
  EXPECT_FALSE(IsShown(school));
  OpenSocial("shituBtn");
  EXPECT_TRUE(IsShown(school + "shichengPanel"));
  EXPECT_TRUE(errors.empty()) << errors.front();
}

// Without a master the player can't claim what he has earned as a pupil, and he may never have
// another one.
TEST_F(BondsTest, WhatAPupilHasEarnedIsSentAfterHimWhenHeLeaves) {
  Enter(Progress::Pupil);
  OpenSocial("shituBtn");
  EXPECT_TRUE(Until([&] { return IsShown(school + "list/row(Clone)"); }));
  ASSERT_TRUE(TapAndAgree(school + "panelForShimen/BtnList/jiechuBtn"));
  // The mail is recognised by its title, as its place in the map isn't known beforehand.
  EXPECT_TRUE(Until([&] {
    return std::ranges::any_of(player.mailData,
                               [](auto& each) { return each.second->title == "未领之礼"; });
  }));
  EXPECT_TRUE(errors.empty()) << errors.front();
}

// Leads one couple from the last missing point of friendship to the wedding, on an outing and to
// the separation. The steps depend on each other: lovers need a closeness of 100, and a proposal
// needs much more affection than new lovers have.
TEST_F(BondsTest, TwoFallInLoveMarryAndTravel) {
  Enter(Progress::End);
  // A friend with 99 points is one bunch of flowers short of 100. The id and name are copied
  // below, so they stay valid however the map of friends changes later.
  const auto dear = std::ranges::find_if(
      player.friendInfoDic, [](const auto& each) { return each.second->qinmivalue == 99; });
  ASSERT_NE(dear, player.friendInfoDic.end());
  const int id = dear->first;
  const std::string name = dear->second->name;
  const auto roses = [&] { return player.ComputeInventoryNum(221, &player.daojuItemList); };
  const int before = roses();
  Visit(id);
  ASSERT_TRUE(Tap(profile + "keys/songhuaBtn"));
  EXPECT_TRUE(Hears("送花成功"));
  EXPECT_EQ(player.friendInfoDic[id]->qinmivalue, 100);
  ASSERT_TRUE(Tap(profile + "backBtn"));

  OpenSocial("fuqiBtn");
  // Without a chosen partner the request must be refused on the spot. The partner is picked right
  // after that from the dialog's list.
  ASSERT_TRUE(Tap(couple + "infoBg/lianrenBtn"));
  EXPECT_TRUE(Hears("请先选择目标！"));
  ASSERT_TRUE(Tap(couple + "infoBg/womenInfoBg/addloverBtn"));
  ASSERT_TRUE(Tap("Dialogs/ChooseLianRenPanel/list/row(Clone)/PlayerLine/keys/key1"));
  // Both requests leave before he has answered. The second then meets a couple that already
  // exists, and this must not show as an error.
  for (int taps = 0; taps < 2; ++taps) {
    ASSERT_TRUE(Tap(couple + "infoBg/lianrenBtn"));
    EXPECT_TRUE(Hears("成功发送请求！"));
  }
  ASSERT_TRUE(Later(2, [&] { return WasTold("结为恋人成功！"); }));
  Wait();
  EXPECT_FALSE(WasTold("操作失败，请稍后再试"))
      << "the second request brings no error, because he has agreed";
  const int fond = player.loverData->qingyuanValue;
  model.CTosSendGift(id, player.playerName);
  EXPECT_TRUE(Until([&] { return player.loverData->qingyuanValue == fond + 1; }));
  // After one gift the affection is still too low, so the proposal is refused. GrowFond then lifts
  // it to 999 and the same button opens the dialog.
  ASSERT_TRUE(Tap(couple + "infoBg/jinduBg/qiuhunBtn"));
  EXPECT_TRUE(Hears("情缘值太低，无法受到月老承认，结为夫妻。"));
  GrowFond();
  ASSERT_TRUE(Tap(couple + "infoBg/jinduBg/qiuhunBtn"));
  ASSERT_TRUE(Tap("Dialogs/QiuHunPanel/keys/sureBtn"));
  ASSERT_TRUE(Later(2, [&] { return WasTold("结为夫妻成功！"); }));
  // Two roses went before the wedding, with the flowers and the gift, and nine with the proposal.
  // A bag of 30 would hold 19 now. The same nine are added to the affection, which goes from 999
  // to 1008.
  EXPECT_EQ(roses(), before - 2 - 9);
  EXPECT_EQ(player.loverData->qingyuanValue, 999 + 9);

  ASSERT_TRUE(Tap(couple + "btnMenu/BtnList/qingshenBtn"));
  ASSERT_TRUE(Tap("Pages/KangLiQingShenPanel/list/youwanBtn"));
  const std::string outing = "Pages/YouWanPanel/list/row(Clone)/";
  ASSERT_TRUE(Tap(outing + "btn"));
  EXPECT_TRUE(Hears("发送游玩邀请成功"));
  ASSERT_TRUE(Later(2, [&] { return WasTold("你和" + name + "开始游玩"); }));
  // The page shows the time in hours, so 1800 seconds must read as 0.5. The text is compared only
  // up to that digit.
  LetPass(1800);
  EXPECT_TRUE(Until([&] { return TextOf(outing + "youwanTime").starts_with("历时：0.5"); }))
      << TextOf(outing + "youwanTime");
  EXPECT_EQ(TextOf(outing + "btn/Text"), "结束游玩");
  const int coins = player.loverData->money;
  // Together with the half hour above this makes 3690 seconds. The last ten are put on the clock
  // directly before the connection is cut, so the news of the end has to reach the player after he
  // has logged in again.
  LetPass(1900 - 10);
  later += 10;
  LoseAnswer();
  ASSERT_TRUE(Later(3, [&] { return WasTold("游玩《镜湖》地图已结束，奖励已下发"); }));
  EXPECT_GT(player.loverData->money, coins);
  Tap("Pages/YouWanPanel/closeBtn");
  ASSERT_TRUE(Tap("Pages/KangLiQingShenPanel/list/events"));
  EXPECT_NE(TextOf("Details/HelpPanel/Bg/Scroll View/Viewport/Text")
                .find(name + "和你在《镜湖》地图完成了游玩"),
            std::string::npos);
  Tap("Details/HelpPanel/sureBtn");

  // Nothing of what the two had is left for his next partner.
  Tap("Pages/KangLiQingShenPanel/closeBtn");
  // The shared bag must hold something first. Otherwise the check that it is empty after the
  // separation would prove nothing.
  ASSERT_FALSE(player.itemInfoMap.empty());
  ASSERT_TRUE(TapAndAgree(couple + "btnMenu/BtnList/jiechuBtn"));
  EXPECT_TRUE(Hears("解除成功！"));
  EXPECT_TRUE(player.itemInfoMap.empty());
  EXPECT_TRUE(player.kangLiInfo.empty());
  EXPECT_TRUE(errors.empty()) << errors.front();
}

// Covers what a simple wedding leaves open: the costly ceremony afterwards, the shared bag and the
// hope for a child.
TEST_F(BondsTest, ACoupleHoldsTheBigWeddingLaterAndHopesForAChild) {
  // The callback edits the stored wife before she logs in. She must not be expecting yet, and the
  // extra rate is raised so that the check at the end doesn't hang on luck.
  Enter(Progress::Wife, [](::Player& wife) {
    auto& bond = wife.Of<LoverData>();
    bond.huaiYunInfo = {};
    bond.huaiYunExtraRate = 100;
  });
  constexpr int bunch = 30119, dew = 30111;
  OpenSocial("fuqiBtn");
  ASSERT_TRUE(Tap(couple + "btnMenu/BtnList/bubanBtn"));
  EXPECT_TRUE(Hears("玫瑰花不足"));
  // The ceremony takes 999 roses. 111 bunches give that many if a bunch holds nine: 111 times 9 is
  // 999. The exact price is checked below against the number counted after buying.
  model.CTosShopBuy(bunch, 111, 0);
  EXPECT_TRUE(Until([&] { return player.ComputeInventoryNum(221) >= 999; }));
  const int roses = player.ComputeInventoryNum(221);
  ASSERT_TRUE(TapAndAgree(couple + "btnMenu/BtnList/bubanBtn"));
  ASSERT_TRUE(Later(2, [&] { return WasTold("结为夫妻成功！"); }));
  EXPECT_EQ(player.ComputeInventoryNum(221), roses - 999);
  Wait();
  // Plain Tap, because the refusal comes without a question. The same holds for the second tap on
  // dongfangBtn further down.
  ASSERT_TRUE(Tap(couple + "btnMenu/BtnList/bubanBtn"));
  EXPECT_TRUE(Hears("你们已经是豪华婚礼了，无需补办！"));

  const int before = player.itemInfoMap[1003]->count;
  model.CTosShopBuy(dew, 1, 0);
  EXPECT_TRUE(Until([&] { return player.itemInfoMap[1003]->count > before; }))
      << "the bought item goes into the couple's shared bag";

  ASSERT_TRUE(Tap(couple + "btnMenu/BtnList/qingshenBtn"));
  ASSERT_TRUE(TapAndAgree("Pages/KangLiQingShenPanel/list/dongfangBtn"));
  ASSERT_TRUE(Later(2, [&] { return player.loverData->fuQiShiwuID > 0; }));
  Wait();
  ASSERT_TRUE(Tap("Pages/KangLiQingShenPanel/list/dongfangBtn"));
  EXPECT_TRUE(Hears("当前正在行夫妻之礼"));
  // A player who agrees to an outing too late isn't told that it begins.
  constexpr int lake = 1101;
  model.CTosAnswerStartFuQiShiWu(player.GetMarryTargetID(), lake, player.playerName, true);
  EXPECT_TRUE(Hears("操作失败，请稍后再试"));
  Wait();
  EXPECT_EQ(std::ranges::count_if(toasts, [](auto& toast) { return toast.ends_with("开始游玩"); }),
            0);
  // The rite lasts up to an hour, so the clock moves by 3600 seconds. The pregnancy is recorded by
  // the server even before the doctor has been asked.
  ASSERT_TRUE(Later(3600, [&] { return WasTold("夫妻之礼事务完成，请找神医问诊，查看是否怀孕"); }));
  EXPECT_TRUE(player.loverData->huaiYunInfo);
  EXPECT_TRUE(errors.empty()) << errors.front();
}

// Takes the wife through ten steps of a birth, with one deliberate mistake, a lost connection and
// a husband whom the server plays. Afterwards the child is collected and raised.
TEST_F(BondsTest, AWifeBringsAChildIntoTheWorld) {
  Enter(Progress::Wife);
  const std::string page = hub + "shengchan/", key = page + "charge/xuliBtn";
  // Reads the step anew at each call. Don't keep a reference to huaiYunInfo instead, as updates
  // from the server may replace it.
  const auto step = [&] { return player.loverData->huaiYunInfo->shengChanActionIndex; };
  // Holds the button until the bar has come to that zone.
  const auto charge = [&](int zone) {
    // Press and Release are separate, because the bar fills while the button is held. The value is
    // judged by CheckInArea, the function that ChargeTest checks below, and the release follows as
    // soon as the wanted zone is reached.
    stage.pointer.Press(stage.Root().At(key).ScreenRect().Center());
    const auto* bar = stage.Root().At(page + "charge/jinduSli").Get<Gauge>();
    EXPECT_TRUE(Until([&] { return XuLiButton::CheckInArea(bar->Value()) == zone; }));
    stage.pointer.Release();
    Wait();
  };
  OpenSocial("fuqiBtn");
  ASSERT_TRUE(Tap(couple + "btnMenu/BtnList/huaitaiBtn"));
  ASSERT_TRUE(TapAndAgree(hub + "shenyi/keys/Btn01"));
  EXPECT_TRUE(Hears("问诊成功"));
  EXPECT_EQ(TextOf(hub + "shenyi/infoBg/Text01"), "是否怀孕：是");
  ASSERT_TRUE(Tap(hub + "menu/shengchanBtn"));
  ASSERT_TRUE(TapAndAgree(page + "wenpoBg/jihuoBtn"));
  EXPECT_TRUE(Hears("有了稳婆的帮助，您的难产概率会大大减少"));
  ASSERT_TRUE(TapAndAgree(page + "startBtn"));
  ASSERT_TRUE(Until([&] { return step() == 0; }));
  Wait();
  EXPECT_EQ(TextOf(page + "wenpoBg/wenpoText"), "第1步，请在60秒内，蓄力：第一段");
  ASSERT_TRUE(Tap(hub + "closeBtn"));
  EXPECT_TRUE(Hears("请勿离开，需生育结束方可离开！"));

  const int strength = player.loverData->huaiYunInfo->maleTiLiValue;
  // The first step asks for zone 1, so zone 2 is a mistake on purpose. It costs strength and the
  // step has to be done from its beginning.
  charge(2);
  EXPECT_TRUE(Hears("操作失败，请重新从头操作！"));
  EXPECT_LT(player.loverData->huaiYunInfo->maleTiLiValue, strength);
  ASSERT_TRUE(EnterGame(*server)) << "the husband also helps after a lost connection";
  ASSERT_TRUE(Later(5, [&] { return WasTold("你的丈夫给你递一条毛巾"); }));
  // The index counts finished steps from 0, while the table's rows start at 1, hence now + 1. At
  // index 0 the zones of row 1 are played, at 9 those of row 10. The ASSERT in the body ends the
  // test if a step doesn't advance, so the loop can't run forever.
  while (step() < 10) {
    const int now = step();
    for (const int zone : tables->huaiyunActionData[now + 1].womanAction) {
      Panel::UpdateAll();  // as after a lost connection
      charge(zone);
    }
    ASSERT_TRUE(Until([&] { return step() > now; })) << now;
    Wait();
  }
  EXPECT_TRUE(Hears("恭喜你们，生育完成，请收取宝宝！"));
  ASSERT_TRUE(Tap(hub + "menu/shenyiBtn") && Tap(hub + "shenyi/keys/Btn01"));
  EXPECT_TRUE(Hears("二位已有子女，无须再问诊"));
  // The button already refuses a couple with a child. The message is sent past the page to see
  // that the server refuses it too and takes no money.
  const int64_t purse = player.coin;
  model.CTosHuaiYunShenQiCheck(Examination::Look);
  EXPECT_TRUE(Hears("操作失败，请稍后再试")) << "the server refuses the examination, too";
  EXPECT_GE(player.coin, purse) << "his fights may have paid him meanwhile";
  // After the birth the button that started it hands over the child and closes the page.
  ASSERT_TRUE(Tap(hub + "menu/shengchanBtn") && Tap(page + "startBtn"));
  EXPECT_TRUE(Hears("领取成功，请前往子女界面查看子女！"));
  EXPECT_FALSE(IsShown(hub));

  LetPass(3600);
  OpenSocial("ernvBtn");
  EXPECT_EQ(TextOf("Pages/ZiNvPanel/facts/Text03"), "年龄：2岁");
  // Raising a talent uses up an item, so the server gives her one first. The tap must then add
  // exactly 1 to the first talent.
  server->WithPlayer(player.actorID,
                     [](::Visit& visit) { visit.Give({{.id = 1001, .count = 1}}); });
  Wait();
  const std::string culture = "Pages/ZiNvPanel/culture/";
  Tap("Pages/ZiNvPanel/menu/cultureBtn");
  const int talent = player.children->proValues.at(0);
  ASSERT_TRUE(Tap(culture + "keys/peiyangBtn"));
  EXPECT_TRUE(Hears("捕捉术天赋+1"));
  EXPECT_EQ(player.children->proValues.at(0), talent + 1);
  EXPECT_TRUE(errors.empty()) << errors.front();
}

// A boss that was beaten is alive again in the morning, and an open page shows this.
TEST_F(BondsTest, BossesAreBackWithTheDayOnAnOpenPage) {
  Enter(Progress::Wife);
  const std::string page = "Pages/FuqiBossPanel/", hp = page + "BossHp/BossCard/hpText";
  // Opens the page from the couple's panel each time, because a fight leads away from it.
  const auto look = [&] {
    MyLauncher::Show("FuQiPanel");
    return Tap(couple + "btnMenu/BtnList/tongxinsuoBtn") && Until([&] { return IsShown(page); });
  };
  ASSERT_TRUE(look());
  const std::string whole = TextOf(hp);
  ASSERT_TRUE(Tap(page + "atkBtn"));
  ASSERT_TRUE(Fought());
  ASSERT_TRUE(look());
  EXPECT_NE(TextOf(hp), whole);
  // Nothing reopens the page from here on, so the text can return to full hit points only if the
  // page redraws itself.
  LetPass(6 * 3600);
  EXPECT_TRUE(Until([&] { return TextOf(hp) == whole; })) << TextOf(hp);
  EXPECT_TRUE(errors.empty()) << errors.front();
}

// The husband's side of the birth, with a wife whom the server plays. He has to hand her the thing
// that the current step names.
TEST_F(BondsTest, AHusbandHandsHisWifeWhatSheNeeds) {
  Enter(Progress::Husband);
  const std::string page = hub + "peichan/";
  ASSERT_TRUE(Later(6, [&] { return IsShown(page); }))
      << "the page opens wherever he is, because she needs him";
  Wait();
  ASSERT_TRUE(TapAndAgree(page + "wenpoBg/jihuoBtn"));
  EXPECT_TRUE(Hears("有了稳婆的帮助，您的妻子难产概率会大大减少"));
  Wait();
  EXPECT_EQ(TextOf(page + "wenpoBg/wenpoText"), "你的妻子进行到了第1步，请递一条毛巾给你的妻子");
  // Read before the wrong gift. The final text must show exactly ten more, so the mistake has cost
  // nothing: 90 would become 100, not less.
  const int strength = player.loverData->huaiYunInfo->maleTiLiValue;
  ASSERT_TRUE(TapAndAgree(page + "gifts/Btn02"));
  EXPECT_TRUE(Hears("操作失败，请重新操作！"));
  ASSERT_TRUE(TapAndAgree(page + "gifts/Btn01"));
  EXPECT_TRUE(Hears("女方体力值+10"));
  EXPECT_EQ(TextOf(page + "MouSlider/Text"), fmt::format("母亲体力值：{}", strength + 10));
  EXPECT_EQ(TextOf(page + "wenpoBg/wenpoText"), "已经送到，请等妻子用力");
  // His gift alone doesn't finish the step. The wife still has to push, which takes her some
  // seconds of the server's clock.
  ASSERT_TRUE(Later(11, [&] { return player.loverData->huaiYunInfo->shengChanActionIndex == 1; }))
      << "the birth goes on";
  EXPECT_TRUE(errors.empty()) << errors.front();
}

TEST_F(BondsTest, AHusbandHearsThatHisHelpHasReachedHer) {
  Enter(Progress::Husband);
  const std::string page = hub + "peichan/";
  ASSERT_TRUE(Later(6, [&] { return IsShown(page); }));
  Wait();
  ASSERT_TRUE(Tap(page + "gifts/Btn01"));
  // The tap on the question's button is sent and the connection breaks before the answer. Clearing
  // the toasts afterwards makes sure that the news found below came after that.
  LoseAnswerTo(sure);
  toasts.clear();
  EXPECT_TRUE(Later(2, [&] { return WasTold("女方体力值+10"); }));
  Wait();
  ASSERT_TRUE(Tap(page + "gifts/Btn01"));
  EXPECT_FALSE(IsShown(sure)) << "the towel needn't be given twice";
  // This is also true after the page was destroyed and made again.
  stage.Root().At("Pages/HuaiTaiShiYuePanel").Destroy();
  Wait();
  MyLauncher::Show("HuaiTaiShiYuePanel");
  ASSERT_TRUE(Tap(hub + "menu/peichanBtn"));
  ASSERT_TRUE(Tap(page + "gifts/Btn01"));
  EXPECT_FALSE(IsShown(sure));
}

// The connection breaks when the player has already paid the doctor.
TEST_F(BondsTest, WhatTheDoctorFoundUnheardIsShownAfterAll) {
  Enter(Progress::Husband);
  MyLauncher::Show("HuaiTaiShiYuePanel");
  Wait();
  ASSERT_TRUE(Tap(hub + "shenyi/keys/Btn01"));
  LoseAnswerTo(sure);
  // The result is still unknown right after the loss. It must appear without a second tap, and so
  // without a second payment.
  EXPECT_EQ(TextOf(hub + "shenyi/infoBg/Text01"), "是否怀孕：未知");
  EXPECT_TRUE(Later(3, [&] { return TextOf(hub + "shenyi/infoBg/Text01") == "是否怀孕：是"; }));
  // Once the player has been told, the next login doesn't repeat it.
  LetPass(15);
  toasts.clear();
  ASSERT_TRUE(EnterGame(*server));
  // The condition is true at once, so this merely moves the clock by three seconds. Together with
  // the wait it gives a repeated answer the time to arrive before its absence is checked.
  Later(3, [] { return true; });
  Wait();
  EXPECT_FALSE(WasTold("问诊成功"));
}

TEST_F(BondsTest, AWifeHearsWhatHasBecomeOfHerChild) {
  Enter(Progress::Wife);
  // Writes a birth at the given step on the server, reports the action, loses the answer and waits
  // for the news. With a strength of 1 a failed action ends in the child's death, while step 10
  // with success hands the child over.
  const auto hears = [&](int step, bool isDone, const char* news) {
    server->WithPlayer(player.actorID, [=](::Visit& visit) {
      visit.player.Of<LoverData>().huaiYunInfo =
          HuaiYunInfo{.maleTiLiValue = 1, .shengChanActionIndex = step};
    });
    Wait();
    Until([] { return Adventure::_instance->Now() == Adventure::Stage::Searching; });
    model.CTosHuaiYunShengChanAction(isDone, "");
    LoseAnswer();
    return Later(3, [=, this] { return WasTold(news); });
  };
  EXPECT_TRUE(hears(0, false, "很不幸，您的孩子在生产过程中夭折了"));
  EXPECT_TRUE(hears(10, true, "领取成功，请前往子女界面查看子女！"));
}

// The page shows the doctor's finding even if that came before the page was made.
TEST_F(BondsTest, TheDoctorTellsWhoeverOpensHisPageLater) {
  Enter(Progress::Husband);
  server->WithPlayer(player.userID, [](::Visit& visit) {
    // The finding is pushed while its page doesn't exist. The client has to keep it until the page
    // is made.
    visit.Push(TocHuaiYunShenQiCheck{.index = Examination::Look, .isSuccess = true});
  });
  ASSERT_TRUE(Hears("问诊成功"));
  MyLauncher::Show("HuaiTaiShiYuePanel");
  EXPECT_EQ(TextOf(hub + "shenyi/infoBg/Text01"), "是否怀孕：是");
}

TEST_F(BondsTest, ASkyThatWasSeenByNobodyIsShownAfterAll) {
  Enter(Progress::Middle);
  const int dear = std::ranges::find_if(player.friendInfoDic, [](const auto& each) {
                     return each.second->qinmivalue == 99;
                   })->first;
  // The friend answers these words with an invitation of her own, and that raises the question
  // which the test agrees to.
  model.CTosTextInfos(VQTEXTINFOTYPE_PRIVATE, "今晚观星？", dear, 0, false, {});
  Wait();
  ASSERT_TRUE(Later(2, [&] { return IsShown(sure); }));
  Wait();
  LoseAnswerTo(sure);
  ASSERT_TRUE(EnterGame(*server))
      << "the connection breaks again before the server can repeat the answer";
  // Right after the login the sky is still closed. It may open only when the server repeats its
  // answer, within the three seconds added below.
  EXPECT_FALSE(IsShown("Dialogs/GuanXingPanel"));
  EXPECT_TRUE(Later(3, [&] { return IsShown("Dialogs/GuanXingPanel"); }));
}

TEST_F(BondsTest, ALessonThatNobodyHeardOfCountsAmongTheOthers) {
  Enter(Progress::Pupil);
  MyLauncher::Show("ShiTuPanel");
  MyLauncher::Show("ShouyePanel");
  Wait();
  const std::string worth = "texts/noteText";
  // Looks through the rows for one whose text begins with that value, since the player's place in
  // the list isn't fixed. The lesson is worth ten, so 200 must become 210 although its answer was
  // lost.
  const auto isLearned = [&](const char* value) {
    return std::ranges::any_of(RowsOf(school + "list"), [&](const std::string& row) {
      return TextOf(row + "/PlayerLine/" + worth).starts_with(std::string("师徒值：") + value);
    });
  };
  ASSERT_TRUE(isLearned("200"));
  LoseAnswerTo("Dialogs/ShouyePanel/qiandaoBtn");
  EXPECT_TRUE(Until([&] { return isLearned("210"); }));
}

// The page of the birth can't be closed before the child is born. In a ruin it would keep the
// player from moving.
TEST_F(BondsTest, AHusbandInARuinIsOnlyCalled) {
  Enter(Progress::Husband);
  // Puts him into a ruin on the client's side before the six seconds pass in which the page would
  // open elsewhere.
  player.TilePlayerPosInfo.enterYiJiID = 1001;
  later += 6;
  EXPECT_TRUE(Hears("您的妻子正在生产，请尽快回城陪产！"));
  Wait();
  EXPECT_FALSE(IsShown(hub));
}

TEST_F(BondsTest, AHusbandMayLeaveDuringTheBirth) {
  Enter(Progress::Husband);
  ASSERT_TRUE(Later(6, [&] { return IsShown(hub); }));
  // He leaves the page by opening his bag. The reminder 41 seconds later must be a toast and not
  // bring the page back.
  ASSERT_TRUE(Tap("Bars/MenuBtn/PackageBtn"));
  later += 41;
  EXPECT_TRUE(Hears("您的妻子正在生产，请尽快陪产！"));
  Wait();
  EXPECT_FALSE(IsShown(hub));
}

TEST_F(BondsTest, TwoWatchTheStarsToTheEndOfTheVerse) {
  Enter(Progress::End);
  const std::string tower = "Dialogs/GuanXingYaoQingPanel/", sky = "Dialogs/GuanXingPanel/";
  MyLauncher::Show("WorldMapPanel");
  Wait();
  ASSERT_TRUE(Tap("Pages/WorldMapPanel/view/map/castles/18"));
  // Empty, one digit short and one letter too many. In the dismissal test above, a number of seven
  // digits gets past the check of its form.
  for (const char* wrong : {"", "123456", "1234567a"}) {
    Write(tower + "InputField", wrong);
    ASSERT_TRUE(Tap(tower + "sureBtn"));
    EXPECT_TRUE(Hears("请输入正确的数字ID")) << wrong;
  }
  ASSERT_TRUE(Tap(tower + "modes/tog2"));
  ASSERT_TRUE(Tap(tower + "yaoqingBtn"));
  const std::string friends = "Dialogs/HaoYouYaoQingPanel/list";
  ASSERT_TRUE(Until([&] { return IsShown(friends); }));
  Wait();
  ASSERT_TRUE(Tap(RowsOf(friends).at(1) + "/PlayerLine/keys/key1"));
  ASSERT_TRUE(Tap(tower + "sureBtn"));
  EXPECT_TRUE(Hears("发送邀请成功"));
  // The sand is counted before the friend agrees. Six are taken by the time the sky opens, and the
  // tower's own text must show the same remainder at the end.
  const int sand = player.ComputeInventoryNum(439);
  ASSERT_TRUE(Later(3, [&] { return IsShown(sky); }));
  EXPECT_EQ(player.ComputeInventoryNum(439), sand - 6);
  // The way back appears only after the verse has run to its end, so it is first seen to be
  // missing and then waited for.
  EXPECT_FALSE(IsShown(sky + "backBtn"));
  ASSERT_TRUE(Until([&] { return IsShown(sky + "backBtn"); }));
  EXPECT_TRUE(IsShown(sky + "sky/pattern6"));
  EXPECT_NE(TextOf(sky + "Text_desc").find("更不会再次逃避。"), std::string::npos);
  toasts.clear();
  Wait();
  ASSERT_TRUE(Tap(sky + "backBtn"));
  EXPECT_TRUE(std::ranges::any_of(
      toasts, [](const std::string& toast) { return toast.find("获得") != toast.npos; }));
  EXPECT_FALSE(IsShown(sky));
  EXPECT_NE(TextOf(tower + "sand").find(fmt::format("：{}　", sand - 6)), std::string::npos);
  EXPECT_TRUE(errors.empty()) << errors.front();
}

// The computer's players also ask for a bond themselves, when the player writes certain words to
// them.
TEST_F(BondsTest, APrivateWordMakesTheOthersAsk) {
  Enter(Progress::Middle);
  bool isCutOff = true;  // cuts the connection once, before the answer comes
  // Sends the words, waits for the question that they provoke and agrees to it. exchange returns
  // true for the first call alone, so the connection is cut once and the other requests run
  // undisturbed.
  const auto tell = [&](int id, const char* words) {
    model.CTosTextInfos(VQTEXTINFOTYPE_PRIVATE, words, id, 0, false, {});
    if (std::exchange(isCutOff, false)) LoseAnswer();
    Wait();
    ASSERT_TRUE(Later(2, [&] { return IsShown(sure); })) << words;
    Wait();
    ASSERT_TRUE(Tap(sure));
  };
  OpenSocial("shituBtn");
  EXPECT_TRUE(IsShown(school + "none"));
  tell(IdOf("殷七娘"), "可否收徒？");
  EXPECT_TRUE(Hears("恭喜你，成为了 殷七娘 的弟子！"));
  EXPECT_TRUE(Until([&] { return IsShown(school + "list/row(Clone)"); }))
      << "he is in the list of pupils";
  EXPECT_FALSE(IsShown(school + "none"));
  const int dear = std::ranges::find_if(player.friendInfoDic, [](const auto& each) {
                     return each.second->qinmivalue == 99;
                   })->first;
  tell(dear, "不如来求婚吧");
  EXPECT_TRUE(Hears("结为恋人成功！"));
  // The same words bring a different offer depending on the bond: first to be lovers, then, with
  // enough affection, to marry. Without this step the second offer would lack its condition.
  GrowFond();
  tell(dear, "不如来求婚吧");
  EXPECT_TRUE(Hears("结为夫妻成功！"));
  tell(dear, "去游玩吗");
  EXPECT_TRUE(Until([&] { return player.loverData->fuQiShiwuID > 0; }));
  tell(dear, "挂一把同心锁");
  EXPECT_TRUE(Hears("同心锁挂锁成功"));
  EXPECT_EQ(player.loverData->tongXinSuoMapID, player.mapID);
  tell(dear, "今晚观星？");
  EXPECT_TRUE(Until([&] { return IsShown("Dialogs/GuanXingPanel"); }));
  EXPECT_TRUE(errors.empty()) << errors.front();
}

// 58 of 314 is exactly the first border, about 0.185, and already counts as zone 2, while 0.1 is
// still zone 1. A full bar gives 0, which is no zone at all, so holding the button to the end
// never succeeds.
TEST(ChargeTest, ABorderBelongsToTheZoneAboveIt) {
  for (const auto& [part, zone] :
       {std::pair{0.0f, 1}, {0.1f, 1}, {58 / 314.0f, 2}, {0.5f, 4}, {0.99f, 7}, {1.0f, 0}})
    EXPECT_EQ(XuLiButton::CheckInArea(part), zone) << part;
}

using BondsServer = ServerTest;

// Checks that a poem outlasts the daily renewal of the counts until it is read. The server's clock
// is a local variable here, so hours and days pass at once.
TEST_F(BondsServer, APoemFoundOnAnOutingIsKeptUntilItIsRead) {
  time_t now = 1700000000;
  server.now = [&now] { return now; };
  const int32_t actorID = Find<TocEnterGame>(Enter(1, Progress::Beginner))->Info->ActorID;
  // Moving the clock alone does nothing. The heartbeat makes the server catch up with what has
  // become due.
  const auto wait = [&](int seconds) {
    now += seconds;
    Answers(TosHeartBeat{});
  };
  server.WithPlayer(actorID, [&](Visit& visit) {
    // The assignment replaces the whole bond, so womenID has to be set after it. The counts then
    // start at 3 for each row of the table.
    BondOf(visit.player) = {.relaTionLv = Couple::Lovers,
                            .manID = server.Others()[0].role->ActorID};
    BondOf(visit.player).womenID = actorID;
    for (const auto [id, row] : tables.kangliData)
      BondOf(visit.player).kangLiInfos.push_back({.id = id, .count = 3});
  });
  constexpr int32_t outing = 1101, firstPoem = 1201, lastPoem = 1204, hour = 3600;
  int32_t found = 0, times = 0;
  // Finding a poem is a matter of luck, so up to 50 outings are made. The count of the outing is
  // put back to 3 each time, or the daily limit would soon forbid the next one.
  for (int i = 0; i < 50 && !found; ++i) {
    server.WithPlayer(actorID, [&](Visit& visit) {
      ::Find(BondOf(visit.player).kangLiInfos, &KangLiInfo::id, outing).count = 3;
    });
    Answers(TosRequestStartFuQiShiWu{.reqName = "", .shiwuID = outing});
    wait(2);
    wait(hour);
    server.WithPlayer(actorID, [&](Visit& visit) {
      for (KangLiInfo& poem : BondOf(visit.player).kangLiInfos)
        if (poem.id >= firstPoem && poem.id <= lastPoem && poem.count > 3) {
          found = poem.id;
          times = poem.count -= 3;  // as if he had read it three times, which is the limit of a day
        }
    });
  }
  ASSERT_TRUE(found);
  wait(24 * hour);
  server.WithPlayer(actorID, [&](Visit& visit) {
    // A new day gives three to each activity. The poem found keeps its remainder on top, 3 + 1 = 4
    // in that example, and the others are back at plain 3.
    for (const KangLiInfo& activity : BondOf(visit.player).kangLiInfos)
      EXPECT_EQ(activity.count, activity.id == found ? 3 + times : 3);
  });
}

// The same agreement is sent twice. The first is followed by an answer, the second by an error
// code and no answer, so one call can't open the sky twice.
TEST_F(BondsServer, ACallToTheStarsIsFollowedOnce) {
  Enter(1, Progress::Beginner);
  const TosResponseInviteGuanXing agrees{.type = 4,
                                         .key = "",
                                         .sendKey = KeyOf(server, server.Others()[0]),
                                         .name = "",
                                         .sendName = "",
                                         .agree = true,
                                         .reqID = 7};
  EXPECT_TRUE(Find<TocResponseInviteGuanXing>(Answers(agrees)));
  const auto again = Answers(agrees);
  EXPECT_TRUE(Find<TocErrCode>(again));
  EXPECT_FALSE(Find<TocResponseInviteGuanXing>(again));
}

}  // namespace
