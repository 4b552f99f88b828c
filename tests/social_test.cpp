/*
 * Checks what players do with each other: friendship, blocking, private and public chat, mails,
 * rankings and shared gear. SocialTest taps through the real pages against a server whose time is
 * the fixture's clock, so a test moves that clock to let other players answer, and reads the
 * results from the screen as well as from player, Talks and Chats. Several tests cut the
 * connection to see that nothing is lost or said twice. The SocialServer tests do without pages:
 * they send requests to the server and search the messages that come back.
 */
#include "features/social/social.h"

#include "engine/ScrollView.h"
#include "engine/TextField.h"
#include "features/combat/Adventure.h"
#include "features/guide/YinDaoManager.h"
#include "features/social/DragChatBtn.h"
#include "features/social/chats.h"
#include "features/social/talks.h"
#include "ingame.h"
#include "player/CharacterData.h"
#include "player/LocalCacheData.h"
#include "player/itemtexts.h"
#include "player/records/MailData.h"
#include "protocol/arts.h"
#include "protocol/bag.h"
#include "protocol/dungeon.h"
#include "protocol/friends.h"
#include "protocol/kinds.h"
#include "protocol/lines.h"
#include "protocol/operations.h"
#include "protocol/palace.h"
#include "protocol/partner.h"
#include "protocol/task.h"
#include "protocol/welfare.h"
#include "sandbox/Visit.h"
#include "sandbox/bonds/couples.h"
#include "sandbox/social/friends.h"
#include "sandbox/social/mails.h"
#include "sandbox/social/others.h"
#include "server.h"
#include "ui/BaseUI.h"

using namespace GameServerMessage;

namespace {

// Each path ends in a slash, so the tests append the name of a child directly.
const std::string friends = "Pages/HaoYouPanel/", profile = "Dialogs/ChakanInfoPanel/",
                  window = "Pages/GeRenChatPanel/", mails = "Dialogs/EmailPanel/",
                  adventure = "Ground/CombatPanel/CombatInfoBg/";

// A player among others, who all live on the stand-in server.
class SocialTest : public InGameTest {
 protected:
  SocialTest() : InGameTest(Progress::End) {
    // The lambda reads clock at each call, so a test that changes clock moves the server's time.
    // The member's initializer has run before this body, so the server doesn't see an unset time.
    server.now = [this] { return clock; };
    LocalCacheData::ReadChatCache();  // as the login does
    // These lists are static and would carry talks from the file or an earlier test into the
    // counts below.
    LocalCacheData::privateTalks.clear();
    LocalCacheData::privateTalkPhotoList.clear();
  }

  // Moves the clock forward, because other players take some seconds to answer, and waits for the
  // condition.
  bool Later(const std::function<bool()>& isSo) {
    // The clock jumps once per call, not with each try of the condition. The heartbeat gives the
    // server an occasion to send what has fallen due by then.
    clock += 5;
    model.CTosHeartBeat();
    return Until(isSo);
  }
  void Write(const std::string& input, std::string_view text) {
    stage.Root().At(input).Get<TextField>()->Set(std::string(text));
  }
  bool Press(const std::string& key) {
    // Waits for the replies even if the tap reached nothing, and returns only whether it did.
    // Tests that need a request still under way call stage.pointer.Tap instead.
    const bool isReached = stage.pointer.Tap(key);
    Wait();
    return isReached;
  }
  std::string TextOf(const std::string& path) { return stage.Root().At(path).Get<Text>()->Get(); }
  // Looks for the words in the raw text, tags included, and skips texts that are hidden by
  // themselves or by something above them. A page that is closed therefore says nothing.
  bool Says(const std::string& path, std::string_view words) {
    for (const Text* text : stage.Root().At(path).AllBelow<Text>())
      if (text->Object().IsActiveInTree() && text->Get().find(words) != std::string::npos)
        return true;
    return false;
  }
  // Opens the profile of another player, as the buttons in lists do.
  void Visit(int actorID) {
    // A failed assertion leaves just this helper; the calling test goes on. Within the fixture
    // this method also hides the global type of the same name, which is why that is written
    // ::Visit below.
    model.CTosViewOtherInfo(actorID, 1, 0);
    ASSERT_TRUE(Until([&] { return IsShown(profile + "nameText"); }));
  }
  // Taps the link in the last line of the chat that has this caption.
  bool TapLink(const std::string& box, std::string_view caption) {
    const auto texts = stage.Root().At(box).AllBelow<Text>();
    // Searches from the end, so that of several lines with the same caption the newest is taken.
    const auto link = std::find_if(texts.rbegin(), texts.rend(), [&](const Text* text) {
      return text->Object().IsActiveInTree() && text->Get().find(caption) != std::string::npos;
    });
    if (link == texts.rend()) return false;
    // The line has to be scrolled into view before its place on the screen is read, because
    // scrolling moves it.
    stage.Root().At(box + "/ChatBox/parent").Get<ScrollView>()->Reveal((*link)->Object());
    const Rect at = (*link)->Object().ScreenRect();
    // The tap goes to four fifths of the width, not to the middle, to hit a link near the end of
    // the line. A line that begins at x = 100 and is 200 wide is tapped at 260.
    stage.pointer.Press({at.min.x + at.size.x * 0.8f, at.Center().y});
    stage.pointer.Release();
    Wait();
    return true;
  }
  // Gives the model a message as if it had come over the connection. The server knows nothing of
  // it, so its own state doesn't change.
  template <class Reply>
  void Receive(Reply reply) {
    model.DoMessage({.sub = envelopeOf<Reply>.sub,
                     .schema = &Reply::schema,
                     .message = std::make_shared<Reply>(std::move(reply))});
  }
  const Player& Other(size_t place) { return server.Others().at(place); }
  static int IdOf(const Player& other) { return other.role->ActorID; }

