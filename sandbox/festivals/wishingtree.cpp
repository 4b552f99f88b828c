#include "rules/wishingtree.h"

#include <fmt/format.h>

#include "config/csvmanager.h"
#include "protocol/describe.h"
#include "protocol/ids.h"
#include "protocol/kinds.h"
#include "protocol/operations.h"
#include "protocol/palace.h"
#include "rules/days.h"
#include "sandbox/GameServer.h"
#include "sandbox/social/others.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

using namespace WishOp;
using namespace TreeState;
using namespace WishingTree;
constexpr int32_t ripening = 3600, secondsPerBlessing = 300;

using Tree = TocGetXuYuanShuMainInfo;

// Wishes of computer-controlled players: `here` from this server, `elsewhere` from other servers.
struct Wishes : wire::Message {
  int32_t day{};
  std::vector<XuYuanShuWishYuanWangInfo> here, elsewhere;
  static const wire::Schema schema;
};
MESSAGE(Wishes, OPT(1, day), REP(2, here), REP(3, elsewhere));

// Draws the fruits of a tree. Each stands for a reward for which the player can wish.
std::vector<XuYuanShuYuanWangInfo> DrawFruits(GameServer& server) {
  std::vector<int32_t> rewards;
  for (const auto [id, row] : server.tables.xuYuandata) rewards.push_back(id);
  std::vector<XuYuanShuYuanWangInfo> drawn;
  while (std::ssize(drawn) < fruitsPerTree && !rewards.empty()) {
    const auto reward = rewards.begin() + server.dice.Draw(0, int(rewards.size()));
    drawn.push_back({.id = *reward});
    rewards.erase(reward);
  }
  std::ranges::sort(drawn, {}, &XuYuanShuYuanWangInfo::id);  // the client lists them in this order
  return drawn;
}

// Each blessing raises the chance that the player gets the item he wishes for.
void SetBlessings(const GameServer& server, XuYuanShuYuanWangInfo& wish, int32_t blessings) {
  constexpr int32_t perBlessing = 400, certain = 10'000;  // in ten-thousandths
  wish.wishTimes = std::min(blessings, mostBlessings);
  wish.rate = std::min(wish.wishTimes * perBlessing,
                       certain - server.tables.xuYuandata[wish.id]._successRate);
}

int32_t& StateOf(Tree& tree) {  // Bare, Growing or Ripe
  return tree.infos.at(wholeTree).State;
}

// Returns the fruit for which the player has wished, or nullptr if he hasn't made a wish.
XuYuanShuYuanWangInfo* MainWish(Tree& tree) {
  const auto wish = std::ranges::find(tree.infos, tree.mainID, &XuYuanShuYuanWangInfo::id);
  return wish == tree.infos.end() ? nullptr : &*wish;
}

// Returns the tree as it is now. While it grows, computer-controlled players bless the wish.
Tree& UpdatedTree(Visit& visit) {
  Tree& tree = visit.player.Of<Tree>();
  XuYuanShuYuanWangInfo* wish = MainWish(tree);
  if (!wish || StateOf(tree) != Growing) return tree;
  const int32_t planted = tree.starTtime - ripening;  // starTtime is when the tree will be ripe
  const int32_t age = int32_t(visit.server.now()) - planted;
  SetBlessings(visit.server, *wish, age / secondsPerBlessing);
  if (age >= ripening) StateOf(tree) = Ripe;
  return tree;
}

// Invents a player's wish for today. The factors 5 and 7 only make the players' wishes different.
XuYuanShuYuanWangInfo InventWish(const GameServer& server, int32_t today, size_t player) {
  std::vector<int32_t> rewards;
  for (const auto [id, row] : server.tables.xuYuandata) rewards.push_back(id);
  XuYuanShuYuanWangInfo wish{.id = rewards[(player * 5 + size_t(today)) % rewards.size()]};
  SetBlessings(server, wish, int32_t(player * 7 + size_t(today)) % (mostBlessings + 1));
  return wish;
}

// Returns the wishes of the computer-controlled players. They are invented, and change every day.
// The client has a second list for other servers, so every second player seems to come from there.
Wishes& WishesOfToday(GameServer& server) {
  constexpr size_t most = 20;
  constexpr int32_t otherServer = 2;
  Wishes& wishes = server.World().Of<Wishes>();
  const int32_t today = DayOf(server.now());
  if (wishes.day == today) return wishes;
  wishes = Wishes{.day = today};
  const std::vector<Player>& others = server.Others();
  for (size_t i = 0; i < std::min(others.size(), most); ++i) {
    const XuYuanShuYuanWangInfo wish = InventWish(server, today, i);
    const bool isHere = i % 2 == 0;
    const std::string key = isHere ? KeyOf(server, others[i])
                                   : fmt::format("{}_{}", otherServer, others[i].role->ActorID);
    (isHere ? wishes.here : wishes.elsewhere)
        .push_back({.info = wish, .actorKey = key, .name = others[i].props->ActorName});
  }
  return wishes;
}

// Takes all stored items out of the tree, with the row of the fruit from which each comes.
std::vector<std::pair<const XuYuanData*, ItemInfo>> TakeStored(Visit& visit) {
  std::vector<std::pair<const XuYuanData*, ItemInfo>> stored;
  for (XuYuanShuYuanWangInfo& entry : visit.player.Of<Tree>().infos)
    for (const ItemInfo& item : std::exchange(entry.Items, {}))
      stored.emplace_back(&visit.server.tables.xuYuandata[entry.id], item);
  return stored;
}

