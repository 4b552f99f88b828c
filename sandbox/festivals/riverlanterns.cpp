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
  NextStep = Paired::hedengIndex,
  BegunAt = Paired::hedengTime,
  Greetings = Paired::BaiNianTimeS,
  Envelopes = Paired::TianZunHongBaoTimes
};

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

// A player can have only one lantern on the river, which the next one replaces.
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

// The player pays to begin the next part of his lantern. New lanterns are only for the festival.
void BeginPart(Visit& visit, int32_t step) {
  const bool isNewLantern = step == LanternStep::Tray;
  if (isNewLantern && !visit.server.IsOn(RiverLantern::activity)) throw Refusal{RET_FAIL};
  visit.Pay(VQPROPTYPE_MONEY, RiverLantern::priceOfStep);
  visit.SetValue(BegunAt, int32_t(visit.server.now()));
}

// Ends the work that BeginPart has begun. Refuses if the player hasn't waited long enough.
void FinishPart(Visit& visit) {
  constexpr int32_t tolerance = 2;  // seconds, because the client's clock may be ahead
  const int32_t end = visit.ValueOf(BegunAt) + RiverLantern::secondsOfStep;
  if (int32_t(visit.server.now()) + tolerance <= end) throw Refusal{RET_FAIL};
  visit.SetValue(BegunAt, 0);  // tells the client that no work is under way
}

// The player can change his wish until the lantern is on the river.
void WriteWish(Visit& visit, const std::string& wish) {
  constexpr size_t mostBytes = RiverLantern::longestWish * 3;
  const int32_t step = visit.ValueOf(NextStep);
  const bool canWrite = step == LanternStep::Wish || step == LanternStep::Float;
  if (!canWrite || wish.size() > mostBytes) throw Refusal{RET_FAIL};
  visit.player.Of<Lantern>().wish = wish;
  visit.SetValue(NextStep, LanternStep::Float);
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

// Takes the player to the next step: he makes a lantern, writes a wish, or sets the lantern afloat.
// A lantern has three parts. He begins each of them in an even step, and finishes it in the next.
void TakeNextStep(Visit& visit, const TosChangeHeDengStep& ask, TocChangeHeDengStep& reply) {
  const int32_t step = visit.ValueOf(NextStep);
  reply.preStep = step;
  if (!ask.word.empty()) return WriteWish(visit, ask.word);
  if (step == LanternStep::Wish || step >= LanternStep::Done) throw Refusal{RET_FAIL};
  if (step == LanternStep::Float)
    SetAfloat(visit, reply);
  else if (step % 2 == 0)
    BeginPart(visit, step);
  else
    FinishPart(visit);
  visit.SetValue(NextStep, step + 1);
}

// Adds the lanterns of computer-controlled players, whose wishes are always the same.
void AddInventedWishes(GameServer& server, TocGetHeDengJiYuList& list) {
  const std::vector<Player>& others = server.Others();
  for (size_t i = 0; i < std::min(std::size(wishes), others.size()); ++i) {
    list.names.push_back(others[i].props->ActorName);
    list.words.emplace_back(wishes[i]);
  }
}

// Lists the lanterns on the river, with the names of their owners and their wishes.
void ShowRiver(Visit& visit, const TosGetHeDengJiYuList&, TocGetHeDengJiYuList& reply) {
  TocGetHeDengJiYuList& river = visit.server.World().Of<TocGetHeDengJiYuList>();
  Lantern& lantern = visit.player.Of<Lantern>();
  const std::string& name = visit.player.props->ActorName;
  if (!lantern.owner.empty()) {  // he may have a new name
    std::ranges::replace(river.names, lantern.owner, name);
    lantern.owner = name;
  }
  reply = river;
  // The client requests this list just before he puts his lantern on the river, and not again. So
  // the list must already contain his wish.
  if (visit.ValueOf(NextStep) == LanternStep::Float) {
    reply.names.insert(reply.names.begin(), name);
    reply.words.insert(reply.words.begin(), lantern.wish);
  }
  AddInventedWishes(visit.server, reply);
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

// The player gets a few red envelopes a day, and keeps the unopened ones that his greetings earned.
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
    const bool isAfloat = player.ValueOf(NextStep) == LanternStep::Done;
    if (isAfloat) player.SetValue(NextStep, LanternStep::Tray);  // he can make the next one
    RenewEnvelopes(player);
  });
  server.AtLogin([](Visit& visit) { visit.PushValues({NextStep, BegunAt, Greetings, Envelopes}); });
  server.On(TakeNextStep);
  server.On(ShowRiver);
  server.On(&TosChunJieHuoDongReward::type, NewYearOp::Greet, GreetForNewYear);
  server.On(&TosChunJieHuoDongReward::type, NewYearOp::OpenEnvelope, OpenRedEnvelope);
}
