#include "sandbox/Visit.h"

#include "config/csvmanager.h"
#include "config/equipmentrows.h"
#include "config/item.h"
#include "protocol/bag.h"
#include "protocol/describe.h"
#include "protocol/gearwork.h"
#include "protocol/ids.h"
#include "protocol/kinds.h"
#include "protocol/ruins.h"
#include "rules/levels.h"
#include "sandbox/GameServer.h"
#include "sandbox/cultivation/growth.h"
#include "sandbox/items/bags.h"
#include "sandbox/newpieces.h"
#include "sandbox/palace/palace.h"
#include "sandbox/partners/partners.h"
#include "sandbox/stats.h"
#include "sandbox/toldonce.h"
#include "sandbox/treasures/treasures.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

struct Told : wire::Message {
  int32_t sub{};
  std::string body;
  static const wire::Schema schema;
};
MESSAGE(Told, REQ(1, sub), REQ(2, body));

struct Unheard : wire::Message {
  std::vector<Told> underway;  // messages that the client may not have received yet
  std::vector<Told> lost;      // messages that will be sent again in a moment
  static const wire::Schema schema;
};
MESSAGE(Unheard, REP(1, underway), REP(2, lost));

// Takes items from a stack if it is in this bag, and tells the client. Returns the id of the items.
template <class Item>
std::optional<int32_t> TakeFromBag(Visit& visit, std::vector<Item>& bag,
                                   std::vector<Item> TocUpdatePackageMul::*part, int64_t index,
                                   int32_t count) {
  const auto item = std::ranges::find(bag, index, &Item::index);
  if (item == bag.end()) return {};
  if (count < 1 || item->count < count) throw Refusal{RET_ITEM_NOTENOUGH};
  if constexpr (requires { item->isSuoding; })
    if (item->isSuoding) throw Refusal{RET_OTHER3_ISSUODING};
  const int32_t id = item->configID;
  item->count -= count;
  TocUpdatePackageMul push{.Updatetype =
                               item->count ? VQPACKAGEUPDATETYPE_UPDATE : VQPACKAGEUPDATETYPE_DEL};
  (push.*part).push_back(*item);
  visit.Push(push);
  if (!item->count) bag.erase(item);
  return id;
}

// Returns the error code that tells the player that he hasn't enough of this currency.
int ShortageOf(CmdPropType money) {
  constexpr std::pair<CmdPropType, int> codes[] = {
      {VQPROPTYPE_MONEY, RET_GOLD_NOT_ENOUGH},
      {VQPROPTYPE_DIAMOND, RET_OTHER5_NOTENOUGHDIAMOND},
      {VQPROPTYPE_GONGXIAN, RET_OTHER3_NOTENOUGHMENPAIGONGXIAN},
      {VQPROPTYPE_MENPAIWEIWANG, RET_MENPAIJOB_NOTENOUGHWEIWANG},
      {VQPROPTYPE_WENCAIVALUE, RET_OTHER1_NOTENOUGHWENCAI},
      {VQPROPTYPE_LIANHUAVALUE, RET_DAZAO_LIANHUAVALUENOTENOUGH}};
  for (const auto& [currency, code] : codes)
    if (currency == money) return code;
  return RET_DAOLV_NOTENOUGHRESOURCE;  // a general text
}

// The player's currencies, with the fields that hold them.
constexpr std::pair<CmdPropType, int64_t ActorProps::*> largeCurrencies[] = {
    {VQPROPTYPE_MONEY, &ActorProps::Coin},
    {VQPROPTYPE_EXP, &ActorProps::Exp},
    {VQPROPTYPE_XIUWEI, &ActorProps::JingjieCurrentXiuwei},
    {VQPROPTYPE_XIAYIVALUE, &ActorProps::XiayiValue}};
