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

namespace {

struct Vigour : wire::Message {
  int32_t lastFill{};         // the last day on which his energy was filled up
  int32_t sureEffects{};      // how many forged pieces are sure to have a special effect
  int32_t filledSinceBrew{};  // energy filled up since the last brew began
  static const wire::Schema schema;
};
MESSAGE(Vigour, OPT(1, lastFill), OPT(2, sureEffects), OPT(4, filledSinceBrew));

constexpr int32_t energy = Paired::JingLi;

int32_t MostEnergy(const Player& player) {
  return 100 + 5 * player.props->JingjieLevel;
}

// Returns the last Monday or Friday, when energy is filled up, in days since 1970.
int32_t LastFill(int32_t day) {
  constexpr int32_t firstWeekday = 4, monday = 1, friday = 5;  // the first of 1970 was a Thursday
  const auto weekday = [](int32_t date) { return (date + firstWeekday) % 7; };
  while (weekday(day) != monday && weekday(day) != friday) --day;
  return day;
}

std::map<int32_t, int32_t> Sum(const std::vector<PackageItemInfo>& items) {
  std::map<int32_t, int32_t> sum;
  for (const PackageItemInfo& item : items) sum[item.configID] += item.count;
  return sum;
}

// If any of the materials is bound (it can't be traded), the product is bound, too.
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

// Takes the energy and materials for `times` products, if the player has offered the right ones.
std::vector<PackageItemInfo> PayFor(Visit& visit, const PeiFangData& recipe, int32_t times,
                                    const std::vector<PackageItemInfo>& offered) {
  const int32_t present = visit.ValueOf(energy);
  if (times < 1 || times > present / std::max(recipe.jingli, 1)) throw Refusal{};
  std::map<int32_t, int32_t> price;
  for (size_t i = 0; i < recipe.recipes.size(); ++i)
    price[recipe.recipes[i]] += recipe.numbers.at(i) * times;
  if (Sum(offered) != price) throw Refusal{};
  std::vector<PackageItemInfo> paid = TakeAll(visit, offered);
  // Forging sometimes costs no energy, more often at higher levels of the craft.
  constexpr int32_t chancePerLevel = 400;  // in ten-thousandths
  const int32_t chance = chancePerLevel * LevelOf(visit.server.tables, visit.player, Forging);
  const bool costsEnergy = !IsForged(recipe) || !visit.server.dice.CheckRate(chance);
  if (costsEnergy) visit.SetValue(energy, present - recipe.jingli * times);
  return paid;
}

// Returns the recipe's lesson in the quests about forging: weapons (1), jewellery (2), armour (3).
int32_t LessonOf(const CsvManager& tables, const PeiFangData& recipe) {
  const EquipType place = tables.inventory[recipe.resultIDs].EquipType;
  return place == EquipType::Weapon ? 1 : place <= EquipType::Necklace ? 2 : 3;
}

int32_t ParameterAt(const std::vector<int32_t>& params, size_t index) {
  return index < params.size() ? params[index] : 0;
}

// Returns the name on a forged piece, with a special ending if all portions of stones were added.
std::string MakerOf(const Player& player, int32_t portions, bool isNameless) {
  const std::string name = isNameless ? "无名氏" : player.props->ActorName;
  return portions == mostStonePortions ? name + "·" + forgedAtBest : name;
}

// Gives the forged piece a special effect. An effect card makes this certain. Without one, the
// chance (in ten-thousandths) grows with the added stones and with the player's titles.
void MayGiveEffect(Visit& visit, EquipInfo& piece, int32_t stonePortions) {
  GameServer& server = visit.server;
  int32_t& sureEffects = visit.player.Of<Vigour>().sureEffects;  // from effect cards
  const int32_t chance = stonePortions * effectRatePerPortion + GainsOf(visit.player).specialGear;
  const bool isSure = sureEffects > 0;
  if (isSure) --sureEffects;
  if (!isSure && !server.dice.CheckRate(chance)) return;
  GiveEffect(server.tables, server.dice, piece);
  Award(visit, Title::marvellousSmith);
}

// Counts the forged pieces. After enough of them, the player can choose effects for his equipment.
void CountForged(Visit& visit, int32_t recipe) {
  auto& forged = visit.player.Of<TocUpdateJiaYuanInfo>().peifangDazaoitems;
  ++FindOrAdd(forged, &ItemInfo::id, recipe).count;
  TellHome(visit, HomePart::Recipes);
}

// Returns how many portions of stones the player adds. Refuses if he doesn't have them.
int32_t StonePortions(const Visit& visit, const PeiFangData& recipe, int32_t wanted) {
  if (!recipe.intensify) return 0;  // this recipe takes no stones
  const int32_t portions = std::clamp(wanted, 0, mostStonePortions);
  if (CountOf(visit, recipe.intensify) < portions * recipe.intensifyNum) throw Refusal{};
  return portions;
}

// The player forges a piece of equipment. He can add stones to it, and keep his name off it.
void ForgePiece(Visit& visit, const TosLianQi& ask, TocLianQi&) {
  constexpr size_t portionsIndex = 0, namelessIndex = 2;
  const CsvManager& tables = visit.server.tables;
  const PeiFangData& recipe = tables.peifangdata[ask.id];
  const bool isNameless = ParameterAt(ask.params, namelessIndex) != 0;
  if (LevelOf(tables, visit.player, Forging) < recipe.skillLv) throw Refusal{RET_LEVEL_NOT_ENOUGH};
  const int32_t portions = StonePortions(visit, recipe, ParameterAt(ask.params, portionsIndex));
  const bool areMaterialsBound = AreBound(PayFor(visit, recipe, 1, ask.items));
  if (portions > 0) visit.Take(recipe.intensify, portions * recipe.intensifyNum);

  const Inventory& kind = tables.inventory[recipe.resultIDs];
  EquipInfo piece = MakeEquip(tables, visit.player, kind);
  piece.bindFlag = areMaterialsBound || !kind.bTrade ? Binding::Bound : Binding::Unbound;
  piece.maker = MakerOf(visit.player, portions, isNameless);
  MayGiveEffect(visit, piece, portions);
  visit.player.bags->Equips.push_back(piece);
  visit.Push(TocUpdatePackageMul{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE, .Equips = {piece}});
  Practise(visit, Forging, recipe.jingli);
  visit.Count(TaskManner::LianQi, 1, LessonOf(tables, recipe));
  CountForged(visit, ask.id);
}

// Each recipe page teaches the player the easiest elixir recipe that he doesn't know yet.
void LearnFrom(Visit& visit, const TosUsePackageItem& ask, TocUsePackageItem& reply) {
  constexpr int32_t errorKnowsAll = 1646;
  std::vector<int32_t>& known = visit.player.Of<TocUpdateJiaYuanInfo>().peifangids;
  std::vector<const PeiFangData*> unknown;
  for (const auto [id, recipe] : visit.server.tables.peifangdata)
    if (!IsForged(*recipe) && !std::ranges::count(known, id)) unknown.push_back(recipe);
  const int32_t pages = std::min(ask.count, int32_t(unknown.size()));
  if (pages < 1) throw Refusal{errorKnowsAll};
  std::ranges::stable_sort(unknown, {}, &PeiFangData::skillLv);
  visit.TakeFrom(ask.index, pages);
  reply.count = pages;
  for (int32_t i = 0; i < pages; ++i) known.push_back(unknown[size_t(i)]->id);
  TellHome(visit, HomePart::Recipes);
}

// Draws whether the player succeeds in brewing this elixir. Elixirs without a recipe never fail.
bool BrewingSucceeds(Visit& visit, int32_t elixir) {
  constexpr int32_t chancePerLevel = 100;  // in ten-thousandths
  const CsvManager& tables = visit.server.tables;
  const int32_t skill = chancePerLevel * LevelOf(tables, visit.player, Brewing);
  for (const auto [id, recipe] : tables.peifangdata)
    if (recipe->resultIDs == elixir)
      return visit.server.dice.CheckRate(recipe->resultRates + skill);
  return true;
}

// The player puts the materials for one or more elixirs into the furnace, and spends energy. If he
// cancels this, he gets both back, except for energy that was filled up in the meantime.
void BeginBrew(Visit& visit, const TosLianQi& ask, TocLianQi&) {
  constexpr size_t countIndex = 1;
  const PeiFangData& recipe = visit.server.tables.peifangdata[ask.id];
  const int32_t count = std::max(ParameterAt(ask.params, countIndex), 1);
  TocUpdateJiaYuanInfo& home = visit.player.Of<TocUpdateJiaYuanInfo>();
  const bool isKnown = std::ranges::count(home.peifangids, ask.id) > 0;
  if (home.danlu || !isKnown) throw Refusal{};
  const auto materials = PayFor(visit, recipe, count, ask.items);  // also takes the energy
  home.danlu = LianDanLuData{
      .startTime = int32_t(visit.server.now()), .items = materials, .id = ask.id, .count = count};
  visit.player.Of<Vigour>().filledSinceBrew = 0;  // FillEnergy counts it, for CancelBrew
  TellHome(visit, HomePart::Furnace);
}

// Returns what is in the player's furnace. Refuses if it isn't this recipe.
LianDanLuData BrewOf(const Player& player, int32_t recipe) {
  const auto& brew = player.Of<TocUpdateJiaYuanInfo>().danlu;
  if (!brew || brew->id != recipe) throw Refusal{};
  return *brew;
}

// Refunds the materials and the energy that the player has spent on this brew. If FillEnergy has
// filled up his energy since then, he already has some of it back, and gets only the rest.
void CancelBrew(Visit& visit, const TosLianQi& ask, TocLianQi&) {
  const LianDanLuData brew = BrewOf(visit.player, ask.id);
  visit.player.Of<TocUpdateJiaYuanInfo>().danlu = {};
  const int32_t spent = visit.server.tables.peifangdata[ask.id].jingli * brew.count;
  const int32_t alreadyBack = visit.player.Of<Vigour>().filledSinceBrew;
  visit.AddToValue(energy, std::max(spent - alreadyBack, 0));
  for (const PackageItemInfo& herb : brew.items)
    visit.Give({{.id = herb.configID, .count = herb.count}}, AreBound({herb}));
}

// The player takes the finished elixirs out of the furnace. Each of them may have failed.
void CollectElixirs(Visit& visit, const TosLianQi& ask, TocLianQi& reply) {
  constexpr int32_t tolerance = 2;  // seconds, because the client's clock may be ahead
  const PeiFangData& recipe = visit.server.tables.peifangdata[ask.id];
  const LianDanLuData brew = BrewOf(visit.player, ask.id);
  const int32_t end = brew.startTime + brew.count * recipe.costTime;
  if (visit.server.now() + tolerance < end) throw Refusal{};
  int32_t elixirs = 0;
  for (int32_t i = 0; i < brew.count; ++i)
    if (BrewingSucceeds(visit, recipe.resultIDs)) ++elixirs;
  visit.player.Of<TocUpdateJiaYuanInfo>().danlu = {};
  Practise(visit, Brewing, recipe.jingli * brew.count);
  // The materials are lost. The client shows a refused request as a failed brew.
  if (!elixirs) throw Refusal{};
  reply.params = {elixirs};
  visit.Give({{.id = recipe.resultIDs, .count = elixirs}}, AreBound(brew.items));
}

// Returns the elixir that this mixture of elements gives, or 0. If several fit, the last counts.
int32_t ElixirOf(const CsvManager& tables, const Elements& mixture) {
  int32_t elixir = 0;
  for (const DanYaoPeiFangData* recipe : tables.danyaoPeiFangData)
    if (Mix(tables, recipe->ids) == mixture) elixir = recipe->elixirID;
  return elixir;
}

// The player can try any herbs. The right mixture of elements gives an elixir.
void TryHerbs(Visit& visit, const TosLianHuaLuOP& ask, TocLianHuaLuOP& reply) {
  const CsvManager& tables = visit.server.tables;
  std::vector<std::pair<int32_t, int32_t>> herbs;
  int32_t count = 0;
  for (const PackageItemInfo& stack : ask.items) {
    herbs.emplace_back(stack.configID, stack.count);
    count += stack.count;
  }
  if (count < 1 || count > mostHerbsInFurnace) throw Refusal{};
  reply.items = TakeAll(visit, ask.items);
  const int32_t elixir = ElixirOf(tables, Mix(tables, herbs));
  reply.blianhuaSuccess = elixir != 0;  // says only that the mixture is right
  if (elixir && BrewingSucceeds(visit, elixir)) reply.resultItems = {{.id = elixir, .count = 1}};
  visit.Give(reply.resultItems, AreBound(reply.items));
}

// Gives a player who doesn't start as a beginner the skill of a smith, and some elixir recipes.
void TeachCrafts(const CsvManager& tables, Player& player, Progress progress) {
  constexpr int32_t levelOfEasyRecipes = 3, noSlot = -1, exp = 60;
  const bool isInMiddle = progress == Progress::Middle;
  for (const auto [id, recipe] : tables.peifangdata)
    if (!IsForged(*recipe) && (recipe->skillLv <= levelOfEasyRecipes || !isInMiddle))
      player.Of<TocUpdateJiaYuanInfo>().peifangids.push_back(id);
  const int32_t smithLevel = isInMiddle ? 4 : 10;
  const int32_t firstLevel = tables.skillPosTypeData[Forging].skillID;
  player.chars.at(0).skills.push_back(
      {.pos = noSlot, .skillID = firstLevel + smithLevel - 1, .exp = exp});
}

// Players who don't start as beginners have forged enough pieces to choose special effects.
void CountEarlierPieces(const CsvManager& tables, Player& player) {
  constexpr int32_t enough = 60;
  std::set<int32_t> realms;
  for (const auto [id, recipe] : tables.peifangdata)
    if (realms.insert(recipe->skillLv).second)
      player.Of<TocUpdateJiaYuanInfo>().peifangDazaoitems.push_back({.id = id, .count = enough});
}

// Makes the bag large enough, because brewing stops when it is full.
void EnlargeBag(Player& player) {
  constexpr int32_t room = 40;
  int32_t& most = player.props->InventoryNumMax;
  most = std::max(most, 2 * int32_t(player.bags->Items.size()) + room);
}

// Fills up the player's energy if a Monday or Friday has begun since the last time.
void FillEnergy(Player& player) {
  Vigour& vigour = player.Of<Vigour>();
  const int32_t lastFill = LastFill(player.today);
  if (vigour.lastFill == lastFill) return;
  vigour.lastFill = lastFill;
  const int32_t left = player.ValueOf(energy), full = std::max(left, MostEnergy(player));
  vigour.filledSinceBrew += full - left;  // CancelBrew won't refund the same energy again
  player.SetValue(energy, full);
}

// Each card makes sure that one more forged piece gets a special effect.
void UseEffectCards(Visit& visit, const TosUsePackageItem& ask, TocUsePackageItem&) {
  visit.TakeFrom(ask.index, ask.count);
  visit.player.Of<Vigour>().sureEffects += ask.count;
}

}  // namespace

// Registers all that the server does about forging equipment and brewing elixirs.
void AnswerFurnaces(GameServer& server) {
  server.AtStart([&server](Player& player, Progress progress) {
    player.SetValue(energy, MostEnergy(player));
    if (progress == Progress::Beginner) return;
    EnlargeBag(player);
    TeachCrafts(server.tables, player, progress);
    CountEarlierPieces(server.tables, player);
  });
  server.AtNewDay(FillEnergy);
  server.On(&TosLianQi::type, FurnaceOp::Forge, ForgePiece);
  server.On(&TosLianQi::type, FurnaceOp::Brew, BeginBrew);
  server.On(&TosLianQi::type, FurnaceOp::Cancel, CancelBrew);
  server.On(&TosLianQi::type, FurnaceOp::Collect, CollectElixirs);
  server.On(TryHerbs);
  constexpr int32_t recipePage = 541, effectCard = 525;
  server.On(&TosUsePackageItem::configID, recipePage, LearnFrom);
  server.On(&TosUsePackageItem::configID, effectCard, UseEffectCards);
}