  time_t clock = FromNoon();
};

TEST_F(SocialTest, AStrangerBecomesAFriendWhoAnswers) {
  const Player& stranger = Other(7);
  const int id = IdOf(stranger);
  MyLauncher::Show("HaoYouPanel");
  ASSERT_TRUE(Press(friends + "menuBtn/tianjiaBtn"));
  // The search takes the number of the player, and the page then shows the name that belongs to
  // it.
  Write(friends + "tianjiahaoyouPanel/search/input", std::to_string(id));
  ASSERT_TRUE(Press(friends + "tianjiahaoyouPanel/search/serchBtn"));
  EXPECT_TRUE(Says(friends + "tianjiahaoyouPanel/infoPanel", stranger.props->ActorName));
  ASSERT_TRUE(Press(friends + "tianjiahaoyouPanel/infoPanel/shenqingBtn"));
  EXPECT_EQ(LastToast(), "请求发送成功！");
  ASSERT_TRUE(Later([&] { return player.friendInfoDic.contains(id); }));
  EXPECT_EQ(LastToast(), stranger.props->ActorName + "添加你为好友！");

  Visit(id);
  // For a friend the button named chatBtn is the one that ends the friendship, while tianjiaBtn
  // opens the talk. Go by the captions, not by the names.
  EXPECT_EQ(TextOf(profile + "keys/chatBtn/Text"), "删除好友");
  ASSERT_TRUE(Press(profile + "keys/tianjiaBtn"));
  Write(window + "siliaoPanel/inputBg/InputField", "在吗，<b>道友</b>？");
  ASSERT_TRUE(Press(window + "siliaoPanel/inputBg/sendBtn"));
  EXPECT_TRUE(Says(window + "siliaoPanel/talk", "在吗"));
  // Two lines are the player's own and the answer to it. The second exchange below makes four, of
  // which just the last answer is unread, because the first two were on the screen.
  ASSERT_TRUE(Later([&] { return Talks::LinesWith(id).size() == 2; }));
  Wait();
  EXPECT_EQ(Talks::Unread(), 0) << "what is on the screen is read";
  MyLauncher::Show("TaskPanel");
  model.CTosTextInfos(VQTEXTINFOTYPE_PRIVATE, "还在吗？", id, 0, false, {});
  Wait();
  ASSERT_TRUE(Later([&] { return Talks::LinesWith(id).size() == 4; }));
  Wait();
  EXPECT_EQ(Talks::Unread(), 1) << "the page of the tasks covers the talk";
  Visit(id);
  ASSERT_TRUE(Press(profile + "keys/tianjiaBtn"));
  EXPECT_EQ(Talks::Unread(), 0);
  ASSERT_TRUE(Press(window + "backBtn")) << "it has come up again";

  // The talk and his answer are there after the next login, too.
  const int own = player.platMainID;
  // Reading the cache for another account and then for this one again replaces what is in memory,
  // so the talk below has to come from the file.
  for (const int account : {own + 1, own}) {
    player.platMainID = account;
    ASSERT_TRUE(LocalCacheData::ReadChatCache());
  }
  ASSERT_TRUE(Press("Bars/MenuBtn/CombatBtn"));
  // Drags the button into the corner, where it would be covered. The next tap reaches it only if
  // it moves back to a free place after the release.
  stage.pointer.Press(stage.Root().At("Ground/DragChatBtn/place").ScreenRect().Center());
  stage.pointer.Move({0, 0});  // where the bar below lies over it
  stage.pointer.Release();
  ASSERT_TRUE(Press("Ground/DragChatBtn/place/btn"));
  EXPECT_TRUE(Says(window + "siliaoPanel/partners", stranger.props->ActorName));
  EXPECT_TRUE(Says(window + "siliaoPanel/talk", Talks::LinesWith(id).at(1).content));
}

// His profile can't be opened, and only there could the player end the friendship.
TEST_F(SocialTest, AFriendWhoHasLeftTheGameCanBeRemoved) {
  const std::string gone = player.friendInfoDic.at(friendWhoLeft)->name;
  MyLauncher::Show("HaoYouPanel");
  Wait();
  // Fires the row's own touch area instead of tapping on the screen, so it doesn't matter whether
  // the friend's row is scrolled into view.
  for (const Text* text : stage.Root().At(friends + "haoyouliebiaoPanel/list").AllBelow<Text>())
    if (text->Get().find(gone) != std::string::npos)
      text->Object().GetAbove<TouchArea>()->tapped.Fire();
  Wait();
  ASSERT_TRUE(Press("Questions/SureDialoguePanel/keys/sureBtn")) << LastToast();
  EXPECT_FALSE(player.friendInfoDic.contains(friendWhoLeft));
}

TEST_F(SocialTest, AWordThatWasLostOnItsWayBackIsKept) {
  const int id = IdOf(Other(7));
  ASSERT_TRUE(Until([] { return Adventure::_instance->Now() == Adventure::Stage::Searching; }));
  model.CTosTextInfos(VQTEXTINFOTYPE_PRIVATE, "在吗", id, 0, false, {});
  // The server has received the word, but the client hasn't heard so. When the answer to it comes,
  // the client must already have put the word in front of it.
  ASSERT_TRUE(LoseAnswer(server));
  ASSERT_TRUE(Later([&] { return Talks::LinesWith(id).size() == 2; }));
  EXPECT_EQ(Talks::LinesWith(id).at(0).content, "在吗") << "before the answer to it";
  ASSERT_TRUE(EnterGame(server));
  // A condition that is true at once: the call is made for the five seconds and the heartbeat,
  // which would bring a repeated line if there were one.
  Later([] { return true; });
  Wait();
  EXPECT_EQ(Talks::LinesWith(id).size(), 2) << "what comes again isn't said twice";
}

TEST_F(SocialTest, ATalkOutlastsACrash) {
  const int id = IdOf(Other(7));
  model.CTosTextInfos(VQTEXTINFOTYPE_PRIVATE, "在吗", id, 0, false, {});
  Wait();
  // Nothing here asks for the talk to be saved, so it must reach the file by itself within these
  // 2.1 seconds. Clearing the memory then plays the crash.
  Settle(2.1f);
  LocalCacheData::privateTalks.clear();
  Main::m_bIsOtherLogin = true;  // so that the file is read again
  LocalCacheData::ReadChatCache();
  // The flag is static and would change how later tests read the cache.
  Main::m_bIsOtherLogin = false;
  EXPECT_EQ(Talks::LinesWith(id).size(), 1);
}

TEST_F(SocialTest, AMessageThatIsBeingWrittenWaits) {
  const std::string input = window + "siliaoPanel/inputBg/InputField";
  Visit(IdOf(Other(7)));
  ASSERT_TRUE(Press(profile + "keys/tianjiaBtn"));
  Write(input, "道友，那把剑");
  // Leaves the page without sending. The draft must outlive both the closed page and the 40 steps
  // of 2 seconds, 80 in all, that follow.
  ASSERT_TRUE(Press("Bars/MenuBtn/CombatBtn"));
  ::Wait(server, 40, 2);  // for more than a minute
  MyLauncher::Show("GeRenChatPanel");
  EXPECT_EQ(stage.Root().At(input).Get<TextField>()->Get(), "道友，那把剑");
}

TEST_F(SocialTest, TheSameWordsMayBeSaidTwiceAtOnce) {
  const int id = IdOf(Other(7));
  // Both lines have the same text and practically the same time. What keeps a repeated line from
  // being stored twice after a login must not merge these.
  for (int i = 0; i < 2; ++i) model.CTosTextInfos(VQTEXTINFOTYPE_PRIVATE, "在吗", id, 0, false, {});
  Wait();
  EXPECT_EQ(std::ranges::count(Talks::LinesWith(id), "在吗", &PrivateTalk::content), 2);
}

TEST_F(SocialTest, WhoIsBlockedFallsSilentEverywhere) {
  const Player& loud = Other(2);
  const int id = IdOf(loud);
  // The same player is heard in two places, in the public chat and in a private talk, so that the
  // block can be checked in both.
  TocTextInfos line = About<TocTextInfos>(loud);
  line.type = VQTEXTINFOTYPE_WORLD;
  line.content = "卖剑卖剑！";
  Receive(line);
  Receive(TocPrivateTalks{.talks = {{.content = "买剑吗",
                                     .sendActorID = id,
                                     .sendActorName = loud.props->ActorName,
                                     .time = int(clock),
                                     .recvActorID = player.actorID}}});
  ASSERT_TRUE(Press(adventure + "menuBtnList/chatInfoBtn"));
  EXPECT_TRUE(Says(adventure + "ChatShow", "卖剑"));
  EXPECT_EQ(Talks::Unread(), 1);

  ASSERT_TRUE(Press("Ground/DragChatBtn/place/btn"));
  ASSERT_TRUE(Press(window + "siliaoPanel/keys/laheiBtn"));
  ASSERT_TRUE(Press("Questions/SureDialoguePanel/keys/sureBtn"));
  ASSERT_TRUE(Until([&] { return player.heiMingDanInfoDic.contains(id); }));
  Wait();
  EXPECT_FALSE(Says(adventure + "ChatShow", "卖剑"));
  Write(window + "siliaoPanel/inputBg/InputField", "还在吗");
  ASSERT_TRUE(Press(window + "siliaoPanel/inputBg/sendBtn"));
  // The blocked player was the partner of the open talk. With him gone the window has nobody to
  // write to and refuses the line.
  EXPECT_EQ(LastToast(), "当前没有对象，无法聊天！");
  ASSERT_TRUE(Press(window + "menuPanel/worldBtn"));
  EXPECT_FALSE(Says(window + "worldPanel", "卖剑"));

  // Lines that somebody wrote before he was blocked don't count as unread.
  const int other = IdOf(Other(3));
  Receive(TocPrivateTalks{.talks = {{.content = "道友",
                                     .sendActorID = other,
                                     .time = int(clock),
                                     .recvActorID = player.actorID}}});
  EXPECT_TRUE(LocalCacheData::HasUnreadTalk());
  // His line was never opened. The block alone must take it out of the unread ones, or the dot
  // would stay with no talk to open.
  model.CTosLaHei(other, SilenceOp::Block);
  ASSERT_TRUE(Until([&] { return player.heiMingDanInfoDic.contains(other); }));
  EXPECT_FALSE(LocalCacheData::HasUnreadTalk());

  // Somebody whom he has blocked can become his lover. He can't block his lover, but unblock her.
  server.WithPlayer(player.actorID, [&](auto& visit) {
    // The assignment sets the whole bond anew, so womenID has to be filled in after it. The bond
    // is written on the server directly, because a blocked player couldn't easily be courted
    // through the pages.
    BondOf(visit.player) = {.relaTionLv = Couple::Lovers, .manID = other};
    BondOf(visit.player).womenID = player.actorID;
  });
  // The request is the same as the one that blocked him. Since he is blocked already it lifts the
  // block, and being his lover must not prevent that.
  model.CTosLaHei(other, SilenceOp::Block);
  EXPECT_TRUE(Until([&] { return !player.heiMingDanInfoDic.contains(other); }));
}

TEST_F(SocialTest, ARankingComesAlsoWhenItsAnswerWasLost) {
  MyLauncher::Show("PaihangPanel");
  ASSERT_TRUE(LoseAnswer(server));
  // The text begins with these words once the ranking has been filled in, so this waits for a
  // second request that the page makes after the connection is back.
  EXPECT_TRUE(
      Until([&] { return TextOf("Dialogs/PaihangPanel/own/powerText").starts_with("战斗力："); }));
  ASSERT_TRUE(Press("Dialogs/PaihangPanel/nextBtn"));
  const std::string page = TextOf("Dialogs/PaihangPanel/indexText");
  // A new login makes the open page load its list again. The index that was read before must
  // survive this, although the rows are replaced.
  ASSERT_TRUE(EnterGame(server));
  Wait();
  EXPECT_EQ(TextOf("Dialogs/PaihangPanel/indexText"), page)
      << "the list stays on the page that he reads";
}

TEST_F(SocialTest, ACallForHelpLeadsToItsBoss) {
  ASSERT_TRUE(Press(adventure + "menuBtnList/battleInfoBtn"));
  ASSERT_TRUE(Press(adventure + "ChatBg/changeBtn"));
  ASSERT_TRUE(Press(adventure + "pindaoBtnList/pindao01Btn"));
  // The test writes no call itself; it relies on one that is in the chat already.
  ASSERT_TRUE(TapLink(adventure + "TeamShow", "[点击帮助]"));
  const std::string search = "Pages/YuanzhuSerchPanel/";
  ASSERT_TRUE(Press(search + "SerchPanel/serchBtn"));
  EXPECT_TRUE(Until([&] { return IsShown(search + "boss"); })) << LastToast();
}

TEST_F(SocialTest, ASharedSwordIsReadInTheChat) {
  const auto& sword = player.character01->weaponInventoryItem;
  ASSERT_TRUE(sword);
  // The text is empty, since the link is made from the parameters: the kind of item with its
  // number, and the index that tells this very piece from others of its kind.
  model.CTosTextInfos(VQTEXTINFOTYPE_WORLD, "", 0, ChatLine::ItemLink, false,
                      std::vector{sword->invetory->id, 1}, std::vector{sword->index});
  ASSERT_TRUE(Press(adventure + "menuBtnList/chatInfoBtn"));
  ASSERT_TRUE(Says(adventure + "ChatShow", sword->invetory->name));
  // The caption ends with the name, without a closing bracket, so whatever the chat puts after the
  // name doesn't matter.
  ASSERT_TRUE(TapLink(adventure + "ChatShow", "【" + sword->invetory->name));
  const std::string sheet = "Dialogs/ChakanEquipInfoPanel/";
  ASSERT_TRUE(IsShown(sheet + "equipNameText"));
  EXPECT_NE(TextOf(sheet + "equipNameText").find(sword->invetory->name), std::string::npos);
  EXPECT_EQ(TextOf(sheet + "equipZhurenText"), player.playerName + "的装备");

  // The same sheet also shows gear of other players, and items that nobody has.
  Press(sheet + "backBtn");
  const Player& other = Other(4);
  Visit(IdOf(other));
  ASSERT_TRUE(Press(profile + "equips/weaponEquip"));
  EXPECT_EQ(TextOf(sheet + "equipZhurenText"), other.props->ActorName + "的装备");
  // Shows the item by its kind alone. Without a piece there is neither an owner nor a score, and
  // the owner of the sheet shown before must not remain.
  ToolManager::ShowInventoryCfg(sword->invetory->id);
  EXPECT_EQ(TextOf(sheet + "equipZhurenText"), "装备信息");
  EXPECT_TRUE(Says(sheet + "facts", "初始评分：未知"));

  // A link to a piece stays in the chat when the piece is gone.
  const int64_t sold = 1;
  model.CTosViewOtherEquipInfo(sold);
  EXPECT_TRUE(Until([&] { return LastToast() == "找不到该装备"; })) << LastToast();
}

TEST_F(SocialTest, AllMailsAreClaimedAtOnce) {
  ASSERT_EQ(player.mailData.size(), 3u);
  // The number is 1 although there are three mails, so it isn't a count of mails.
  EXPECT_EQ(player.mailTipsNum, 1);
  std::map<int, int> before;
  for (const auto& [index, mail] : player.mailData)
    for (const auto& item : mail->itemInfos) before[item.id] = player.ComputeInventoryNum(item.id);
  ASSERT_FALSE(before.empty());
  // A copy of the map, whose shared pointers keep the mails readable after the claim has emptied
  // player.mailData.
  const auto all = player.mailData;
  MyLauncher::Show("EmailPanel");
  ASSERT_TRUE(Press(mails + "timesGetBtn"));
  ASSERT_TRUE(Until([&] { return player.mailData.empty(); }));
  Wait();
  // At least, not exactly: the same item may be in several mails. If two mails hold 5 each and the
  // bag had 10, it ends with 20, and each mail asks for 15 or more.
  for (const auto& [index, mail] : all)
    for (const auto& item : mail->itemInfos)
      EXPECT_GE(player.ComputeInventoryNum(item.id), before[item.id] + item.count) << item.id;
  EXPECT_EQ(player.mailTipsNum, 0);
  EXPECT_TRUE(IsShown(mails + "noEmailTipsText"));

  // The last answer of a page that was closed doesn't open it again.
  Press(mails + "closeBtn");
  Receive(TocMailOp{.mailIndex = 1, .issuccess = true});
  EXPECT_FALSE(IsShown(mails + "closeBtn"));
}

// A player who stays online overnight gets the new day's mails at once.
TEST_F(SocialTest, MailsOfTheMorningAreReadAtOnce) {
  const size_t before = player.mailData.size();
  server.WithEveryoneOnline(
      [this](::Visit& his) { SendMail(his.player, clock, "仙宫易主", "", {}); });
  // A full day changes the date whatever the hour was. Later then sends the heartbeat, and the
  // list must have grown by exactly the one mail.
  clock += 24 * 3600;
  EXPECT_TRUE(Later([&] { return player.mailData.size() == before + 1; }));
}

// A row has room for thirteen characters; tags take none and are never cut.
TEST_F(SocialTest, MailsBeginWithPlainWords) {
  // The first text without its tags is cut after 望, the thirteenth character, and gets an
  // ellipsis. In the second <葬剑原> is no tag and stays; the text ends at the line break, after
  // seven characters, without an ellipsis.
  for (const auto& [mail, beginning] : std::map<std::string, std::string>{
           {"<size=30>道友</size>入世修行，特备薄礼，望<color=#FF0000>莫推辞</color>",
            "道友入世修行，特备薄礼，望…"},
           {"遗迹<葬剑原>\n已有人先到", "遗迹<葬剑原>"}}) {
    player.mailData = {{1, std::make_shared<MailData>()}};
    player.mailData.at(1)->content = mail;
    MyLauncher::Show("EmailPanel");
    EXPECT_EQ(TextOf(mails + "list/row(Clone)/content"), beginning);
  }
}

// What other players write is shown as they typed it. Only calls to a team or a boss fight may have
// colours.
TEST_F(SocialTest, LinesStandWhereTheyBelong) {
  // The sender has the player's own id in every case. A line from elsewhere also gets a key that
  // begins with 99, the number of the other server, and only this tells the two apart.
  const auto say = [&](int kind, bool fromElsewhere, std::string text,
                       std::vector<std::string> params = {}) {
    TocTextInfos line{.type = VQTEXTINFOTYPE_WORLD,
                      .content = std::move(text),
                      .systemParams = std::move(params),
                      .systemType = kind,
                      .sendActorID = player.actorID,
                      .sendActorName = "<i>某人</i>",
                      .bKuaFu = fromElsewhere};
    if (fromElsewhere) line.sendActorKey = fmt::format("99_{}", player.actorID);
    Receive(line);
  };
  Chats::ClearAll();
  // A dot shows only on a button that is open to the player.
  YinDaoManager::JihuoBtn(static_cast<int>(YinDaoBtnName::YaoQing));
  say(0, false, "<size=90>大</size>");
  say(0, true, "远方来客");
  say(ChatLine::TeamCall, false, "<color=#FF0000>洞府</color><size=90>缺人",
      {"5", "1001", "0", "1"});
  say(ChatLine::BossCall, true, "求援", {"2001", "7"});
  // The two calls are kept out of the ordinary chats and counted in calls. Of the other two lines,
  // the local one is in world, the distant one in allServers, and worldTab has both.
  EXPECT_EQ(Chats::world.Lines().size(), 1u);
  EXPECT_EQ(Chats::worldTab.Lines().size(), 2u);
  EXPECT_EQ(Chats::allServers.Lines().size(), 1u);
  EXPECT_EQ(Chats::calls.Unseen(), 2);
  EXPECT_TRUE(IsShown(adventure + "menuBtnList/dujieInfoBtn/tips"));

  ASSERT_TRUE(Press(adventure + "menuBtnList/chatInfoBtn"));
  // The brackets have become full-width ones, so the tag is shown as typed and doesn't enlarge the
  // text.
  EXPECT_TRUE(Says(adventure + "ChatShow", "＜size=90＞大"));
  // The buttons that lead to the other chats stand where the fights have theirs.
  ASSERT_TRUE(Press(adventure + "menuBtnList/battleInfoBtn"));
  ASSERT_TRUE(Press(adventure + "ChatBg/changeBtn"));
  ASSERT_TRUE(Press(adventure + "pindaoBtnList/pindao02Btn"));
  EXPECT_TRUE(Says(adventure + "MenPaiChatShow", "s99."));
  EXPECT_FALSE(IsShown(adventure + "MenPaiChatShow/ChatBox/parent/line(Clone)/chatTextSelf"))
      << "somebody else with the same id";
  ASSERT_TRUE(Press(adventure + "menuBtnList/battleInfoBtn"));
  ASSERT_TRUE(Press(adventure + "pindaoBtnList/pindao01Btn"));
  // In a call the colour tags remain, but the size tag is turned into plain characters as in other
  // lines.
  EXPECT_TRUE(Says(adventure + "TeamShow", "<color=#FF0000>洞府</color>＜size=90＞缺人"));
  EXPECT_TRUE(Says(adventure + "TeamShow", "[点击申请]"));
  EXPECT_FALSE(IsShown(adventure + "menuBtnList/dujieInfoBtn/tips"));

  // After a lost connection the history takes the place of what was there.
  Receive(TocLiaoTianHuanCun{
      .liaotians = {{.type = VQTEXTINFOTYPE_WORLD, .content = "旧话", .sendActorName = "某人"}}});
  // The single line of the history replaces the two that were there, and old lines don't count as
  // unseen.
  EXPECT_EQ(Chats::worldTab.Lines().size(), 1u);
  EXPECT_EQ(Chats::worldTab.Unseen(), 0);
}

TEST_F(SocialTest, WhatIsSaidIsCheckedFirst) {
  const std::string box = adventure + "ChatShow/ChatBox/chatInput/";
  ASSERT_TRUE(Press(adventure + "menuBtnList/chatInfoBtn"));
  ASSERT_TRUE(Press(adventure + "ChatBg/changeBtn"));
  struct {
    // The order matters: the third case is refused because the second has just said the same. A
    // refused line stays in the field to be changed, while one that was sent leaves it empty.
    const char *said, *toast, *left;
  } cases[] = {{"我是系统公告", "包含敏感字请重新输入", "我是系统公告"},
               {"怎么充值？", "", ""},
               {"怎么充值？", "道友，请不要重复说话", "怎么充值？"},
               {"且听云鹤松风", "道友，请入我佛教。", ""}};
  for (const auto& [said, refusal, left] : cases) {
    // Without this the toast of the case before would be read again where none is expected.
    toasts.clear();
    Write(box + "InputField", said);
    ASSERT_TRUE(Press(box + "sendBtn"));
    EXPECT_EQ(LastToast(), refusal) << said;
    EXPECT_EQ(stage.Root().At(box + "InputField").Get<TextField>()->Get(), left);
  }
  // The last line works as a password: it adds 1030 to the list, and yet it is said in the chat
  // like any other.
  EXPECT_EQ(player.activeMenpaiList.back(), 1030);
  EXPECT_TRUE(Says(adventure + "ChatShow", "且听云鹤松风"));
}

TEST_F(SocialTest, OnlyALineThatWasLostIsSaidAgain) {
  const std::string box = adventure + "ChatShow/ChatBox/chatInput/", line = "有人一起观星吗";
  const auto typed = [&](const std::string& input) {
    return stage.Root().At(input + "InputField").Get<TextField>()->Get();
  };
  const auto lose = [&](const std::string& input) {
    Write(input + "InputField", line);
    // The connection is cut right after the tap, with no wait between, so the line doesn't arrive.
    // After the login it must be back in the field.
    ASSERT_TRUE(stage.pointer.Tap(input + "sendBtn"));
    Varne::NetRunTime::Inst->StopServerConnect();
    ASSERT_TRUE(EnterGame(server));
    EXPECT_TRUE(Until([&] { return typed(input) == line; }, 0.1f)) << "he needn't type it again";
    Wait();  // Otherwise an answer to the login might be cut in place of the next one.
  };
  ASSERT_TRUE(Press(adventure + "menuBtnList/chatInfoBtn"));
  ASSERT_TRUE(Press(adventure + "ChatBg/changeBtn"));
  lose(box);
  ASSERT_TRUE(stage.pointer.Tap(box + "sendBtn"));
  // This time the line arrives and just the answer is lost, so it must not return to the field.
  ASSERT_TRUE(LoseAnswer(server));
  Wait();
  EXPECT_TRUE(Says(adventure + "ChatShow", line));
  EXPECT_EQ(typed(box), "") << "it had arrived";
  // Fifty empty lines push the player's own out of the chat, as the next check confirms. From then
  // on the client can't find out there whether it had arrived and has to remember it.
  for (int other = 0; other < 50; ++other) Receive(TocTextInfos{.type = VQTEXTINFOTYPE_WORLD});
  Wait();
  EXPECT_FALSE(Says(adventure + "ChatShow", line));
  Panel::UpdateAll();
  EXPECT_EQ(typed(box), "") << "nor on the next day, when others have pushed it out of the chat";
  Write(box + "InputField", line);
  ASSERT_TRUE(Press(box + "sendBtn"));
  EXPECT_EQ(LastToast(), "道友，请不要重复说话");
  Write(box + "InputField", "还差一人");
  ASSERT_TRUE(stage.pointer.Tap(box + "sendBtn"));
  // The field holds a new draft when the connection breaks. The lost line must not overwrite it,
  // so a toast names that line instead.
  Write(box + "InputField", "明日再来");
  Varne::NetRunTime::Inst->StopServerConnect();
  ASSERT_TRUE(EnterGame(server));
  Wait();
  EXPECT_EQ(typed(box), "明日再来");
  EXPECT_EQ(LastToast(), "消息未能发送：还差一人") << "he has typed something else since";

  Visit(IdOf(Other(7)));
  ASSERT_TRUE(Press(profile + "keys/tianjiaBtn"));
  const std::string letter = window + "siliaoPanel/inputBg/";
  lose(letter);
  // Sixty steps of 0.1 seconds, about six in all, so that a line which wrongly comes back has time
  // to do so.
  const auto waitForLost = [&] { ::Wait(server, 60, 0.1f); };
  Write(letter + "InputField", "在吗");
  ASSERT_TRUE(stage.pointer.Tap(letter + "sendBtn") && LoseAnswer(server));
  ASSERT_TRUE(Later([&] { return !Talks::LinesWith(IdOf(Other(7))).empty(); }));
  waitForLost();
  EXPECT_EQ(typed(letter), "") << "it had arrived";
  Write(letter + "InputField", line);
  ASSERT_TRUE(stage.pointer.Tap(letter + "sendBtn"));
  Varne::NetRunTime::Inst->StopServerConnect();
  ASSERT_TRUE(EnterGame(server));
  // A later line is sent before the lost one has been put back. Its arrival must not be taken as
  // proof that the earlier one arrived too.
  Write(letter + "InputField", "还在吗");
  ASSERT_TRUE(Press(letter + "sendBtn"));
  waitForLost();
  EXPECT_EQ(typed(letter), line) << "although he has said something else since";
  Write(letter + "InputField", "在吗");
  ASSERT_TRUE(Press(letter + "sendBtn"));
  // The line had arrived, but clearing removes it from the talk. Its absence must not be mistaken
  // for a loss when the pages load again.
  Talks::Forget(IdOf(Other(7)));
  Panel::UpdateAll();
  waitForLost();
  EXPECT_EQ(typed(letter), "") << "he has cleared the talk since";
}

TEST_F(SocialTest, ANewDayBringsNewWishesForTheYear) {
  const std::string letter = window + "siliaoPanel/inputBg/";
  Visit(IdOf(Other(7)));
  ASSERT_TRUE(Press(profile + "keys/tianjiaBtn"));
  for (const char* day : {"today", "tomorrow"}) {
    const int envelopes = player.TianZunHongBaoTimes;
    // The wish is sent twice each day, but it brings one envelope. The count is read anew for each
    // day, so the second day has to add one of its own.
    for (int times = 0; times < 2; ++times) {
      Write(letter + "InputField", "新年快乐");
      ASSERT_TRUE(Press(letter + "sendBtn"));
    }
    EXPECT_EQ(player.TianZunHongBaoTimes, envelopes + 1) << day;
    clock += 24 * 3600;
    Wait();
  }
}

// When the page of a team is closed, a button leads back to it.
class PutAsideTest : public GameTest {
 protected:
  struct Team final : BaseUI {
    // Static, because the launcher creates the page and the test has no hold on it. The value
    // stays as it came, so the cast in the test also checks its type.
    static inline std::any isOnMembers;
    void OnShow(Any param1, Any, Args) override { isOnMembers = param1; }
  };
};

TEST_F(PutAsideTest, WhoAsksToJoinIsSeenFirst) {
  RegisterSocial();
  // Registers the page above under the name that the button opens, so its OnShow receives what the
  // button passes on.
  MyLauncher::Add<Team>("MyDuiWuInfoPanel");
  YiJiDragBtn& button = YiJiDragBtn::Instance();
  for (const bool isAsked : {true, false}) {
    button.Show();
    button.place->SetTips(isAsked);
    Settle();
    ASSERT_TRUE(Tap("Bars/YiJiDragBtn/place/btn"));
    // With a request to join, the page must open on the requests and gets false; without one it
    // gets true. As the rounds expect different values, one left from the first can't satisfy the
    // second.
    EXPECT_EQ(std::any_cast<bool>(Team::isOnMembers), !isAsked);
    EXPECT_FALSE(button.IsShown());
    MyLauncher::HideUi("MyDuiWuInfoPanel");
  }
}

using SocialServer = ServerTest;

TEST_F(SocialServer, OtherPlayersCanBeSeenRankedAndFought) {
  Enter(2, Progress::Beginner);
  Enter(1, Progress::Middle);
  // Find returns a pointer into the received messages, so they are kept in a variable for as long
  // as a reference to them is used.
  const auto ranking = Answers(TosGetRankInfo{.type = VQRANKTYPE_POWER});
  const TocGetRankInfo& ranked = *Find<TocGetRankInfo>(ranking);
  ASSERT_EQ(ranked.viewInfos.size(), 31u) << "thirty and the visitor";
  EXPECT_EQ(std::ranges::count(ranked.viewInfos, 1, &RankViewInfo::actorID), 1);
  EXPECT_TRUE(std::ranges::is_sorted(ranked.rankDatas, std::greater(), &RankData::data));

  int64_t damage = 0;
  // Takes the two ends of the ranking. The profile must agree with its row in name, power and
  // level, and the fight is lost against the first and won against the last.
  for (const RankViewInfo* place : {&ranked.viewInfos.front(), &ranked.viewInfos.back()}) {
    const auto seen = Answers(TosViewOtherInfo{.actorID = place->actorID});
    const ViewOtherInfo& other = *Find<TocViewOtherInfo>(seen)->info;
    EXPECT_EQ(other.mainInfo->name, place->name);
    EXPECT_EQ(other.mainInfo->power, place->power);
    EXPECT_EQ(other.battleChars.at(0).mainData->lv, place->lv);
    EXPECT_FALSE(other.battleChars.at(0).equips.empty());

    const auto fought = Answers(TosPK{.targetID = place->actorID});
    EXPECT_EQ(Find<TocPK>(fought)->fightInfos->IsSuccess, place == &ranked.viewInfos.back());
    damage += Find<TocPK>(fought)->fightInfos->curDmg;
  }
  EXPECT_GT(damage, 0);
  // A real player can be seen and blocked, but not fought. Nobody has the number 3.
  constexpr int hasNoTime = 1681, isGone = 1612, notFound = 1069;
  const auto seen = Answers(TosViewOtherInfo{.actorID = 2});
  EXPECT_EQ(Find<TocViewOtherInfo>(seen)->info->mainInfo->name, "道友2");
  const auto blocked = Answers(TosLaHei{.targetID = 2});
  EXPECT_EQ(Find<TocUpdateHeiMingDanList>(blocked)->infos.at(0).name, "道友2");
  EXPECT_EQ(Find<TocErrCode>(Answers(TosPK{.targetID = 2}))->errtype, hasNoTime);
  EXPECT_EQ(Find<TocErrCode>(Answers(TosViewOtherInfo{.actorID = 3}))->errtype, notFound);
  // One who has deleted his character has left the game.
  Enter(4, Progress::Beginner);
  Answers(TosQingHaoChongLai{});
  // Player 1 enters again, because otherwise the next request would come from the one who has just
  // left.
  Answers(TosEnterGame{.UserID = 1, .mtKey = "", .sKey = ""});
  EXPECT_EQ(Find<TocErrCode>(Answers(TosViewOtherInfo{.actorID = 4}))->errtype, isGone);
}

TEST_F(SocialServer, WhatARealPlayerSharesIsSeenByOthers) {
  const auto login = Enter(2, Progress::End);
  const EquipInfo& piece = Find<TocPackageAll>(login)->Equips.at(0);
  Enter(1, Progress::Beginner);
  // The index of the piece is all that is sent; the server has to find the owner, who isn't the
  // one who asks.
  const auto seen = Answers(TosViewOtherEquipInfo{.equipIndex = piece.index});
  ASSERT_TRUE(Find<TocViewOtherEquipInfo>(seen));
  EXPECT_EQ(Find<TocViewOtherEquipInfo>(seen)->info->configID, piece.configID);
  EXPECT_EQ(Find<TocViewOtherEquipInfo>(seen)->playerName, "道友2");
}

TEST_F(SocialServer, WhatHeSaidInPublicIsThereWhenHeComesBack) {
  time_t now = FromNoon();
  server.now = [&now] { return now; };
  Enter(1, Progress::End);
  const char* line = "雪停了，下山吗？";
  Answers(TosTextInfos{.type = VQTEXTINFOTYPE_WORLD, .content = line});
  // At the first return his line is the last. Forty seconds later one more has been added, so it
  // is the last but one: place 9 of 10 lines, and still place 9 of 11.
  for (const size_t heardSince : {0, 1}) {
    now += 40 * int(heardSince);
    const auto back = Answers(TosEnterGame{.UserID = 1, .mtKey = "", .sKey = ""});
    const auto& lines = Find<TocLiaoTianHuanCun>(back)->liaotians;
    EXPECT_EQ(lines.at(lines.size() - 1 - heardSince).content, line);
  }
}

TEST_F(SocialServer, WhoNeverOpensHisMailsStillComesIn) {
  const int32_t actorID = Find<TocEnterGame>(Enter(1, Progress::Beginner))->Info->ActorID;
  constexpr size_t many = 500;
  server.WithPlayer(actorID, [&](auto& visit) {
    // These mails hold 500 times 200 characters, so 100,000 of text alone, and the login must
    // still succeed.
    for (size_t i = 0; i < many; ++i)
      SendMail(visit.player, server.now(), "携手同归", std::string(200, '.'),
               {{.id = 201, .count = 1}});
  });
  const auto back = Answers(TosEnterGame{.UserID = 1, .mtKey = "", .sKey = ""});
  EXPECT_TRUE(Find<TocEnterGame>(back));
  size_t told = 0;
  // The mails may be spread over several messages, so their numbers are added up. The sum exceeds
  // 500 because he also had mails before.
  for (const Received& each : back)
    if (each.sub == envelopeOf<TocActorMailData>.sub)
      told += static_cast<const TocActorMailData*>(each.message.get())->infos.size();
  EXPECT_GT(told, many);
}

TEST_F(SocialServer, AListOfFriendsHoldsAsManyAsItsPageSays) {
  time_t now = FromNoon();
  server.now = [&now] { return now; };
  Enter(1, Progress::End);
  for (const Player& other : server.Others()) {
    Answers(TosMakeFriendRequest{.targetID = other.role->ActorID, .reqText = ""});
    // Gives each request time to be accepted before the next is sent, so the list fills up on the
    // way and must stop at 20.
    now += 2;
  }
  Answers(TosHeartBeat{});  // the last request is accepted by then
  const auto friends = Answers(TosUpdateFriendList{});
  EXPECT_EQ(Find<TocUpdateFriendList>(friends)->infos.size(), 20u);
}

}  // namespace
