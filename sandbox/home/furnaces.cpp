#include <algorithm>
#include <map>
#include <set>

#include "config/csvmanager.h"
#include "config/elixir.h"
#include "config/item.h"
#include "config/skill.h"
#include "config/taskrows.h"
#include "player/elements.h"
#include "protocol/bag.h"
#include "protocol/describe.h"
#include "protocol/gearwork.h"
#include "protocol/ids.h"
#include "protocol/operations.h"
#include "protocol/ruins.h"
#include "rules/forge.h"
#include "rules/furnace.h"
#include "rules/titles.h"
#include "sandbox/GameServer.h"
#include "sandbox/cultivation/titles.h"
#include "sandbox/home/home.h"
#include "sandbox/items/bags.h"
#include "sandbox/newpieces.h"
#include "sandbox/pairs.h"
#include "sandbox/treasures/treasures.h"

using namespace GameServerMessage;
using namespace QuorinProto;
using namespace FurnaceOp;

namespace {

struct Vigour : wire::Message {
  int32_t filled{};  // the last day on which his energy was filled up
  int32_t lucky{};   // how many forged pieces are sure to have a special effect
  int32_t given{};   // energy filled up since the last brew began
  static const wire::Schema schema;
};
MESSAGE(Vigour, OPT(1, filled), OPT(2, lucky), OPT(4, given));

constexpr int32_t energy = Paired::JingLi;

int32_t MostEnergy(const Player& player) {
  return 100 + 5 * player.props->JingjieLevel;
}

// Returns the last Monday or Friday, when energy is filled up, in days since 1970.
int32_t LastFill(int32_t day) {
  constexpr int32_t thursday = 4, monday = 1, friday = 5;
  const auto weekday = [](int32_t date) { return (date + thursday) % 7; };
  while (weekday(day) != monday && weekday(day) != friday) --day;
  return day;
}

std::map<int32_t, int32_t> Sum(const std::vector<PackageItemInfo>& items) {
  std::map<int32_t, int32_t> sum;
  for (const PackageItemInfo& item : items) sum[item.configID] += item.count;
  return sum;
}

// Returns whether any of the materials is bound, which means that it can't be traded. Then the
// product is bound, too.
bool AreBound(const std::vector<PackageItemInfo>& materials) {
  return std::ranges::any_of(
      materials, [](const PackageItemInfo& each) { return each.bindFlag != Binding::Unbound; });
}

// Takes the items. Looks up whether they are bound, because the request could lie.
std::vector<PackageItemInfo> TakeAll(Visit& visit, std::vector<PackageItemInfo> items) {
  for (PackageItemInfo& item : items) {
    if (item.count < 1 || visit.KindOf(item.index).id != item.configID) throw Refusal{};
    item.bindFlag = IsBound(visit.player, item.index) ? Binding::Bound : Binding::Unbound;
  }
  for (const PackageItemInfo& item : items) visit.TakeFrom(item.index, item.count);
  return items;
}

// Takes the energy and the materials that a recipe needs. The result lists the materials.
std::vector<PackageItemInfo> PayFor(Visit& visit, const PeiFangData& recipe, int32_t times,
                                    const std::vector<PackageItemInfo>& offered) {
  if (times < 1 || times > visit.Pair(energy) / std::max(recipe.jingli, 1)) throw Refusal{};
  std::map<int32_t, int32_t> price;
  for (size_t i = 0; i < recipe.recipes.size(); ++i)
    price[recipe.recipes[i]] += recipe.numbers.at(i) * times;
  const int32_t left = visit.Pair(energy) - recipe.jingli * times;
  if (Sum(offered) != price) throw Refusal{};
  std::vector<PackageItemInfo> paid = TakeAll(visit, offered);
  // Forging sometimes costs no energy, more often at higher levels of the craft.
  constexpr int32_t easyPerLevel = 400;
  const int32_t easy = easyPerLevel * LevelOf(visit.server.tables, visit.player, Forging);
  if (!IsForged(recipe) || !visit.server.dice.CheckRate(easy)) visit.SetPair(energy, left);
  return paid;
}

// Some quests teach the player to forge weapons (1), jewellery (2) or armour (3). Returns which of
// these lessons the recipe belongs to.
int32_t LessonOf(const CsvManager& tables, const PeiFangData& recipe) {
  const EquipType place = tables.inventory[recipe.resultIDs].EquipType;
  return place == EquipType::Weapon ? 1 : place <= EquipType::Necklace ? 2 : 3;
}

int32_t At(const std::vector<int32_t>& params, size_t index) {
  return index < params.size() ? params[index] : 0;
}

// Gives the player the forged equipment. Added stones increase the chance of a special effect.
void HandOver(GameServer& server, Visit& visit, const PeiFangData& recipe, int32_t portions,
              bool isNameless, bool isBound) {
  // If the player has added as many stones as possible, the maker's name gets an ending that shows
  // this. Such equipment yields more when taken apart.
  const bool isAtBest = portions == mostStonePortions;
  const Inventory& kind = server.tables.inventory[recipe.resultIDs];
  EquipInfo piece = MakeEquip(server.tables, visit.player, kind);
  piece.bindFlag = isBound || !kind.bTrade ? Binding::Bound : Binding::Unbound;
  piece.maker = isNameless ? "无名氏" : visit.player.props->ActorName;
  if (isAtBest) piece.maker += "·满强化打造";
  int32_t& lucky = visit.player.Of<Vigour>().lucky;
  if (lucky > 0 ||
      server.dice.CheckRate(portions * effectRatePerPortion + GainsOf(visit.player).specialGear)) {
    lucky = std::max(lucky - 1, 0);
    GiveEffect(server.tables, server.dice, piece);
    Award(visit, Title::marvellousSmith);
  }
  visit.player.bags->Equips.push_back(piece);
  visit.Push(TocUpdatePackageMul{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE, .Equips = {piece}});
}

// Counts the equipment that the player has forged with this recipe. After forging enough pieces, he
// can choose a special effect for his equipment.
void CountForged(Visit& visit, int32_t recipe) {
  auto& forged = visit.player.Of<TocUpdateJiaYuanInfo>().peifangDazaoitems;
  ++FindOrAdd(forged, &ItemInfo::id, recipe).count;
  TellHome(visit, HomePart::Recipes);
}

// Each recipe page teaches the player the easiest elixir recipe that he doesn't know yet.
void LearnFrom(Visit& visit, const TosUsePackageItem& ask, TocUsePackageItem& reply) {
  std::vector<int32_t>& known = visit.player.Of<TocUpdateJiaYuanInfo>().peifangids;
  std::vector<const PeiFangData*> unknown;
  for (const auto [id, recipe] : visit.server.tables.peifangdata)
    if (!IsForged(*recipe) && !std::ranges::count(known, id)) unknown.push_back(recipe);
  const int32_t pages = std::min(ask.count, int32_t(unknown.size()));
  constexpr int32_t knowsAll = 1646;
  if (pages < 1) throw Refusal{knowsAll};
  std::ranges::stable_sort(unknown, {}, &PeiFangData::skillLv);
  visit.TakeFrom(ask.index, pages);
  reply.count = pages;
  for (int32_t i = 0; i < pages; ++i) known.push_back(unknown[size_t(i)]->id);
  TellHome(visit, HomePart::Recipes);
}

bool Succeeds(Visit& visit, int32_t elixir) {
  const CsvManager& tables = visit.server.tables;
  const int32_t skill = 100 * LevelOf(tables, visit.player, Brewing);
  for (const auto [id, recipe] : tables.peifangdata)
    if (recipe->resultIDs == elixir)
      return visit.server.dice.CheckRate(recipe->resultRates + skill);
  return true;
}

void Work(GameServer& server, Visit& visit, const TosLianQi& ask, TocLianQi& reply) {
  const PeiFangData& recipe = server.tables.peifangdata[ask.id];
  TocUpdateJiaYuanInfo& home = visit.player.Of<TocUpdateJiaYuanInfo>();
  if (ask.type == Forge) {
    constexpr int32_t tooLow = 3;
    if (LevelOf(server.tables, visit.player, Forging) < recipe.skillLv) throw Refusal{tooLow};
    const int32_t portions =
        recipe.intensify ? std::clamp(At(ask.params, 0), 0, mostStonePortions) : 0;
    if (portions > 0 && CountOf(visit, recipe.intensify) < portions * recipe.intensifyNum)
      throw Refusal{};
    const bool isBound = AreBound(PayFor(visit, recipe, 1, ask.items));
    if (portions > 0) visit.Take(recipe.intensify, portions * recipe.intensifyNum);
    HandOver(server, visit, recipe, portions, At(ask.params, 2) != 0, isBound);
    Practise(visit, Forging, recipe.jingli);
    visit.Count(TaskManner::LianQi, 1, LessonOf(server.tables, recipe));
    return CountForged(visit, ask.id);
  }
  if (ask.type == Brew) {
    const int32_t times = std::max(At(ask.params, 1), 1);
    if (home.danlu || std::ranges::count(home.peifangids, ask.id) == 0) throw Refusal{};
    home.danlu = LianDanLuData{.startTime = int32_t(server.now()),
                               .items = PayFor(visit, recipe, times, ask.items),
                               .id = ask.id,
                               .count = times};
    visit.player.Of<Vigour>().given = 0;
    return TellHome(visit, HomePart::Furnace);
  }
  if (!home.danlu || home.danlu->id != ask.id) throw Refusal{};
  const LianDanLuData brew = *home.danlu;
  if (ask.type == Cancel) {
    home.danlu = {};
    // Gives back the energy that the player has spent on this elixir. If his energy has been filled
    // up since then, he already has some of it back, so this part is subtracted.
    const int32_t spent = recipe.jingli * brew.count;
    visit.AddToPair(energy, std::max(spent - visit.player.Of<Vigour>().given, 0));
    for (const PackageItemInfo& herb : brew.items)
      visit.Give({{.id = herb.configID, .count = herb.count}}, AreBound({herb}));
    return;
  }
  constexpr int32_t patience = 2;  // seconds, because the client's clock may be ahead
  if (server.now() + patience < brew.startTime + brew.count * recipe.costTime) throw Refusal{};
  int32_t elixirs = 0;
  for (int32_t i = 0; i < brew.count; ++i) elixirs += Succeeds(visit, recipe.resultIDs);
  home.danlu = {};
  Practise(visit, Brewing, recipe.jingli * brew.count);
  if (!elixirs) throw Refusal{};
  reply.params = {elixirs};
  visit.Give({{.id = recipe.resultIDs, .count = elixirs}}, AreBound(brew.items));
}

}  // namespace

