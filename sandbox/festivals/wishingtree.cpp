#include "rules/wishingtree.h"

#include <algorithm>

#include "config/csvmanager.h"
#include "config/ruinsrows.h"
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

std::vector<XuYuanShuYuanWangInfo> DrawOffers(GameServer& server) {
  std::vector<int32_t> all;
  for (const auto [id, row] : server.tables.xuYuandata) all.push_back(id);
  std::vector<XuYuanShuYuanWangInfo> offers;
  while (std::ssize(offers) < fruits && !all.empty()) {
    const auto drawn = all.begin() + server.dice.Draw(0, int(all.size()));
    offers.push_back({.id = *drawn});
    all.erase(drawn);
  }
  std::ranges::sort(offers, {}, &XuYuanShuYuanWangInfo::id);
  return offers;
}

void SetBlessings(const GameServer& server, XuYuanShuYuanWangInfo& wish, int32_t blessings) {
  constexpr int32_t each = 400, certain = 10'000;
  wish.wishTimes = std::min(blessings, mostBlessings);
  wish.rate =
      std::min(wish.wishTimes * each, certain - server.tables.xuYuandata[wish.id]._successRate);
}

XuYuanShuYuanWangInfo* MainWish(Tree& tree) {
  const auto wish = std::ranges::find(tree.infos, tree.mainID, &XuYuanShuYuanWangInfo::id);
  return wish == tree.infos.end() ? nullptr : &*wish;
}

// Updates the player's wishing tree. While it grows, computer-controlled players bless his wish.
Tree& Grow(Visit& visit) {
  Tree& tree = visit.player.Of<Tree>();
  XuYuanShuYuanWangInfo* wish = MainWish(tree);
  if (!wish || tree.infos.at(wholeTree).State != Growing) return tree;
  const int32_t age = int32_t(visit.server.now()) - (tree.starTtime - ripening);
  SetBlessings(visit.server, *wish, age / secondsPerBlessing);
  if (age >= ripening) tree.infos[wholeTree].State = Ripe;
  return tree;
}

Wishes& WishesOfToday(GameServer& server) {
  Wishes& wishes = server.World().Of<Wishes>();
  const int32_t today = DayOf(server.now());
  if (std::exchange(wishes.day, today) == today) return wishes;
  wishes.here.clear();
  wishes.elsewhere.clear();
  const auto& others = server.Others();
  std::vector<int32_t> rewards;
  for (const auto [id, row] : server.tables.xuYuandata) rewards.push_back(id);
  for (size_t i = 0; i < std::min<size_t>(others.size(), 20); ++i) {
    const bool isHere = i % 2 == 0;
    XuYuanShuYuanWangInfo wish{.id = rewards[(i * 5 + size_t(today)) % rewards.size()]};
    SetBlessings(server, wish, int32_t(i * 7 + size_t(today)) % (mostBlessings + 1));
    (isHere ? wishes.here : wishes.elsewhere)
        .push_back({.info = wish,
                    .actorKey = isHere ? KeyOf(server, others[i])
                                       : fmt::format("2_{}", others[i].role->ActorID),
                    .name = others[i].props->ActorName});
  }
  return wishes;
}

// Removes all items that the player's wishing tree has stored for him, and returns them.
std::vector<std::pair<const XuYuanData*, ItemInfo>> Empty(Visit& visit) {
  std::vector<std::pair<const XuYuanData*, ItemInfo>> stored;
  for (XuYuanShuYuanWangInfo& entry : visit.player.Of<Tree>().infos)
    for (const ItemInfo& item : std::exchange(entry.Items, {}))
      stored.emplace_back(&visit.server.tables.xuYuandata[entry.id], item);
  return stored;
}

void GiveStored(Visit& visit) {
  for (const auto& [row, item] : Empty(visit)) visit.Give({item});
}

void PickFruit(Visit& visit, const TosXuYuanShuOP& ask, TocXuYuanShuOP& reply) {
  Tree& tree = Grow(visit);
  if (tree.infos.size() <= wholeTree || tree.infos[wholeTree].State != Ripe || ask.params.empty())
    throw Refusal{RET_FAIL};
  XuYuanShuYuanWangInfo& fruit =
      Find(tree.infos, &XuYuanShuYuanWangInfo::id, ask.params[0], RET_FAIL);
  const XuYuanData& row = visit.server.tables.xuYuandata[fruit.id];
  if (visit.server.dice.CheckRate(row._successRate + fruit.rate)) {
    AddUp(fruit.Items, {.id = row._rewardId, .count = row._rewardNum});
    reply.infos = {{.info = fruit}};
  }
  for (XuYuanShuYuanWangInfo& entry : tree.infos) entry.wishTimes = entry.rate = 0;
  tree.infos[wholeTree].State = Bare;
  tree.mainID = tree.starTtime = 0;
}

}  // namespace

