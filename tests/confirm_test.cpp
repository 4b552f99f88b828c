/*
 * Drives the game's confirmation dialogs as a player would and compares what comes out of them. A
 * case opens a question by its key, with a Question that holds the data for that key, and taps a
 * button by its path in the scene. It then checks the request as text from Sent(), the last toast,
 * and whether the dialog is still open. The cases of one test share the player, the scene and the
 * toasts, so what an earlier case leaves behind can reach a later one. The last test does the same
 * for the window in which a count is chosen.
 */
#include <fmt/format.h>

#include "app/features.h"
#include "features/bosses/bosses.h"
#include "features/items/items.h"
#include "features/skills/skills.h"
#include "features/trade/trade.h"
#include "heard.h"
#include "player/CharacterData.h"
#include "player/records/YiJiTeamData.h"
#include "protocol/bag.h"
#include "protocol/castle.h"
#include "protocol/contest.h"
#include "protocol/friends.h"
#include "protocol/gearwork.h"
#include "protocol/marriage.h"
#include "protocol/partner.h"
#include "protocol/treasure.h"
#include "protocol/welfare.h"
#include "ui/MyLauncher.h"
#include "ui/SureDealPanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/WindowDialogueData.h"

using namespace GameServerMessage;

namespace {

// Gives the player a main character, whose index 11 comes back in requests such as SkillReset 11
// 1. The questions and features must be registered before a test opens a dialog by its key.
class ConfirmTest : public HeardTest {
 protected:
  ConfirmTest() {
    AddSkillQuestions();
    player.character01 = std::make_shared<CharacterData>();
    player.character01->index = 11;
    RegisterFeatures();
  }

