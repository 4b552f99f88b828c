#include "sandbox/Visit.h"

#include "config/csvmanager.h"
#include "config/equipmentrows.h"
#include "config/item.h"
#include "protocol/bag.h"
#include "protocol/describe.h"
#include "protocol/fight.h"
#include "protocol/gearwork.h"
#include "protocol/ids.h"
#include "protocol/kinds.h"
#include "protocol/partner.h"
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
  std::vector<Told> all;   // messages that the client may not have received
  std::vector<Told> lost;  // messages that will be sent again in a moment
  static const wire::Schema schema;
};
MESSAGE(Unheard, REP(1, all), REP(2, lost));

template <class Item>
bool TakeFromBag(Visit& visit, std::vector<Item>& bag, std::vector<Item> TocUpdatePackageMul::*part,
                 int64_t index, int32_t count, int32_t& id) {
  const auto item = std::ranges::find(bag, index, &Item::index);
  if (item == bag.end()) return false;
  if (count < 1 || item->count < count) throw Refusal{RET_ITEM_NOTENOUGH};
  if constexpr (requires { item->isSuoding; })
    if (item->isSuoding) throw Refusal{RET_OTHER3_ISSUODING};
  id = item->configID;
  item->count -= count;
  TocUpdatePackageMul push{.Updatetype =
                               item->count ? VQPACKAGEUPDATETYPE_UPDATE : VQPACKAGEUPDATETYPE_DEL};
  (push.*part).push_back(*item);
  visit.Push(push);
  if (!item->count) bag.erase(item);
  return true;
}

int PoorIn(CmdPropType money) {
  switch (money) {
    case VQPROPTYPE_MONEY:
      return RET_GOLD_NOT_ENOUGH;
    case VQPROPTYPE_DIAMOND:
      return RET_OTHER5_NOTENOUGHDIAMOND;
    case VQPROPTYPE_GONGXIAN:
      return RET_OTHER3_NOTENOUGHMENPAIGONGXIAN;
    case VQPROPTYPE_MENPAIWEIWANG:
      return RET_MENPAIJOB_NOTENOUGHWEIWANG;
    case VQPROPTYPE_WENCAIVALUE:
      return RET_OTHER1_NOTENOUGHWENCAI;
    case VQPROPTYPE_LIANHUAVALUE:
      return RET_DAZAO_LIANHUAVALUENOTENOUGH;
    default:
      return RET_DAOLV_NOTENOUGHRESOURCE;
  }
}

void Change(ActorProps& props, CmdPropType money, int64_t by) {
  const auto change = [&](auto& value) {
    if (by < 0 && value + by < 0) throw Refusal{PoorIn(money)};
    value += static_cast<std::remove_reference_t<decltype(value)>>(by);
  };
  switch (money) {
    case VQPROPTYPE_MONEY:
      return change(props.Coin);
    case VQPROPTYPE_DIAMOND:
      return change(props.Diamond);
    case VQPROPTYPE_EXP:
      return change(props.Exp);
    case VQPROPTYPE_XIUWEI:
      return change(props.JingjieCurrentXiuwei);
    case VQPROPTYPE_LIANHUAVALUE:
      return change(props.LianhuaValue);
    case VQPROPTYPE_VIPEXP:
      return change(props.VipExp);
    case VQPROPTYPE_GONGXIAN:
      return change(props.MenpaiGongxian);
    case VQPROPTYPE_MENPAIWEIWANG:
      return change(props.MenpaiWeiwang);
    case VQPROPTYPE_XIAYIVALUE:
      return change(props.XiayiValue);
    case VQPROPTYPE_MINGSHENGVALUE:
      return change(props.MingshengValue);
    case VQPROPTYPE_ZHANHUN:
      return change(props.ZhanHun);
    case VQPROPTYPE_WENCAIVALUE:
      return change(props.WencaiValue);
    case VQPROPTYPE_JIYUANVALUE:
      return change(props.Jiyuan);
    case VQPROPTYPE_CHONGZHIJIFEN:
      return change(props.ChongZhiJiFen);
    case VQPROPTYPE_SHIDE:
      return change(props.ShiDe);
    case VQPROPTYPE_SHITUVALUE:
      return change(props.ShiTuValue);
    case VQPROPTYPE_TAOLIVALUE:
      return change(props.TaoLiValue);
    default:
      throw std::logic_error("this value isn't paid with");
  }
}

}  // namespace

