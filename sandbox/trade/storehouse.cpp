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

constexpr int32_t storehouseRoom = Paired::CangKuMaxGrid;  // how many items fit in each tab

// Moves an item from one list to another, which has room for `room` items.
template <class Item>
void Move(std::vector<Item>& from, std::vector<Item>& to, int64_t index, int32_t room) {
  const auto item = std::ranges::find(from, index, &Item::index);
  if (item == from.end()) throw Refusal{RET_USEITEM_CANNOTFINDITEM};
  if (int32_t(to.size()) >= room) throw Refusal{RET_PACKAGE_FULL};
  to.push_back(*item);
  from.erase(item);
}

// Adds the bag's last item to another stack of the same item, if there is one. Returns the stack
// that the item is now in. Equipment and treasures can't be stacked.
template <class Item>
Item StackLastItem(std::vector<Item>& bag) {
  const Item last = bag.back();
  if constexpr (std::is_same_v<Item, PackageItemInfo>)
    for (PackageItemInfo& stack : bag)
      if (stack.index != last.index && stack.configID == last.configID &&
          stack.bindFlag == last.bindFlag) {
        stack.count += last.count;
        bag.pop_back();
        return stack;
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
  const auto carry = [&](auto& bag, auto& shelf, auto& changedStacks) {
    if (isPut) {
      Move(bag, shelf, ask.index, visit.ValueOf(storehouseRoom));
    } else {
      Move(shelf, bag, ask.index, visit.player.props->InventoryNumMax);  // to the end of the bag
      changedStacks.push_back(StackLastItem(bag));
      visit.Push(push);
    }
  };
  switch (ask.type) {
    case VQPACKAGETYPE_ITEM:
      return carry(bags.Items, house.Items, push.Items);
    case VQPACKAGETYPE_BAOSHI:
      return carry(bags.BaoShis, house.BaoShis, push.BaoShis);
    case VQPACKAGETYPE_EQUIP:
      return carry(bags.Equips, house.Equips, push.Equips);
    case VQPACKAGETYPE_MAGICWEAPON:
      return carry(bags.MagicWeapons, house.MagicWeapons, push.MagicWeapons);
    case VQPACKAGETYPE_SKILLBOOK:
      return carry(bags.skillBooks, house.skillBooks, push.SkillBooks);
    default:
      throw Refusal{RET_FAIL};
  }
}

void Extend(Visit& visit, const TosCangKuOp&, TocCangKuOp&) {
  if (visit.ValueOf(storehouseRoom) >= StorehouseRoom::most) throw Refusal{RET_INVENTORY_MAXLIMIT};
  visit.Pay(VQPROPTYPE_DIAMOND, StorehouseRoom::price);
  visit.AddToValue(storehouseRoom, StorehouseRoom::step);
}

void TellContent(Visit& visit, const TosCangKuOp&, TocCangKuOp&) {
  visit.Push(visit.player.Of<TocCangKuAll>());
}

}  // namespace

// Registers the handlers of requests about the player's storehouse. He can buy more room for it.
void AnswerStorehouse(GameServer& server) {
  server.AtStart(
      [](Player& player, Progress) { player.SetValue(storehouseRoom, StorehouseRoom::first); });
  server.On(&TosCangKuOp::optype, int32_t(CangKuOpType::Put), Carry);
  server.On(&TosCangKuOp::optype, int32_t(CangKuOpType::Out), Carry);
  server.On(&TosCangKuOp::optype, int32_t(CangKuOpType::Extend), Extend);
  server.On(&TosCangKuOp::optype, int32_t(CangKuOpType::RequesAllPackage), TellContent);
}