constexpr std::pair<CmdPropType, int32_t ActorProps::*> smallCurrencies[] = {
    {VQPROPTYPE_DIAMOND, &ActorProps::Diamond},
    {VQPROPTYPE_LIANHUAVALUE, &ActorProps::LianhuaValue},
    {VQPROPTYPE_VIPEXP, &ActorProps::VipExp},
    {VQPROPTYPE_GONGXIAN, &ActorProps::MenpaiGongxian},
    {VQPROPTYPE_MENPAIWEIWANG, &ActorProps::MenpaiWeiwang},
    {VQPROPTYPE_MINGSHENGVALUE, &ActorProps::MingshengValue},
    {VQPROPTYPE_ZHANHUN, &ActorProps::ZhanHun},
    {VQPROPTYPE_WENCAIVALUE, &ActorProps::WencaiValue},
    {VQPROPTYPE_JIYUANVALUE, &ActorProps::Jiyuan},
    {VQPROPTYPE_CHONGZHIJIFEN, &ActorProps::ChongZhiJiFen},
    {VQPROPTYPE_SHIDE, &ActorProps::ShiDe},
    {VQPROPTYPE_SHITUVALUE, &ActorProps::ShiTuValue},
    {VQPROPTYPE_TAOLIVALUE, &ActorProps::TaoLiValue}};

// Adds to one of the player's currencies, or takes from it if `by` is negative.
void ChangeCurrency(ActorProps& props, CmdPropType money, int64_t by) {
  const auto change = [&](auto& value) {
    if (by < 0 && value + by < 0) throw Refusal{ShortageOf(money)};
    value += static_cast<std::remove_reference_t<decltype(value)>>(by);
  };
  for (const auto& [currency, field] : largeCurrencies)
    if (currency == money) return change(props.*field);
  for (const auto& [currency, field] : smallCurrencies)
    if (currency == money) return change(props.*field);
  throw std::logic_error("this value isn't a currency");
}

// Some items never get into a bag. Adds them to what the player has elsewhere, or returns false.
bool KeepOutsideBags(Visit& visit, const Inventory& kind, int32_t count) {
  // Coins, spirit stones and similar items become currencies. The table names one for each item.
  if (const ItemAutoUseData* use = visit.server.tables.itemAutoUseData.Find(kind.id)) {
    visit.Gain(CurrencyOf(use->infoTypes.at(0)), int64_t{use->values.at(0)} * count);
    return true;
  }
  return KeepFragments(visit, kind, count) || KeepNests(visit, kind.id, count);
}

// Adds items to their stack in the bag, and returns it. Bound items have a stack of their own.
PackageItemInfo Stack(Player& player, std::vector<PackageItemInfo>& bag, int32_t id, int32_t count,
                      int32_t bindFlag) {
  for (PackageItemInfo& stack : bag)
    if (stack.configID == id && stack.bindFlag == bindFlag) {
      stack.count += count;
      return stack;
    }
  return bag.emplace_back(PackageItemInfo{
      .index = ++player.lastItem, .configID = id, .count = count, .bindFlag = bindFlag});
}

// Puts items into the bag for their kind. Adds changed stacks to `push`. Visit::Give itself sends
// equipment and treasures, which may be too many for one message.
void PutIntoBag(Visit& visit, const Inventory& kind, int32_t count, bool areBound,
                TocUpdatePackageMul& push) {
  Player& player = visit.player;
  const CsvManager& tables = visit.server.tables;
  TocPackageAll& bags = *player.bags;
  const auto stackIn = [&](std::vector<PackageItemInfo>& bag) {
    return Stack(player, bag, kind.id, count, areBound ? Binding::Bound : Binding::Unbound);
  };
  switch (kind.InventoryType) {
    case InventoryType::Equip:
      for (int32_t i = 0; i < count; ++i) {
        bags.Equips.push_back(MakeEquip(tables, player, kind));
        if (areBound) bags.Equips.back().bindFlag = Binding::Bound;
      }
      break;
    case InventoryType::MagicWeapon:
    case InventoryType::MagicWeaponPart:  // treasures and their parts are always bound
      for (int32_t i = 0; i < count; ++i)
        Awaken(tables, visit.server.dice,
               bags.MagicWeapons.emplace_back(MakeTreasure(tables, player, kind.id)));
      break;
    case InventoryType::Jewel:
    case InventoryType::LingPo:
      push.BaoShis.push_back(stackIn(bags.BaoShis));
      break;
    case InventoryType::Herbs:  // the client keeps them in the same bag as skill books
    case InventoryType::SkillBook:
      push.SkillBooks.push_back(stackIn(bags.skillBooks));
      break;
    default:
      push.Items.push_back(stackIn(bags.Items));
  }
}