  bool TapSure() { return Tap("Questions/SureDialoguePanel/keys/sureBtn"); }
  bool IsAsking() { return IsShown("Questions/SureDialoguePanel"); }
};

// A player who has all that the buttons ask for.
class RichConfirmTest : public ConfirmTest {
 protected:
  // Many of these numbers come back in the expected requests, so a change here needs one there:
  // mapID 1001, fuQiShiwuID 1106, teamID 8 and the indexes of the items, for example.
  RichConfirmTest() {
    main.SetGameServerTime(10'000);
    player.actorID = 5;
    player.playerName = "云舟";
    player.mapID = 1001;
    player.diamond = 1000;
    player.wencaiValue = 500;
    player.lianhuaValue = 1500;
    player.jingjieCurrentXiuwei = 200'000;
    player.linggenLv = 1;
    player.linggenExp = 1'000'000'000;
    player.inventoryNumMax = 48;
    for (const int stone : {96, 198, 199, 200, 215, 216, 222, 223, 224, 415}) Give(stone, 100);
    player.loverData = std::make_shared<LoverData>();
    // The player is actor 5 and so the man of the couple, which makes 6 the partner. Requests
    // about the partner, such as RequestGuaTongXinSuo, must therefore carry 6.
    player.loverData->manID = 5;
    player.loverData->womenID = 6;
    player.loverData->fuQiShiwuID = 1106;
    player.loverData->huaiYunInfo = HuaiYunInfo();
    player.multipleInstanceTeamData = std::make_shared<YiJiTeamData>();
    player.multipleInstanceTeamData->teamID = 8;

    // The items keep plain pointers to the rows declared below. The rows come before the items in
    // the class, so they are destroyed after them.
    piece->invetory = &row;
    piece->index = 77;
    piece->count = 3;
    piece->strengthLevel = 40;
    piece->strengthMax = 40;
    part->invetory = &partRow;
    part->index = 78;
    part->strengthLevel = 1;
    wearer->index = 12;
    wearer->config = &tables->characterLocalInfo[102];
  }

  Inventory row{.id = 5000, .name = "青锋剑", .InventoryType = InventoryType::Equip, .quality = 6};
  Inventory partRow{.id = 5001, .InventoryType = InventoryType::MagicWeaponPart};
  Shared<InventoryItem> piece = std::make_shared<InventoryItem>(),
                        part = std::make_shared<InventoryItem>();
  Shared<CharacterData> wearer = std::make_shared<CharacterData>();
};

// Each case taps the sure button of one key and expects a single request. The cases run in order
// on the same player and the same items, so whatever one case changes is still changed in the
// next.
TEST_F(RichConfirmTest, WhatTheButtonsSend) {
  TocShouTuRequest pupil;
  pupil.tudiID = 3;
  pupil.shifuID = 4;
  struct {
    const char* key;
    Question about;
    const char* sent;
    bool staysOpen = false;
  } cases[] = {
      {"kuochongbeibao", {}, "AddInventory 6"},
      {"kuochongcangku", {}, "CangKuOp 3 0 VQPACKAGETYPE_BAOSHI"},
      {"daojuSell", {.it = piece}, "SellEquip { 77 3 }"},
      {"jianbaoshuaxinquan", {.it = piece}, "UsePackageItem VQPACKAGETYPE_ITEM 77 5000 1"},
      {"usejianbaoquan", {}, "UsePackageItem VQPACKAGETYPE_ITEM 1 96 1"},
      {"xiajia", {.index = 9}, "PullOffJiShouItem 9"},
      {"jiesuan", {.index = 9}, "JieSuanJiShouItem 9"},
      {"yuekaduihuan", {.parama = 3}, "YueKaReward 3"},
      {"yijianjianbao", {.parama = 2}, "DuShi 2 VQDuShiKeZhan_TenTimes 1"},
      {"zhuxiao", {}, "ExitGame", true},
      {"cuilianguiyuan",
       {.it = piece, .character = wearer},
       "EquipOp 77 VQEQUIPOPPTYPE_GUIYUAN 12"},
      {"cuilianguiyuan", {.it = part}, "MagicWeaponOp 78 VQMAGICWEAPONOPTYPE_PEIJIANGUIYUAN"},
      {"equipFenjie", {.it = piece}, "EquipOp 77 VQEQUIPOPPTYPE_FENJIE"},
      {"qianmingtupo", {.it = piece}, "EquipOp 77 VQEQUIPOPPTYPE_QIANMING 1"},
      {"dakong", {.it = piece}, "EquipOp 77 VQEQUIPOPPTYPE_XIANLIAN 3"},
      {"zhuangbeigaizao", {.args = {8, 9}, .it = piece}, "EquipOp 77 VQEQUIPOPPTYPE_GUIYUAN 1 8 9"},
      {"jiefeng", {.it = piece}, "SpecialEquipOp 77 4"},
      {"chongzhuzhuijia", {.it = piece}, "SpecialEquipOp 77 6"},
      {"zhurulinghun", {.it = piece}, "SpecialEquipOp 77 8"},
      {"dianhua", {.it = piece}, "SpecialEquipOp 77 7"},
      {"shuaxinequ", {}, "RefreshDaZao"},
      {"fubenEquipDazao", {}, "DaZaoFuBenEquip", true},
      {"fabaofuke",
       {.parama = 4, .it = part},
       "MagicWeaponOp 78 VQMAGICWEAPONOPTYPE_PEIJIANCHONGZHU 4"},
      {"fabaofenjie", {.it = part}, "MagicWeaponOp 78 VQMAGICWEAPONOPTYPE_FENJIE 5001"},
      {"peiJianfenjie", {.it = part}, "MagicWeaponOp 78 VQMAGICWEAPONOPTYPE_PEIJIANFENJIE 5001"},
      {"chongzhiSkill", {.parama = 1}, "SkillReset 11 1"},
      {"chongzhitianshu", {}, "SkillReset 11 2"},
      {"dingzhishentong", {.parama = 2, .args = {7, 8}}, "ShenTongDingZhiGuiJieIds 2 7 8"},
      {"guijie", {}, "ShenTongGuiJie 12"},
      {"SureGuiJie", {}, "NewShenTongGuiJie 12"},
      {"tupofashen", {.parama = 3}, "FaShenOp 3 3"},
      {"tupolinggen", {}, "LingGenOp 2 0"},
      {"changeDongfuState", {.parama = 1}, "DongFuFinish 1"},
      {"rumengJiasu", {.parama = 1}, "DongFuQuick 1"},
      {"dongfudunwu", {}, "DongfuDunWu"},
      {"chengxianresult", {.parama = 1}, "DuJieDeal 1 102"},
      {"SelfBossTimesAdd", {}, "BuySingleBossTimes", true},
      {"tianyantong", {}, "ActorMultipleInstanceBossData 14002 true true"},
      {"yijiBuy", {.parama = 4}, "BuyFuBenTimes 4 1"},
      {"leaveYiJiTanXianTeam", {}, R"(MultipleInstanceTeamOp 8 VQTeamOpTYPE_LEAVE true "0_5" 4 1)"},
      {"GetEYun", {.parama = 4}, "CastleNpcOP 10 4"},
      {"ninglianxiuwei", {.args = {4, 1}}, "CastleNpcOP 3 4"},
      {"ninglianxiuwei", {.args = {4, 2}}, "CastleNpcOP 9 4"},
      {"jingxueninglian", {.parama = 4}, "CastleNpcOP 7 4"},
      {"JieChuHaoyou", {.parama = 4}, "JieChuFriend 4"},
      {"shoutuYaoqing", {.obj = pupil}, R"(ShouTuAnswer 3 4 "云舟" "" true)"},
      {"jiechushitu", {.args = {3, 4}}, "JieChuShiTu 3 4"},
      {"shituChushi", {}, "ShiTuChuShi"},
      {"sureshitushouling", {}, "CreateShiTuBoss true"},
      {"JieWeiLianRen", {.parama = 4}, "AnswerMakeLoverRelation 1 4 true"},
      {"JieWeiFuQi", {.args = {4, 2}}, "AnswerMakeLoverRelation 2 4 true 2"},
      {"bubanhunli", {.parama = 6}, R"(RequestMakeLoverRelation 2 6 "云舟" 5 3)"},
      {"JieChuFuQi", {.parama = 6}, "JieChuLoverRelation 6"},
      {"tongxinsuo", {}, R"(RequestGuaTongXinSuo "云舟" 1001 6)"},
      {"qingqiuguatongxinsuo", {}, R"(AnswerGuaTongXinSuo 6 "云舟" 1001 "" true)"},
      {"fuqizhili", {.parama = 1106}, R"(RequestStartFuQiShiWu "云舟" 6 1106)"},
      {"qingqiuyouwan", {.parama = 1108}, R"(AnswerStartFuQiShiWu "云舟" 6 1108 true)"},
      {"jieshuyouwan", {}, R"(CancelFuQiShiWu "云舟" 1106 6)"},
      {"shenyiwen", {.parama = 3}, "HuaiYunShenQiCheck 3"},
      {"wenpo", {}, "HuaiYunShenQiCheck 4"},
      {"shengchan", {}, "HuaiYunShengChanAction true"},
      {"maojing", {.parama = 101}, "HuaiYunPeiChan true"},
      {"reshui", {.parama = 102}, "HuaiYunPeiChan false"},
      {"kaipilingtu", {}, "YaoYuanOP 4 0 0"},
      {"kuojianyaoyuan", {}, "YaoYuanOP 5 0 0"},
      {"chanchu", {.parama = 2}, "YaoYuanOP 7 2 1"},
      {"addspeed", {.parama = 2}, "YaoYuanOP 3 2 1"},
  };
  // The questions for guijie and SureGuiJie carry no character, yet their requests must name index
  // 12. That index comes from these pages, which are opened with the wearer, so they have to be
  // shown before the loop.
  for (const char* page : {"ShenTongPanel", "GuiJiePanel"})
    MyLauncher::BaseCreatorShow(page, wearer);
  for (const auto& [key, about, sent, staysOpen] : cases) {
    SCOPED_TRACE(key);
    // Comparing with a std::string compares the text, whereas two char pointers would be compared
    // by address. The flag stays on the shared piece: chongzhuzhuijia still runs with Closed, and
    // dianhua runs with Broken after zhurulinghun.
    if (key == std::string("jiefeng")) piece->fengYinFlag = Seal::Closed;
    if (key == std::string("zhurulinghun")) piece->fengYinFlag = Seal::Broken;
    SureDialoguePanel::Show("", "", key, about);
    Settle(0.8f);  // invitations of other players can't be answered at once
    EXPECT_TRUE(TapSure());
    EXPECT_EQ(Sent(), sent);
    EXPECT_EQ(IsAsking(), staysOpen);
    SureDialoguePanel::Instance().Hide();
  }
}

// This player lacks what the keys ask for, so no case may send a request. An empty toast stands
// for a refusal without words, and closes tells whether the question goes away or stays.
TEST_F(ConfirmTest, WhatTheButtonsRefuse) {
  const auto piece = std::make_shared<InventoryItem>();
  const Inventory row{.id = 5000, .InventoryType = InventoryType::Equip, .quality = 5};
  piece->invetory = &row;
  piece->holes = 2;
  piece->strengthLevel = 30;
  piece->chongzhuTimes = 1;
  player.rumengTimes = 9;
  player.diamond = 249;
  struct {
    const char* key;
    Question about;
    const char* toast;
    bool closes;
  } cases[] = {
      {"daojuSell", {}, "", true},
      {"equipFenjie", {.it = piece}, "", true},
      {"dakong", {.it = piece}, "打孔石不足，无法操作！", false},
      {"equipChongzhu", {.it = piece}, "淬炼等级未满，无法重铸", false},
      {"chongzhiSkill", {.parama = 3}, "参数错误", true},
      {"rumengJiasu", {.parama = 1}, "灵石不足，无法加速", true},
      {"usejianbaoquan", {}, "道具不足，无法使用！", true},
      {"jingxueninglian", {.parama = 4}, "修为不足", true},
      {"zhenEquipHuiShou", {.args = {4, 1}}, "你没有该道具", true},
      {"tongxinsuo", {}, "", false},
      {"wenpo", {}, "没有结婚", false},
  };
  for (const auto& [key, about, said, closes] : cases) {
    SCOPED_TRACE(key);
    // Without this, a case that expects no toast would find the one of the case before it, as
    // tongxinsuo would after zhenEquipHuiShou.
    toasts.clear();
    SureDialoguePanel::Show("", "", key, about);
    EXPECT_TRUE(TapSure());
    EXPECT_EQ(Sent(), "");
    EXPECT_EQ(LastToast(), said);
    // Nothing closes a dialog that stays open, so after dakong the next Show() has to replace the
    // question on the screen.
    EXPECT_EQ(IsAsking(), !closes);
  }
}

// Cancelling an invitation still sends a response, with false in it. The 7 inside 0_7 comes from
// actorID, and the 5 from the reqID of the invitation passed in obj.
TEST_F(ConfirmTest, ARefusalIsAnAnswerToo) {
  player.actorID = 7;
  player.playerName = "云舟";
  TocResqInviteGuanXing invitation;
  invitation.reqID = 5;
  SureDialoguePanel::Show("观星", "", "GuanXingYaoQing", {.obj = invitation});
  Settle(1);
  EXPECT_TRUE(Tap("Questions/SureDialoguePanel/keys/cancleBtn"));
  EXPECT_EQ(Sent(), R"(ResponseInviteGuanXing 0 "0_7" "" "云舟" "" false 5)");
}

// The first question opens a second one from its own callback, in the same place on the screen. A
// double tap would agree to both, so a question that has only just appeared must ignore taps.
TEST_F(ConfirmTest, AHurriedTapAnswersOneQuestion) {
  int agreed = 0;
  SureDialoguePanel::Show("", "叛出师门吗？",
                          {&main, [&] {
                             ++agreed;
                             SureDialoguePanel::Show("", "真的吗？", {&main, [&] { ++agreed; }});
                           }});
  stage.Frame(0.1f);
  const Vec2 key =
      stage.Root().At("Questions/SureDialoguePanel/keys/sureBtn").ScreenRect().Center();
  for (int taps = 0; taps < 2; ++taps) {
    stage.pointer.Press(key);
    stage.pointer.Release();
    stage.Frame(0.1f);
  }
  // The first press raised the count to 1 and opened the second question; the second press, 0.1
  // seconds later, must not count. After Settle() the same button works and the count becomes 2.
  EXPECT_EQ(agreed, 1);
  Settle();
  EXPECT_TRUE(TapSure());
  EXPECT_EQ(agreed, 2);

  // A quick second tap doesn't answer the next question, even if its button lies elsewhere.
  SureDealPanel::Show("tiaozhanChongZhi",
                      {&main, [&](const std::string&) {
                         SureDialoguePanel::Show("", "真的吗？", {&main, [&] { ++agreed; }});
                       }});
  Settle();
  ASSERT_TRUE(stage.pointer.Tap("Details/SureDealPanel/Button"));
  stage.Frame(0.1f);
  stage.pointer.Tap("Questions/SureDialoguePanel/keys/sureBtn");
  EXPECT_EQ(agreed, 2);
}

// While enterYiJiID is set, a question with a callback and the key kuochongbeibao must not appear,
// whereas chanchu and beiTiXiaXian still do.
TEST_F(ConfirmTest, InsideARuin) {
  player.TilePlayerPosInfo.enterYiJiID = 3;
  SureDialoguePanel::Show("", "", {&main, [] {}});
  SureDialoguePanel::Show("", "", "kuochongbeibao");
  EXPECT_FALSE(IsAsking());
  SureDialoguePanel::Show("", "", "chanchu", {.parama = 2});
  EXPECT_TRUE(IsAsking());
  // Otherwise the chanchu question would still be showing, and the last check would pass without
  // beiTiXiaXian.
  SureDialoguePanel::Instance().Hide();
  SureDialoguePanel::Show("", "", "beiTiXiaXian");
  EXPECT_TRUE(IsAsking());
}

// The text with which the panel is opened picks the request: daochanggaiming sends ModifyUserInfo,
// the other text sends DuJieDeal. The length of a name is counted in characters: 道 is one
// character but three bytes in UTF-8, so a count of bytes would accept it, and it would turn down
// 青云观 with its nine.
TEST_F(ConfirmTest, TheDojoIsNamed) {
  player.daochangName = "val";
  const std::string dialog = "Dialogs/FaZhiPanel";
  struct {
    const char *opened, *typed, *sent, *toast;
  } cases[] = {
      {"daochanggaiming", "道", "", "请输入2或3个字的道号"},
      {"daochanggaiming", "青云观", R"(ModifyUserInfo VQMODIFYUSERINFOTYPE_HEAD "青云观" 1)", ""},
      {"请赐名", "青云", R"(DuJieDeal 3 2 "青云")", ""}};
  for (const auto& [opened, typed, sent, said] : cases) {
    SCOPED_TRACE(typed);
    toasts.clear();
    model.ForgetRequests();  // the panel sends nothing while it waits for a reply
    MyLauncher::BaseCreatorShow("FaZhiPanel", opened);
    Settle(1.2f);
    stage.Root().At(dialog + "/Image/maskDescBg/#InputField").Get<TextField>()->Set(typed);
    EXPECT_TRUE(Tap(dialog + "/Image/maskDescBg/#lingzhiBtn"));
    EXPECT_EQ(Sent(), sent);
    EXPECT_EQ(LastToast(), said);
  }
  // Type 3 and id 2 repeat those of DuJieDeal 3 2, so this is the reply to the last case, whose
  // panel is still open.
  const TocDuJieDeal answer{.type = 3, .id = 2, .isSuccess = true, .daochangName = "青云"};
  EXPECT_TRUE(IsShown(dialog)) << "the dialog stays until the server has replied";
  // Hands the reply straight to the client's handler. The sub number alone picks that handler, so
  // the envelope and the object must be of the same type.
  LogicModel::FindHandler(envelopeOf<TocDuJieDeal>.sub)(model, &answer);
  EXPECT_EQ(LastToast(), "欢迎来到青云道场");
  EXPECT_FALSE(IsShown(dialog));
}

// Checks the highest count that each window offers, which follows from what the player owns.
// 250,000 coins at 100,000 an appraisal allow 2, 120 stones at 50 a fight allow 2, and 7 cards
// allow 3 merges of two cards each, with one left over.
TEST_F(ConfirmTest, HowOftenAtOnce) {
  const int card = 19;
  player.coin = 250'000;
  // One point short of two consultations at 1,500,000 each, so the count must be rounded down to
  // 1.
  player.character01->exp = 2 * 1'500'000 - 1;
  player.leftDushiTimes = 12;
  player.diamond = 120;
  Give(card, 7);
  const int lv = tables->inventory[card].lv;
  const Inventory& cardRow = tables->inventory[card];
  Give(card + 1, 7);
  const Inventory& betterRow = tables->inventory[card + 1];
  constexpr int dust = 10501;
  Give(dust, 7);
  const struct {
    QuantityOffer offer;
    const char *count, *cost;
  } cases[] = {
      {Appraisals(2), "进度：1/2", "消耗:鉴宝次数x1，金钱:10万"},
      {Appraisals(4), "", ""},
      {Consulting(), "进度：1/1", "请教:1次，消耗:经验x150万"},
      {Decomposing(betterRow), "进度：1/7", "消耗"},
      {Composing(cardRow), "进度：1/3", "消耗"},
      {Composing(tables->inventory[dust]), "进度：1/1", "消耗"},
      {FieldFights(), "进度：1/2", "消耗灵石:50，增加次数:1"},
  };
  ASSERT_EQ(lv, 1);
  for (const auto& [offer, count, cost] : cases) {
    SCOPED_TRACE(cost);
    MyLauncher::BaseCreatorShow("WindowDiloagueSlider", WindowDialogueData{"", "", "做", offer});
    Settle();
    const std::string dialog = "Details/WindowDiloagueSlider/";
    EXPECT_EQ(IsShown(dialog + "#valueText"), *count != 0);
    if (!*count) continue;
    const auto textOf = [&](const char* name) {
      return stage.Root().At(dialog + name).Get<Text>()->Get();
    };
    EXPECT_EQ(textOf("#valueText"), count);
    EXPECT_EQ(textOf("#costText").substr(0, strlen(cost)), cost);
    MyLauncher::HideUi("WindowDiloagueSlider");
  }

  int calls = 0;
  MyLauncher::BaseCreatorShow(
      "WindowDiloagueSlider",
      WindowDialogueData{"", "", "", Composing(cardRow), {&main, [&] { ++calls; }}});
  // With the count held between 1 and 3, the five taps take it from 1 to 1, 2, 3, 3 and 2. The
  // refusal below relies on its being 2.
  for (const char* key : {"#jianBtn", "#addBtn", "#addBtn", "#addBtn", "#jianBtn"})
    EXPECT_TRUE(Tap(std::string("Details/WindowDiloagueSlider/") + key));
  Panel::UpdateAll();  // a day begins
  Settle();
  // At 5,000 coins a merge, 9,999 coins pay for one but not for two. The refusal therefore also
  // shows that the update above has not set the chosen count back to 1.
  player.coin = 9'999;
  EXPECT_TRUE(Tap("Details/WindowDiloagueSlider/#sureBtn"));
  EXPECT_EQ(LastToast(), "金钱不足") << "merging twice costs 10000";
  EXPECT_FALSE(IsShown("Details/WindowDiloagueSlider"));
  MyLauncher::BaseCreatorShow("WindowDiloagueSlider",
                              WindowDialogueData{"", "", "", Decomposing(betterRow)});
  EXPECT_TRUE(Tap("Details/WindowDiloagueSlider/#sureBtn"));
  EXPECT_EQ(Sent(), fmt::format("ItemFenJie {} 1", card + 1));
  // The callback has run once although the merge was refused; the second window was given none.
  EXPECT_EQ(calls, 1);
}

}  // namespace