void AnswerFurnaces(GameServer& server) {
  const CsvManager& tables = server.tables;
  server.AtStart([&tables](Player& player, Progress progress) {
    player.SetPair(energy, MostEnergy(player));
    if (progress == Progress::Beginner) return;
    // Makes the bag large enough, because brewing stops when it is full.
    constexpr int32_t room = 40;
    int32_t& most = player.props->InventoryNumMax;
    most = std::max(most, 2 * int32_t(player.bags->Items.size()) + room);
    for (const auto [id, recipe] : tables.peifangdata)
      if (!IsForged(*recipe) && (recipe->skillLv <= 3 || progress > Progress::Middle))
        player.Of<TocUpdateJiaYuanInfo>().peifangids.push_back(id);
    const int32_t level = progress == Progress::Middle ? 4 : 10;
    player.chars.at(0).skills.push_back(
        {.pos = -1, .skillID = tables.skillPosTypeData[Forging].skillID + level - 1, .exp = 60});
    // A player can choose special effects for equipment only if he has forged enough pieces.
    // Players who don't start as beginners have already forged enough.
    constexpr int32_t forged = 60;
    std::set<int32_t> realms;
    for (const auto [id, recipe] : tables.peifangdata)
      if (realms.insert(recipe->skillLv).second)
        player.Of<TocUpdateJiaYuanInfo>().peifangDazaoitems.push_back({.id = id, .count = forged});
  });
  server.AtNewDay([](Player& player) {
    const int32_t fill = LastFill(player.today);
    if (std::exchange(player.Of<Vigour>().filled, fill) == fill) return;
    const int32_t left = player.Pair(energy), full = std::max(left, MostEnergy(player));
    player.Of<Vigour>().given += full - left;
    player.SetPair(energy, full);
  });

  server.On([&server](Visit& visit, const TosLianQi& ask, TocLianQi& reply) {
    Work(server, visit, ask, reply);
  });

  constexpr int32_t recipePage = 541, luckyCard = 525;
  server.On(&TosUsePackageItem::configID, recipePage, LearnFrom);
  server.On(&TosUsePackageItem::configID, luckyCard,
            [](Visit& visit, const TosUsePackageItem& ask, TocUsePackageItem&) {
              visit.TakeFrom(ask.index, ask.count);
              visit.player.Of<Vigour>().lucky += ask.count;
            });

  // The player can try any herbs. The right mixture of elements gives an elixir.
  server.On([&tables](Visit& visit, const TosLianHuaLuOP& ask, TocLianHuaLuOP& reply) {
    std::vector<std::pair<int32_t, int32_t>> herbs;
    int32_t count = 0;
    for (const PackageItemInfo& stack : ask.items) {
      herbs.emplace_back(stack.configID, stack.count);
      count += stack.count;
    }
    if (count < 1 || count > mostHerbsInFurnace) throw Refusal{};
    reply.items = TakeAll(visit, ask.items);
    const Elements mixture = Mix(tables, herbs);
    for (const DanYaoPeiFangData* elixir : tables.danyaoPeiFangData)
      if (Mix(tables, elixir->ids) == mixture)
        reply.resultItems = {{.id = elixir->elixirID, .count = 1}};
    reply.blianhuaSuccess = !reply.resultItems.empty();
    if (reply.blianhuaSuccess && !Succeeds(visit, reply.resultItems[0].id))
      reply.resultItems.clear();
    visit.Give(reply.resultItems, AreBound(reply.items));
  });
}
