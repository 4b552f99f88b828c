/*
 * Hands server messages straight to the handlers that LogicModel finds for them and checks what
 * becomes of them, either in the player's state or in a feature's own callback. Arrives takes the
 * place of the network: it picks the handler by the sub number of the message type and calls it at
 * once, so a test can check the result on the next line.
 */
#include "net/Answers.h"

#include <gtest/gtest.h>

#include "config/worldmap.h"
#include "game.h"
#include "protocol/bag.h"
#include "protocol/contest.h"
#include "protocol/envelopes.h"
#include "protocol/friends.h"
#include "protocol/ruins.h"
#include "protocol/task.h"

using namespace GameServerMessage;

namespace {

// Pushes, and replies that several features wait for.
class Answer : public GameTest {
 protected:
  template <class T>
  void Arrives(const T& message) {
    // A type without a handler yields an empty result here, as the first test shows, so a handler
    // must be bound before its message arrives.
    LogicModel::FindHandler(envelopeOf<T>.sub)(model, &message);
  }
};

TEST_F(Answer, FeaturesBindWhatTheModelHasNoMemberFor) {
  constexpr uint16_t sub = envelopeOf<TocFightBoss>.sub;
  ASSERT_FALSE(LogicModel::FindHandler(sub));
  int heard = 0;
  Answers<TocFightBoss>::On([&](const TocFightBoss& reply) { heard += reply.IsSuccess; });
  Arrives(TocFightBoss{.IsSuccess = true});
  EXPECT_EQ(heard, 1);
  // Unbinds the callback, which refers to the local variable heard and must not outlive this test.
  Answers<TocFightBoss>::On(nullptr);
}

TEST_F(Answer, PushesReachThePlayersState) {
  Arrives(TocUpdateHeiMingDanList{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE,
                                  .infos = {{.actorID = 8}, {.actorID = 9}}});
  Arrives(
      TocUpdateHeiMingDanList{.Updatetype = VQPACKAGEUPDATETYPE_DEL, .infos = {{.actorID = 9}}});
  EXPECT_TRUE(player.heiMingDanInfoDic.contains(8) && player.heiMingDanInfoDic.size() == 1);

  Arrives(TocUpdatePlayerDuJieInfo{.info = DuJiePlayerInfo{.ZhuanShiFlag = 1, .ZhuanShiTimes = 2}});
  EXPECT_TRUE(player.GetJingJieStr(false).ends_with("[2转]"));

  // The server sends the whole home once, and later only what has changed.
  Arrives(TocUpdateJiaYuanInfo{.type = 101,
                               .peifangids = {3, 4},
                               .lingpu = LingPuInfo{.lv = 2},
                               .jiajuIDs = {5},
                               .peifangDazaoitems = {{.id = 3, .count = 1}}});
  // Type 5 brings 7 for recipe 4, which joins the 1 of recipe 3 and makes 8 below. The lists that
  // this message leaves empty must keep their old contents.
  Arrives(TocUpdateJiaYuanInfo{.type = 5, .peifangDazaoitems = {{.id = 4, .count = 7}}});
  Arrives(TocUpdateJiaYuanInfo{.type = 10, .jiajuIDs = {5, 6}});
  EXPECT_EQ(player.listPeiFangIDs, (std::vector{3, 4}));
  EXPECT_EQ(player.peifangDaZaoTimes[3] + player.peifangDaZaoTimes[4], 8);
  EXPECT_EQ(player.lingPuInfo->lv, 2);
  EXPECT_EQ(player.jiajuIDs, (std::vector{5, 6}));
}

TEST_F(Answer, EachFeatureHearsOfItsOwnKinds) {
  std::string heard;
  Answers<TocViewOtherInfo>::On({2, 3}, [&](const TocViewOtherInfo& reply) {
    heard += std::to_string(reply.actorID) + (reply.bSuccess ? "+" : "-");
  });
  for (int screen : {2, 4, 3}) {
    // The kind is read from the model, not from the message. Nobody listens for kind 4 here, so it
    // adds nothing between 2+ and 3-.
    model.viewOtherInfo_UIType = screen;
    Arrives(TocViewOtherInfo{.actorID = screen, .bSuccess = screen == 2});
  }
  EXPECT_EQ(heard, "2+3-");
  Answers<TocViewOtherInfo>::On({2, 3}, [](const TocViewOtherInfo&) {});
}

}  // namespace