// Levels the character up as long as he has enough experience, and returns how often. From the
// level `firstLevelByHand` on, the player can turn this off.
int32_t LevelUp(const CsvManager& tables, const ActorProps& props, CharMainData& character) {
  const int32_t before = character.lv;
  while (character.lv < firstLevelByHand || props.IsAotoUpgrade) {
    const UpGradeData* level = tables.upGradeData.Find(character.lv);
    const bool hasNext = tables.upGradeData.Find(character.lv + 1);
    if (!level || !hasNext || character.exp < level->upExp) break;
    character.exp -= level->upExp;
    ++character.lv;
  }
  return character.lv - before;
}

}  // namespace

// Returns the currency that the player gets from items of this type, or 0 for other items.
CmdPropType CurrencyOf(InfoType use) {
  using enum InfoType;
  constexpr std::pair<InfoType, CmdPropType> currencies[] = {
      {Coin, VQPROPTYPE_MONEY},
      {Diamond, VQPROPTYPE_DIAMOND},
      {Xiuwei, VQPROPTYPE_EXP},
      {JingjieXiuwei, VQPROPTYPE_XIUWEI},
      {LianhuaValue, VQPROPTYPE_LIANHUAVALUE},
      {VipExp, VQPROPTYPE_VIPEXP},
      {ShengwangCard, VQPROPTYPE_MINGSHENGVALUE},
      {XiayiValue, VQPROPTYPE_XIAYIVALUE},
      {ShiDei, VQPROPTYPE_SHIDE},
      {ZhanHun, VQPROPTYPE_ZHANHUN},
      {GongXianCard, VQPROPTYPE_GONGXIAN}};
  for (const auto& [type, currency] : currencies)
    if (type == use) return currency;
  return {};
}

// Adds a message to those that wait to be sent to the client.
void Visit::Push(const Envelope& envelope, const std::string& body) {
  std::string content;
  AppendNumber(content, int32_t(body.size()));
  content += body;
  if (!writer.Append(frames, {.sub = envelope.sub}, content))
    throw std::length_error(envelope.name);
  // Some messages, such as rewards, are sent again if the connection breaks before they arrive. A
  // long one is shortened then: after a fight, only its result is repeated.
  if (std::optional<std::string> repetition = RepetitionOf(envelope.sub, body))
    player.Of<Unheard>().underway.push_back({.sub = envelope.sub, .body = std::move(*repetition)});
}

void Visit::PushProps(std::vector<CmdPropType> types) {
  TocUpdateProps push{.props = player.props};
  push.props->propTypes = std::move(types);
  Push(push);
}

// Call this when the player has connected again. Messages that were still underway when his last
// connection ended are lost. They are sent again as soon as the client can show them.
void Visit::RepeatUnheard() {
  Unheard& unheard = player.Of<Unheard>();
  std::ranges::move(unheard.underway, std::back_inserter(unheard.lost));
  unheard.underway.clear();  // from now on, it lists the messages of the new connection
  if (unheard.lost.empty()) return;
  const auto sendLost = [](Visit& later) {
    const std::vector<Told> lost = std::exchange(later.player.Of<Unheard>().lost, {});
    for (const Told& message : lost)
      later.Push({.name = "a repeated message", .sub = uint16_t(message.sub)}, message.body);
  };
  constexpr int32_t secondsToLoadScreen = 2;
  Later(sendLost, secondsToLoadScreen);
}

