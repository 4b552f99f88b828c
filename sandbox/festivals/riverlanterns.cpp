#include "rules/riverlanterns.h"

#include "protocol/castle.h"
#include "protocol/contest.h"
#include "protocol/describe.h"
#include "protocol/ids.h"
#include "protocol/kinds.h"
#include "protocol/operations.h"
#include "rules/greetings.h"
#include "rules/titles.h"
#include "sandbox/GameServer.h"
#include "sandbox/attempts.h"
#include "sandbox/cultivation/titles.h"
#include "sandbox/pairs.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

enum Pairs {
  Step = Paired::hedengIndex,
  Since = Paired::hedengTime,
  Greetings = Paired::BaiNianTimeS,
  Envelopes = Paired::TianZunHongBaoTimes
};
using namespace LanternStep;

struct Lantern : wire::Message {
  std::string wish, owner;  // `owner` is the name that he had when he put the lantern on the river.
  static const wire::Schema schema;
};
MESSAGE(Lantern, OPT(1, wish), OPT(2, owner));

constexpr const char* wishes[] = {"愿师父少念两句",     "愿掉落的都是红装", "愿来年能御剑不晕",
                                  "愿丹炉再也不炸",     "愿天下没有蚊子",   "愿她回头看我一眼",
                                  "愿爹娘身体康健",     "愿早日筑基",       "愿这盏灯别沉",
                                  "愿欠我灵石的都记得", "愿山门的狗认得我", "愿世间再无妖祸",
                                  "愿明年还在这里",     "愿剑比嘴快"};

void KeepAfloat(GameServer& server, const std::string& name, const std::string& wish) {
  TocGetHeDengJiYuList& river = server.World().Of<TocGetHeDengJiYuList>();
  const auto known = std::ranges::find(river.names, name);
  if (known == river.names.end()) {
    river.names.push_back(name);
    river.words.push_back(wish);
  } else {
    river.words[size_t(known - river.names.begin())] = wish;
  }
}

void GoOn(Visit& visit, const TosChangeHeDengStep& ask, TocChangeHeDengStep& reply) {
  constexpr size_t longest = RiverLantern::longestWish * 3;  // bytes
  constexpr int32_t patience = 2;  // seconds, because the client's clock may be ahead
  Lantern& lantern = visit.player.Of<Lantern>();
  const int32_t step = reply.preStep = visit.Pair(Step), now = int32_t(visit.server.now());
  if (step >= Done || (step < Wish && !ask.word.empty())) throw Refusal{RET_FAIL};
  if (step >= Wish && !ask.word.empty()) {
    if (ask.word.size() > longest) throw Refusal{RET_FAIL};
    lantern.wish = ask.word;
    return visit.SetPair(Step, Float);
  }
  if (step == Wish || (step == Tray && !visit.server.IsOn(RiverLantern::activity)))
    throw Refusal{RET_FAIL};
  if (step == Float) {
    lantern.owner = visit.player.props->ActorName;
    KeepAfloat(visit.server, lantern.owner, lantern.wish);
    reply.itemRewards = {{.id = 205, .count = 150}, {.id = 4004, .count = 2}};
    visit.Give(reply.itemRewards);
    CountToward(visit, Title::heardByHeaven);
  } else if (step % 2 == 0) {
    visit.Pay(VQPROPTYPE_MONEY, RiverLantern::priceOfStep);
    visit.SetPair(Since, now);
  } else {
    if (now + patience <= visit.Pair(Since) + RiverLantern::secondsOfStep) throw Refusal{RET_FAIL};
    visit.SetPair(Since, 0);
  }
  visit.SetPair(Step, step + 1);
}

}  // namespace

void AnswerRiverLanterns(GameServer& server) {
  server.AtNewDay([](Player& player) {
    if (player.Pair(Step) == Done) player.SetPair(Step, 0);  // an unfinished lantern is kept
    // The player gets a few red envelopes every day. He also keeps the unopened ones that he earned
    // with New Year greetings.
    constexpr int32_t ofDay = 3;
    int32_t envelopes = player.Pair(Envelopes),
            earned = greetingsOfNewYear - player.Pair(Greetings);
    FillUp(envelopes, ofDay, earned);
    player.SetPair(Greetings, greetingsOfNewYear);
    player.SetPair(Envelopes, envelopes);
  });
  server.AtLogin([](Visit& visit) { visit.PushPairs({Step, Since, Greetings, Envelopes}); });
  server.On(GoOn);
  server.On([&server](Visit& visit, const TosGetHeDengJiYuList&, TocGetHeDengJiYuList& reply) {
    TocGetHeDengJiYuList& river = server.World().Of<TocGetHeDengJiYuList>();
    std::string& owner = visit.player.Of<Lantern>().owner;
    const std::string& name = visit.player.props->ActorName;
    if (!owner.empty()) std::ranges::replace(river.names, std::exchange(owner, name), name);
    reply = river;
    // The client requests this list shortly before the player puts his lantern on the river, and
    // usually not again afterwards. So the list must already contain his wish.
    if (visit.Pair(Step) == Float) {
      reply.names.insert(reply.names.begin(), name);
      reply.words.insert(reply.words.begin(), visit.player.Of<Lantern>().wish);
    }
    for (size_t i = 0; i < std::min(std::size(wishes), server.Others().size()); ++i) {
      reply.names.push_back(server.Others()[i].props->ActorName);
      reply.words.emplace_back(wishes[i]);
    }
  });

  const auto spend = [](Visit& visit, int32_t pair) {
    if (visit.Pair(pair) < 1) throw Refusal{RET_FIGHT_NOTHAVEGETREWARD};
    visit.AddToPair(pair, -1);
  };
  server.On(&TosChunJieHuoDongReward::type, NewYearOp::Greet,
            [=](Visit& visit, const TosChunJieHuoDongReward&, TocChunJieHuoDongReward&) {
              spend(visit, Greetings);
              visit.AddToPair(Envelopes);
              CountToward(visit, Title::doubleJoy);
            });
  server.On(&TosChunJieHuoDongReward::type, NewYearOp::OpenEnvelope,
            [=](Visit& visit, const TosChunJieHuoDongReward&, TocChunJieHuoDongReward& reply) {
              static const std::vector<ItemInfo> gifts = {{.id = 205, .count = 8},
                                                          {.id = 4003, .count = 2},
                                                          {.id = 4004, .count = 1},
                                                          {.id = 25, .count = 20}};
              spend(visit, Envelopes);
              for (const int32_t newYear : {Title::safeYears, Title::richYears, Title::happyYears})
                CountToward(visit, newYear);
              reply.items = {gifts[size_t(visit.server.dice.Draw(0, int(gifts.size())))]};
              visit.Give(reply.items);
            });
}