CmdPropType ValueOf(InfoType use) {
  switch (use) {
    case InfoType::Coin:
      return VQPROPTYPE_MONEY;
    case InfoType::Diamond:
      return VQPROPTYPE_DIAMOND;
    case InfoType::Xiuwei:
      return VQPROPTYPE_EXP;
    case InfoType::JingjieXiuwei:
      return VQPROPTYPE_XIUWEI;
    case InfoType::LianhuaValue:
      return VQPROPTYPE_LIANHUAVALUE;
    case InfoType::VipExp:
      return VQPROPTYPE_VIPEXP;
    case InfoType::ShengwangCard:
      return VQPROPTYPE_MINGSHENGVALUE;
    case InfoType::XiayiValue:
      return VQPROPTYPE_XIAYIVALUE;
    case InfoType::ShiDei:
      return VQPROPTYPE_SHIDE;
    case InfoType::ZhanHun:
      return VQPROPTYPE_ZHANHUN;
    case InfoType::GongXianCard:
      return VQPROPTYPE_GONGXIAN;
    default:
      return {};
  }
}

void Visit::Push(const Envelope& envelope, const std::string& body) {
  std::string content;
  AppendNumber(content, int32_t(body.size()));
  if (!writer.Append(frames, {.sub = envelope.sub}, content += body))
    throw std::length_error(envelope.name);
  if (std::optional<std::string> again = ToldAgain(envelope.sub, body))
    player.Of<Unheard>().all.push_back({.sub = envelope.sub, .body = std::move(*again)});
}

void Visit::PushProps(std::vector<CmdPropType> types) {
  TocUpdateProps push{.props = player.props};
  push.props->propTypes = std::move(types);
  Push(push);
}

// Sends messages again that were lost when the last connection ended.
void Visit::RepeatUnheard() {
  constexpr int32_t untilThereIsAScreen = 2;
  Unheard& unheard = player.Of<Unheard>();
  std::ranges::move(std::exchange(unheard.all, {}), std::back_inserter(unheard.lost));
  if (unheard.lost.empty()) return;
  Later(
      [](Visit& later) {
        for (const Told& told : std::exchange(later.player.Of<Unheard>().lost, {}))
          later.Push({.name = "what was unheard", .sub = uint16_t(told.sub)}, told.body);
      },
      untilThereIsAScreen);
}

bool Visit::ForgetWhatWasHeard() {
  return !std::exchange(player.Of<Unheard>().all, {}).empty();
}

void Visit::Later(std::function<void(Visit&)> work, int32_t seconds) {
  plans.push_back({.at = server.now() + seconds, .work = std::move(work)});
}

void Visit::AnswerLater(std::function<void(Visit&)> work, int32_t seconds) {
  server.promises.push_back(
      {{.at = server.now() + seconds, .work = std::move(work)}, player.role->ActorID});
}

void Visit::Give(const std::vector<ItemInfo>& items, bool areBound) {
  TocPackageAll& bags = *player.bags;
  size_t gear = bags.Equips.size(), treasures = bags.MagicWeapons.size();
  TocUpdatePackageMul push{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE};
  // Bound items can't be traded, so they need a separate stack.
  const int32_t bindFlag = areBound ? Binding::Bound : Binding::Unbound;
  const auto stack = [this, bindFlag](std::vector<PackageItemInfo>& bag, const ItemInfo& item) {
    for (PackageItemInfo& present : bag)
      if (present.configID == item.id && present.bindFlag == bindFlag)
        return present.count += item.count, present;
    return bag.emplace_back(PackageItemInfo{.index = ++player.lastItem,
                                            .configID = item.id,
                                            .count = item.count,
                                            .bindFlag = bindFlag});
  };
  for (const ItemInfo& item : items) {
    const Inventory* kind = server.tables.inventory.Find(item.id);
    if (!kind) continue;
    // Coins, spirit stones and similar items never get into a bag. They are added to the player's
    // currencies.
    if (const ItemAutoUseData* use = server.tables.itemAutoUseData.Find(item.id)) {
      Gain(ValueOf(use->infoTypes.at(0)), int64_t{use->values.at(0)} * item.count);
      continue;
    }
    if (KeepFragments(*this, *kind, item.count) || KeepNests(*this, item.id, item.count)) continue;
    switch (kind->InventoryType) {
      case InventoryType::Equip:
        for (int32_t i = 0; i < item.count; ++i) {
          bags.Equips.push_back(MakeEquip(server.tables, player, *kind));
          if (areBound) bags.Equips.back().bindFlag = Binding::Bound;
        }
        break;
      case InventoryType::MagicWeapon:
      case InventoryType::MagicWeaponPart:
        for (int32_t i = 0; i < item.count; ++i)
          Awaken(server,
                 bags.MagicWeapons.emplace_back(MakeTreasure(server.tables, player, item.id)));
        break;
      case InventoryType::Jewel:
      case InventoryType::LingPo:
        push.BaoShis.push_back(stack(bags.BaoShis, item));
        break;
      case InventoryType::Herbs:
      case InventoryType::SkillBook:
        push.SkillBooks.push_back(stack(bags.skillBooks, item));
        break;
      default:
        push.Items.push_back(stack(bags.Items, item));
    }
  }
  gear = AddPieces(push.Equips, bags.Equips, gear);
  treasures = AddPieces(push.MagicWeapons, bags.MagicWeapons, treasures);
  if (!items.empty()) Push(push);
  PushPieces(*this, bags.Equips, gear, &TocUpdatePackageMul::Equips);
  PushPieces(*this, bags.MagicWeapons, treasures, &TocUpdatePackageMul::MagicWeapons);
}