bool Visit::ForgetWhatWasHeard() {
  return !std::exchange(player.Of<Unheard>().underway, {}).empty();
}

void Visit::Later(std::function<void(Visit&)> work, int32_t seconds) {
  plans.push_back({.at = server.now() + seconds, .work = std::move(work)});
}

void Visit::AnswerLater(std::function<void(Visit&)> work, int32_t seconds) {
  server.promises.push_back(
      {{.at = server.now() + seconds, .work = std::move(work)}, player.role->ActorID});
}

// Adds items to the player's bags, and tells the client. Bound items can't be traded.
void Visit::Give(const std::vector<ItemInfo>& items, bool areBound) {
  if (items.empty()) return;
  TocPackageAll& bags = *player.bags;
  const size_t firstNewPiece = bags.Equips.size(), firstNewTreasure = bags.MagicWeapons.size();
  TocUpdatePackageMul push{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE};
  for (const ItemInfo& item : items) {
    const Inventory* kind = server.tables.inventory.Find(item.id);
    if (!kind) continue;
    const bool isKeptElsewhere = KeepOutsideBags(*this, *kind, item.count);
    if (!isKeptElsewhere) PutIntoBag(*this, *kind, item.count, areBound, push);
  }
  // The first message takes as many pieces as it has room for. Others follow with the rest.
  const size_t restOfPieces = AddPieces(push.Equips, bags.Equips, firstNewPiece);
  const size_t restOfTreasures = AddPieces(push.MagicWeapons, bags.MagicWeapons, firstNewTreasure);
  Push(push);
  PushPieces(*this, bags.Equips, restOfPieces, &TocUpdatePackageMul::Equips);
  PushPieces(*this, bags.MagicWeapons, restOfTreasures, &TocUpdatePackageMul::MagicWeapons);
}

const Inventory& Visit::KindOf(int64_t index) const {
  const TocPackageAll& bags = *player.bags;
  int32_t id = 0;
  const auto searchIn = [&](const auto& bag) {
    for (const auto& item : bag)
      if (item.index == index) id = item.configID;
  };
  searchIn(bags.Items);
  searchIn(bags.BaoShis);
  searchIn(bags.Equips);
  searchIn(bags.MagicWeapons);
  searchIn(bags.skillBooks);
  if (!id) throw Refusal{RET_USEITEM_CANNOTFINDITEM};
  return server.tables.inventory[id];
}

// Takes `count` items with this id from the bags, from several stacks if necessary.
void Visit::Take(int32_t id, int32_t count) {
  std::vector<PackageItemInfo> stacks;
  int64_t owned = 0;
  for (const auto* bag : {&player.bags->Items, &player.bags->BaoShis, &player.bags->skillBooks})
    for (const PackageItemInfo& stack : *bag)
      if (stack.configID == id) {
        stacks.push_back(stack);
        owned += stack.count;
      }
  if (stacks.empty()) throw Refusal{RET_USEITEM_CANNOTFINDITEM};
  if (count < 1 || owned < count) throw Refusal{RET_ITEM_NOTENOUGH};
  // Takes bound stacks first, so that the player keeps the items that he can trade.
  std::ranges::stable_partition(
      stacks, [](const PackageItemInfo& stack) { return stack.bindFlag == Binding::Bound; });
  for (const PackageItemInfo& stack : stacks) {
    const int32_t part = std::min(stack.count, count);
    if (part > 0) TakeFrom(stack.index, part);
    count -= part;
  }
}

