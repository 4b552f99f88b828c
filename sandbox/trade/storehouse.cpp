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

template <class Item>
void Move(std::vector<Item>& from, std::vector<Item>& to, int64_t index, int32_t room) {
  const auto item = std::ranges::find(from, index, &Item::index);
  if (item == from.end()) throw Refusal{RET_USEITEM_CANNOTFINDITEM};
  if (int32_t(to.size()) >= room) throw Refusal{RET_PACKAGE_FULL};
  to.push_back(*item);
  from.erase(item);
}

// Adds the bag's last item to another stack of it, if there is one. Returns where the item is now.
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

// Puts an item into the storehouse or takes it out, which needs a free place in the bag.
void Carry(Visit& visit, const TosCangKuOp& ask, TocCangKuOp&) {
  const bool isPut = ask.optype == int32_t(CangKuOpType::Put);
  // Moves the item between two lists. Returns the stack in the bag to which it was added, if any.
  const auto carry = [&]<class Item>(std::vector<Item>& bag, std::vector<Item>& stored) {
    if (isPut) {
      Move(bag, stored, ask.index, visit.ValueOf(storehouseRoom));
      return std::vector<Item>{};
    }
    Move(stored, bag, ask.index, visit.player.props->InventoryNumMax);
    return std::vector{StackLastItem(bag)};
  };
  TocPackageAll& bags = *visit.player.bags;
  TocCangKuAll& house = visit.player.Of<TocCangKuAll>();
  TocUpdatePackageMul changes{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE};
  if (ask.type == VQPACKAGETYPE_ITEM)
    changes.Items = carry(bags.Items, house.Items);
  else if (ask.type == VQPACKAGETYPE_BAOSHI)
    changes.BaoShis = carry(bags.BaoShis, house.BaoShis);
  else if (ask.type == VQPACKAGETYPE_EQUIP)
    changes.Equips = carry(bags.Equips, house.Equips);
  else if (ask.type == VQPACKAGETYPE_MAGICWEAPON)
    changes.MagicWeapons = carry(bags.MagicWeapons, house.MagicWeapons);
  else if (ask.type == VQPACKAGETYPE_SKILLBOOK)
    changes.SkillBooks = carry(bags.skillBooks, house.skillBooks);
  else
    throw Refusal{RET_FAIL};
  // When an item is put in, the client updates its bag by itself.
  if (!isPut) visit.Push(changes);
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