const Inventory& Visit::KindOf(int64_t index) const {
  const TocPackageAll& bags = *player.bags;
  int32_t id = 0;
  const auto look = [&](const auto& bag) {
    for (const auto& item : bag)
      if (item.index == index) id = item.configID;
  };
  look(bags.Items);
  look(bags.BaoShis);
  look(bags.Equips);
  look(bags.MagicWeapons);
  look(bags.skillBooks);
  if (!id) throw Refusal{RET_USEITEM_CANNOTFINDITEM};
  return server.tables.inventory[id];
}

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
  std::ranges::stable_sort(stacks, {}, &PackageItemInfo::bindFlag);
  for (const PackageItemInfo& stack : stacks) {
    const int32_t part = std::min(stack.count, count);
    if (part > 0) TakeFrom(stack.index, part);
    count -= part;
  }
}

const Inventory& Visit::TakeFrom(int64_t index, int32_t count) {
  TocPackageAll& bags = *player.bags;
  int32_t id = 0;
  const auto take = [&](auto& bag, auto part) {
    return TakeFromBag(*this, bag, part, index, count, id);
  };
  if (!take(bags.Items, &TocUpdatePackageMul::Items) &&
      !take(bags.BaoShis, &TocUpdatePackageMul::BaoShis) &&
      !take(bags.Equips, &TocUpdatePackageMul::Equips) &&
      !take(bags.MagicWeapons, &TocUpdatePackageMul::MagicWeapons) &&
      !take(bags.skillBooks, &TocUpdatePackageMul::SkillBooks))
    throw Refusal{RET_USEITEM_CANNOTFINDITEM};
  return server.tables.inventory[id];
}

void Visit::Gain(CmdPropType money, int64_t amount) {
  Change(*player.props, money, amount);
  if (money == VQPROPTYPE_SHIDE) {  // the client also gets the sum of all that he has ever gained
    player.props->LeiJiShiDe += amount;
    PushProps({VQPROPTYPE_LEIJISHIDE});
  }
  PushProps({money});
}

void Visit::Pay(CmdPropType money, int64_t price) {
  if (price < 0) throw Refusal{RET_FAIL};
  Change(*player.props, money, -price);
  PushProps({money});
}

int32_t Visit::Pair(int32_t type) const {
  return player.Pair(type);
}

void Visit::SetPair(int32_t type, int32_t value) {
  Push(TocUpdatePropCoupleInfo{.infos = {player.SetPair(type, value)}});
}

void Visit::AddToPair(int32_t type, int32_t by) {
  SetPair(type, Pair(type) + by);
}

void Visit::PushPairs(std::initializer_list<int32_t> types) {
  TocUpdatePropCoupleInfo pairs;
  for (const int32_t type : types) pairs.infos.push_back(player.SetPair(type, Pair(type)));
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

void Visit::PushStats(const CharTotalData& character) {
  const BattleProperty stats = StatsOf(server.tables, player, character);
  Push(ToMessage(character.mainData->id, stats));
  if (character.mainData->id != 1) {
    if (GiftOf(server.tables, character) > 0) PushStats(Character(1));
    return;
  }
  const int64_t power = PowerOf(server.tables, stats);
  if (std::exchange(player.props->Power, power) != power) PushProps({VQPROPTYPE_POWER});
  if (const int32_t luck = int32_t(stats._lucky); luck > Pair(greatestLuck))
    SetPair(greatestLuck, luck);
}

// Levels the character up if he has enough experience. From the level `firstLevelByHand` on, the
// player can turn this off.
void Visit::PushExp(CharTotalData& character) {
  CharMainData& main = *character.mainData;
  const int32_t before = main.lv;
  while (main.lv < firstLevelByHand || player.props->IsAotoUpgrade) {
    const UpGradeData* row = server.tables.upGradeData.Find(main.lv);
    if (!row || main.exp < row->upExp || !server.tables.upGradeData.Find(main.lv + 1)) break;
    main.exp -= row->upExp;
    ++main.lv;
  }
  main.skillPoint += main.lv - before;
  TocActorCharSingle push{.charIndex = main.id,
                          .types = {CharacterPart::Exp},
                          .charExp = main.exp,
                          .charLv = main.lv,
                          .skillPosPoint = main.skillPoint};
  if (main.lv > before)
    push.types.insert(push.types.end(), {CharacterPart::Level, CharacterPart::ArtPoints});
  Push(push);
  if (main.lv > before) PushStats(character);
}