const Inventory& Visit::TakeFrom(int64_t index, int32_t count) {
  TocPackageAll& bags = *player.bags;
  std::optional<int32_t> id;
  const auto tryBag = [&](auto& bag, auto partOfPush) {
    if (!id) id = TakeFromBag(*this, bag, partOfPush, index, count);
  };
  tryBag(bags.Items, &TocUpdatePackageMul::Items);
  tryBag(bags.BaoShis, &TocUpdatePackageMul::BaoShis);
  tryBag(bags.Equips, &TocUpdatePackageMul::Equips);
  tryBag(bags.MagicWeapons, &TocUpdatePackageMul::MagicWeapons);
  tryBag(bags.skillBooks, &TocUpdatePackageMul::SkillBooks);
  if (!id) throw Refusal{RET_USEITEM_CANNOTFINDITEM};
  return server.tables.inventory[*id];
}

// Adds to one of the player's currencies, and tells the client.
void Visit::Gain(CmdPropType money, int64_t amount) {
  ChangeCurrency(*player.props, money, amount);
  if (money == VQPROPTYPE_SHIDE) {  // the client also gets the sum of all that he has ever gained
    player.props->LeiJiShiDe += amount;
    PushProps({VQPROPTYPE_LEIJISHIDE});
  }
  PushProps({money});
}

void Visit::Pay(CmdPropType money, int64_t price) {
  if (price < 0) throw Refusal{RET_FAIL};
  ChangeCurrency(*player.props, money, -price);
  PushProps({money});
}

void Visit::PayExp(int64_t price, int errorCode) {
  CharTotalData& hero = MainCharacter();
  if (hero.mainData->exp < price) throw Refusal{errorCode};
  hero.mainData->exp -= price;
  LevelUpAndPush(hero);
}

void Visit::SetValue(int32_t type, int32_t value) {
  Push(TocUpdatePropCoupleInfo{.infos = {player.SetValue(type, value)}});
}

void Visit::PushValues(std::initializer_list<int32_t> types) {
  TocUpdatePropCoupleInfo pairs;
  for (const int32_t type : types) pairs.infos.push_back(player.SetValue(type, ValueOf(type)));
  Push(pairs);
}

CharTotalData& Visit::Character(int32_t charIndex) {
  return Find(
      player.chars, [](const CharTotalData& each) { return each.mainData->id; }, charIndex,
      RET_FAIL);
}

void Visit::PushCharacter(const CharTotalData& character) {
  Push(TocActorCharData{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE, .chars = {character}});
  PushStats(character);
}

// Sends the client a character's combat stats. For the main character, also updates what depends on
// them: the player's combat power, and the greatest luck that he has ever had.
void Visit::PushStats(const CharTotalData& character) {
  const BattleProperty stats = StatsOf(server.tables, player, character);
  Push(ToMessage(character.mainData->id, stats));
  if (character.mainData->id != mainCharIndex) {
    // A partner may add a share of his attributes to the main character, whose stats then change.
    if (ShareForMainCharacter(server.tables, character) > 0) PushStats(MainCharacter());
    return;
  }
  const int64_t power = PowerOf(server.tables, stats);
  if (std::exchange(player.props->Power, power) != power) PushProps({VQPROPTYPE_POWER});
  if (const int32_t luck = int32_t(stats._lucky); luck > ValueOf(greatestLuck))
    SetValue(greatestLuck, luck);
}

// Call this after changing a character's experience. It may level him up, and tells the client.
void Visit::LevelUpAndPush(CharTotalData& character) {
  CharMainData& main = *character.mainData;
  const int32_t newLevels = LevelUp(server.tables, *player.props, main);
  main.skillPoint += newLevels;
  TocActorCharSingle push{.charIndex = main.id,
                          .types = {CharacterPart::Exp},
                          .charExp = main.exp,
                          .charLv = main.lv,
                          .skillPosPoint = main.skillPoint};
  if (newLevels > 0)
    push.types.insert(push.types.end(), {CharacterPart::Level, CharacterPart::ArtPoints});
  Push(push);
  if (newLevels > 0) PushStats(character);
}