void AnswerWishingTree(GameServer& server) {
  server.AtStart(
      [&server](Player& player, Progress) { player.Of<Tree>().infos = DrawOffers(server); });
  server.On([&server](Visit& visit, const TosGetXuYuanShuMainInfo&, Tree& reply) {
    reply = Grow(visit);
    for (const XuYuanShuWishYuanWangInfo& wish : WishesOfToday(server).here)
      if (wish.info->wishTimes > mostBlessings / 2)
        reply.userInfos.push_back(
            {.actorKey = wish.actorKey, .name = wish.name, .mainID = wish.info->id});
  });

  const auto on = [&server](int32_t operation, auto answer) {
    server.On(&TosXuYuanShuOP::type, operation, answer);
  };
  on(MakeWish, [](Visit& visit, const TosXuYuanShuOP& ask, TocXuYuanShuOP&) {
    Tree& tree = Grow(visit);
    if (tree.infos.size() <= wholeTree || tree.infos[wholeTree].State != Bare || ask.params.empty())
      throw Refusal{RET_FAIL};
    tree.mainID = Find(tree.infos, &XuYuanShuYuanWangInfo::id, ask.params[0], RET_FAIL).id;
    tree.infos[wholeTree].State = Growing;
    tree.starTtime = int32_t(visit.server.now()) + ripening;
  });
  on(NewOffers, [&server](Visit& visit, const TosXuYuanShuOP&, TocXuYuanShuOP& reply) {
    Tree& tree = Grow(visit);
    if (tree.mainID) throw Refusal{RET_FAIL};
    visit.Pay(VQPROPTYPE_DIAMOND, priceOfNewWishes);
    GiveStored(visit);  // the stored items belong to entries that are replaced now
    tree.infos = DrawOffers(server);
    for (const XuYuanShuYuanWangInfo& offer : tree.infos) reply.infos.push_back({.info = offer});
  });
  on(ListWishes, [&server](Visit& visit, const TosXuYuanShuOP& ask, TocXuYuanShuOP& reply) {
    const bool isEverywhere = !ask.params.empty() && ask.params[0] == 1;
    const Wishes& wishes = WishesOfToday(server);
    Tree& tree = Grow(visit);
    if (const XuYuanShuYuanWangInfo* own = MainWish(tree))
      reply.infos.push_back({.info = *own,
                             .actorKey = KeyOf(server, visit.player),
                             .name = visit.player.props->ActorName});
    const auto& others = isEverywhere ? wishes.elsewhere : wishes.here;
    reply.infos.insert(reply.infos.end(), others.begin(), others.end());
  });
  on(Bless, [&server](Visit&, const TosXuYuanShuOP& ask, TocXuYuanShuOP& reply) {
    Wishes& wishes = WishesOfToday(server);
    for (auto* list : {&wishes.here, &wishes.elsewhere})
      for (XuYuanShuWishYuanWangInfo& wish : *list)
        if (wish.actorKey == ask.otherKey && wish.info->wishTimes < mostBlessings) {
          SetBlessings(server, *wish.info, wish.info->wishTimes + 1);
          reply.infos = {wish};
          return;
        }
    throw Refusal{RET_FAIL};
  });
  on(Pick, PickFruit);
  on(BreakDown, [](Visit& visit, const TosXuYuanShuOP&, TocXuYuanShuOP&) {
    int32_t stones = 0;
    for (const auto& [row, item] : Empty(visit)) stones += StonesFor(*row, item.count);
    if (!stones) throw Refusal{RET_FIGHT_NOTHAVEGETREWARD};
    visit.Gain(VQPROPTYPE_DIAMOND, stones);
  });
  on(TakeOut, [](Visit& visit, const TosXuYuanShuOP&, TocXuYuanShuOP&) {
    const auto& entries = visit.player.Of<Tree>().infos;
    if (std::ranges::all_of(entries, [](const auto& entry) { return entry.Items.empty(); }))
      throw Refusal{RET_FIGHT_NOTHAVEGETREWARD};
    GiveStored(visit);
  });
}