// Shows the player's own tree, and whose wishes on this server have already been blessed often.
void ShowTree(Visit& visit, const TosGetXuYuanShuMainInfo&, Tree& reply) {
  reply = UpdatedTree(visit);
  for (const XuYuanShuWishYuanWangInfo& wish : WishesOfToday(visit.server).here)
    if (wish.info->wishTimes > mostBlessings / 2)
      reply.userInfos.push_back(
          {.actorKey = wish.actorKey, .name = wish.name, .mainID = wish.info->id});
}

// The player wishes for one of the fruits, and the tree begins to grow.
void WishForFruit(Visit& visit, const TosXuYuanShuOP& ask, TocXuYuanShuOP&) {
  Tree& tree = UpdatedTree(visit);
  if (StateOf(tree) != Bare || ask.params.empty()) throw Refusal{RET_FAIL};
  tree.mainID = Find(tree.infos, &XuYuanShuYuanWangInfo::id, ask.params[0], RET_FAIL).id;
  StateOf(tree) = Growing;
  tree.starTtime = int32_t(visit.server.now()) + ripening;  // despite its name, when it is ripe
}

// The player pays for other fruits, and gets the items that are still stored in the old ones.
void ReplaceFruits(Visit& visit, const TosXuYuanShuOP&, TocXuYuanShuOP& reply) {
  Tree& tree = UpdatedTree(visit);
  if (tree.mainID) throw Refusal{RET_FAIL};  // he has already wished for one of these fruits
  visit.Pay(VQPROPTYPE_DIAMOND, priceOfNewWishes);
  for (const auto& [row, item] : TakeStored(visit)) visit.Give({item});
  tree.infos = DrawFruits(visit.server);
  for (const XuYuanShuYuanWangInfo& fruit : tree.infos) reply.infos.push_back({.info = fruit});
}

// Lists the player's own wish and those of others, either on this server or on the other ones.
void ShowWishes(Visit& visit, const TosXuYuanShuOP& ask, TocXuYuanShuOP& reply) {
  const bool isElsewhere = !ask.params.empty() && ask.params[0] == 1;
  if (const XuYuanShuYuanWangInfo* own = MainWish(UpdatedTree(visit)))
    reply.infos.push_back({.info = *own,
                           .actorKey = KeyOf(visit.server, visit.player),
                           .name = visit.player.props->ActorName});
  const Wishes& wishes = WishesOfToday(visit.server);
  std::ranges::copy(isElsewhere ? wishes.elsewhere : wishes.here, std::back_inserter(reply.infos));
}

void BlessWish(Visit& visit, const TosXuYuanShuOP& ask, TocXuYuanShuOP& reply) {
  Wishes& wishes = WishesOfToday(visit.server);
  for (auto* list : {&wishes.here, &wishes.elsewhere})
    for (XuYuanShuWishYuanWangInfo& wish : *list) {
      if (wish.actorKey != ask.otherKey || wish.info->wishTimes >= mostBlessings) continue;
      SetBlessings(visit.server, *wish.info, wish.info->wishTimes + 1);
      reply.infos = {wish};
      return;
    }
  throw Refusal{RET_FAIL};
}

// The player picks a ripe fruit. With luck, there is an item in it, which the tree stores for him.
void PickFruit(Visit& visit, const TosXuYuanShuOP& ask, TocXuYuanShuOP& reply) {
  Tree& tree = UpdatedTree(visit);
  if (StateOf(tree) != Ripe || ask.params.empty()) throw Refusal{RET_FAIL};
  const int32_t id = ask.params[0];
  XuYuanShuYuanWangInfo& fruit = Find(tree.infos, &XuYuanShuYuanWangInfo::id, id, RET_FAIL);
  const XuYuanData& row = visit.server.tables.xuYuandata[id];
  // Blessings by other players have increased fruit.rate.
  if (visit.server.dice.CheckRate(row._successRate + fruit.rate)) {
    AddUp(fruit.Items, {.id = row._rewardId, .count = row._rewardNum});
    reply.infos = {{.info = fruit}};  // the client shows only which item it was
  }
  // He can pick only one fruit for each wish, so the tree is bare now, until he makes another wish.
  for (XuYuanShuYuanWangInfo& entry : tree.infos) entry.wishTimes = entry.rate = 0;
  StateOf(tree) = Bare;
  tree.mainID = tree.starTtime = 0;
}

void SellStored(Visit& visit, const TosXuYuanShuOP&, TocXuYuanShuOP&) {
  int32_t stones = 0;
  for (const auto& [row, item] : TakeStored(visit)) stones += StonesFor(*row, item.count);
  if (!stones) throw Refusal{RET_FIGHT_NOTHAVEGETREWARD};
  visit.Gain(VQPROPTYPE_DIAMOND, stones);
}

void TakeOutStored(Visit& visit, const TosXuYuanShuOP&, TocXuYuanShuOP& reply) {
  const auto stored = TakeStored(visit);
  if (stored.empty()) throw Refusal{RET_FIGHT_NOTHAVEGETREWARD};
  for (const auto& [row, item] : stored) {
    visit.Give({item});
    reply.infos.push_back({.info = XuYuanShuYuanWangInfo{.id = row->_id, .Items = {item}}});
  }
}

}  // namespace

// Registers all that the server does about the wishing tree.
void AnswerWishingTree(GameServer& server) {
  server.AtStart(
      [&server](Player& player, Progress) { player.Of<Tree>().infos = DrawFruits(server); });
  server.On(ShowTree);
  const auto on = [&server](int32_t operation, auto answer) {
    server.On(&TosXuYuanShuOP::type, operation, answer);
  };
  on(MakeWish, WishForFruit);
  on(NewOffers, ReplaceFruits);
  on(ListWishes, ShowWishes);
  on(Bless, BlessWish);
  on(Pick, PickFruit);
  on(BreakDown, SellStored);
  on(TakeOut, TakeOutStored);
}
