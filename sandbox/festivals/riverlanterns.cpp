#include "rules/riverlanterns.h"

#include "protocol/castle.h"
#include "protocol/contest.h"
#include "protocol/describe.h"
#include "protocol/ids.h"
#include "protocol/kinds.h"
#include "protocol/operations.h"
#include "rules/goods.h"
#include "rules/greetings.h"
#include "rules/titles.h"
#include "sandbox/GameServer.h"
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

// A player can have only one lantern on the river. If he puts another one there, it replaces the
// first.
void PutOnRiver(GameServer& server, const std::string& owner, const std::string& wish) {
  TocGetHeDengJiYuList& river = server.World().Of<TocGetHeDengJiYuList>();
  const auto known = std::ranges::find(river.names, owner);
  if (known == river.names.end()) {
    river.names.push_back(owner);
    river.words.push_back(wish);
  } else {
    river.words[size_t(known - river.names.begin())] = wish;
  }
}

// Making a lantern takes three steps. For each of them the player pays (the even numbers), and then
// he has to wait (the odd ones).
void Craft(Visit& visit, int32_t step) {
  constexpr int32_t patience = 2;  // seconds, because the client's clock may be ahead
  const int32_t now = int32_t(visit.server.now());
  if (step == Tray && !visit.server.IsOn(RiverLantern::activity)) throw Refusal{RET_FAIL};
  const bool isWaiting = step % 2 == 1;
  if (!isWaiting) {
    visit.Pay(VQPROPTYPE_MONEY, RiverLantern::priceOfStep);
    return visit.SetValue(Since, now);
  }
  if (now + patience <= visit.ValueOf(Since) + RiverLantern::secondsOfStep) throw Refusal{RET_FAIL};
  visit.SetValue(Since, 0);
}

void WriteWish(Visit& visit, const std::string& wish) {
  constexpr size_t mostBytes = RiverLantern::longestWish * 3;
  if (wish.size() > mostBytes) throw Refusal{RET_FAIL};
  visit.player.Of<Lantern>().wish = wish;
  visit.SetValue(Step, Float);
}

// Puts the player's lantern with his wish on the river, and rewards him for it.
void SetAfloat(Visit& visit, TocChangeHeDengStep& reply) {
  Lantern& lantern = visit.player.Of<Lantern>();
  lantern.owner = visit.player.props->ActorName;
  PutOnRiver(visit.server, lantern.owner, lantern.wish);
  reply.itemRewards = {{.id = Goods::spiritTicket, .count = 150},
                       {.id = Goods::goldChest, .count = 2}};
  visit.Give(reply.itemRewards);
  CountToward(visit, Title::heardByHeaven);
}

// Takes the player to the next step: he makes his lantern, writes a wish on it, and puts it on the
// river. Until then, he can change the wish.
void TakeNextStep(Visit& visit, const TosChangeHeDengStep& ask, TocChangeHeDengStep& reply) {
  const int32_t step = visit.ValueOf(Step);
  reply.preStep = step;
  const bool hasWish = !ask.word.empty();
  if (hasWish && (step == Wish || step == Float)) return WriteWish(visit, ask.word);
  if (hasWish || step == Wish || step >= Done) throw Refusal{RET_FAIL};
  if (step == Float)
    SetAfloat(visit, reply);
  else
    Craft(visit, step);
  visit.SetValue(Step, step + 1);
}

// Lists the lanterns on the river, with the names of their owners and their wishes.
void ShowRiver(Visit& visit, const TosGetHeDengJiYuList&, TocGetHeDengJiYuList& reply) {
  TocGetHeDengJiYuList& river = visit.server.World().Of<TocGetHeDengJiYuList>();
  Lantern& lantern = visit.player.Of<Lantern>();
  const std::string& name = visit.player.props->ActorName;
  if (!lantern.owner.empty()) {  // he may have a new name since then
    std::ranges::replace(river.names, lantern.owner, name);
    lantern.owner = name;
  }
  reply = river;
  // The client requests this list shortly before the player puts his lantern on the river, and
  // usually not again afterwards. So the list must already contain his wish.
  if (visit.ValueOf(Step) == Float) {
    reply.names.insert(reply.names.begin(), name);
    reply.words.insert(reply.words.begin(), lantern.wish);
  }
  const std::vector<Player>& others = visit.server.Others();
  for (size_t i = 0; i < std::min(std::size(wishes), others.size()); ++i) {
    reply.names.push_back(others[i].props->ActorName);
    reply.words.emplace_back(wishes[i]);
  }
}

// --- The New Year ---

void UseUpOne(Visit& visit, int32_t pair) {
  if (visit.ValueOf(pair) < 1) throw Refusal{RET_FIGHT_NOTHAVEGETREWARD};
  visit.AddToValue(pair, -1);
}

// The player greets somebody, which brings him a red envelope.
void GreetForNewYear(Visit& visit, const TosChunJieHuoDongReward&, TocChunJieHuoDongReward&) {
  UseUpOne(visit, Greetings);
  visit.AddToValue(Envelopes);
  CountToward(visit, Title::doubleJoy);
}

// Gives the player a random gift for the New Year.
void OpenRedEnvelope(Visit& visit, const TosChunJieHuoDongReward&, TocChunJieHuoDongReward& reply) {
  static const std::vector<ItemInfo> gifts = {{.id = Goods::spiritTicket, .count = 8},
                                              {.id = Goods::silverChest, .count = 2},
                                              {.id = Goods::goldChest, .count = 1},
                                              {.id = Goods::evolutionPill, .count = 20}};
  UseUpOne(visit, Envelopes);
  for (const int32_t title : {Title::safeYears, Title::richYears, Title::happyYears})
    CountToward(visit, title);
  reply.items = {gifts[size_t(visit.server.dice.Draw(0, int(gifts.size())))]};
  visit.Give(reply.items);
}

// The player gets a few red envelopes every day. He also keeps the unopened ones that he earned
// with New Year greetings.
void RenewEnvelopes(Player& player) {
  constexpr int32_t ofDay = 3;
  const int32_t unopened = player.ValueOf(Envelopes);
  const int32_t earned = greetingsOfNewYear - player.ValueOf(Greetings);
  player.SetValue(Envelopes, std::max(unopened, ofDay + std::min(unopened, earned)));
  player.SetValue(Greetings, greetingsOfNewYear);
}

}  // namespace

// Registers all that the server does about river lanterns and gifts for the New Year.
void AnswerRiverLanterns(GameServer& server) {
  server.AtNewDay([](Player& player) {
    if (player.ValueOf(Step) == Done) player.SetValue(Step, Tray);  // an unfinished lantern is kept
    RenewEnvelopes(player);
  });
  server.AtLogin([](Visit& visit) { visit.PushValues({Step, Since, Greetings, Envelopes}); });
  server.On(TakeNextStep);
  server.On(ShowRiver);
  server.On(&TosChunJieHuoDongReward::type, NewYearOp::Greet, GreetForNewYear);
  server.On(&TosChunJieHuoDongReward::type, NewYearOp::OpenEnvelope, OpenRedEnvelope);
}
