#include "rules/storehouse.h"

#include <algorithm>

#include "protocol/bag.h"
#include "protocol/ids.h"
#include "protocol/operations.h"
#include "protocol/ruins.h"
#include "sandbox/GameServer.h"
#include "sandbox/pairs.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

constexpr int32_t roomPair = Paired::CangKuMaxGrid;

// Moves an item from one list to another, which has room for `room` items.
template <class Item>
Item Move(std::vector<Item>& from, std::vector<Item>& to, int64_t index, int32_t room) {
  const auto item = std::ranges::find(from, index, &Item::index);
  if (item == from.end()) throw Refusal{RET_USEITEM_CANNOTFINDITEM};
  if (int32_t(to.size()) >= room) throw Refusal{RET_PACKAGE_FULL};
  const Item moved = *item;
  from.erase(item);
  to.push_back(moved);
  return moved;
}

// Adds the bag's last item to another stack of the same item, if there is one. Returns the stack
// that the item is now in.
template <class Item>
Item Joined(std::vector<Item>& bag, const Item& last) {
  if constexpr (std::is_same_v<Item, PackageItemInfo>)
    for (PackageItemInfo& stack : bag)
      if (stack.index != last.index && stack.configID == last.configID &&
          stack.bindFlag == last.bindFlag) {
        stack.count += last.count;
        const PackageItemInfo joined = stack;
        bag.pop_back();
        return joined;
      }
  return last;
}

// Puts an item into the storehouse or takes it out. The client updates its bag by itself when an
// item is put in, so the server sends only items that are taken out.
void Carry(Visit& visit, const TosCangKuOp& ask, TocCangKuOp&) {
  const bool isPut = ask.optype == int32_t(CangKuOpType::Put);
  TocPackageAll& bags = *visit.player.bags;
  TocCangKuAll& house = visit.player.Of<TocCangKuAll>();
  TocUpdatePackageMul push{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE};
  const auto carry = [&](auto& bag, auto& shelf, auto& told) {
    if (isPut)
      Move(bag, shelf, ask.index, visit.ValueOf(roomPair));
    else
      told.push_back(Joined(bag, Move(shelf, bag, ask.index, visit.player.props->InventoryNumMax)));
  };
  switch (ask.type) {
    case VQPACKAGETYPE_ITEM:
      carry(bags.Items, house.Items, push.Items);
      break;
    case VQPACKAGETYPE_BAOSHI:
      carry(bags.BaoShis, house.BaoShis, push.BaoShis);
      break;
    case VQPACKAGETYPE_EQUIP:
      carry(bags.Equips, house.Equips, push.Equips);
      break;
    case VQPACKAGETYPE_MAGICWEAPON:
      carry(bags.MagicWeapons, house.MagicWeapons, push.MagicWeapons);
      break;
    case VQPACKAGETYPE_SKILLBOOK:
      carry(bags.skillBooks, house.skillBooks, push.SkillBooks);
      break;
    default:
      throw Refusal{RET_FAIL};
  }
  if (!isPut) visit.Push(push);
}

void Extend(Visit& visit, const TosCangKuOp&, TocCangKuOp&) {
  if (visit.ValueOf(roomPair) >= StorehouseRoom::most) throw Refusal{RET_INVENTORY_MAXLIMIT};
  visit.Pay(VQPROPTYPE_DIAMOND, StorehouseRoom::price);
  visit.AddToValue(roomPair, StorehouseRoom::step);
}

void TellContent(Visit& visit, const TosCangKuOp&, TocCangKuOp&) {
  visit.Push(visit.player.Of<TocCangKuAll>());
}

}  // namespace

// Registers the handlers of requests about the player's storehouse.
void AnswerStorehouse(GameServer& server) {
  server.AtStart(
      [](Player& player, Progress) { player.SetValue(roomPair, StorehouseRoom::first); });
  const auto on = [&server](CangKuOpType operation, auto answer) {
    server.On(&TosCangKuOp::optype, int32_t(operation), answer);
  };
  on(CangKuOpType::Put, Carry);
  on(CangKuOpType::Out, Carry);
  on(CangKuOpType::Extend, Extend);
  on(CangKuOpType::RequesAllPackage, TellContent);
}
