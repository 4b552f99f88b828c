// People on the map ask the player questions, for example whether he trades a piece of equipment
// for a reward. These functions do what he has agreed to.

#include "features/map/map.h"
#include "features/map/npcoptions.h"
#include "player/InventoryItem.h"
#include "protocol/gearwork.h"
#include "protocol/operations.h"
#include "rules/blood.h"
#include "rules/rarepieces.h"
#include "rules/stones.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

namespace {

// Trades rare equipment for a reward. Returns false to keep the dialog open.
bool HandInPiece(const Question& about) {
  const int npc = about.args.at(0), kind = about.args.at(1);
  const Shared<InventoryItem> piece = RarePiece(kind);
  if (!piece) {
    MessageManger::Show("你没有该道具");
    return true;  // Closes the dialog, which is useless without the piece.
  }
  if (piece->strengthLevel >= 1) return Refuse("淬炼等级大于0，无法回收");
  if (IsAnySet(piece->holeIDs)) return Refuse("请先卸下宝石");
  if (piece->isSuoding) return Refuse("被锁定的装备，无法回收");
  constexpr int neededRoom = 2;  // The reward consists of two kinds of items.
  if (Player().inventoryNumMax < std::ssize(Player().daojuItemList) + neededRoom)
    return Refuse(fmt::format("背包空格小于{}，无法回收", neededRoom));
  if (!piece->specialSkillIDs.empty()) return Refuse("签名装备，无法回收");
  Model().CTosCastleNpcOP(PeopleOp::TakeRarePiece, {npc, kind}, {});
  return true;
}

}  // namespace

// Some people on the map reward the player for rare equipment, whose kinds are numbered from 1.
// Returns his piece of this kind, or nullptr. Prefers one that he hasn't improved, because they
// refuse most others. HandInPiece tells him why.
Shared<InventoryItem> RarePiece(int kind) {
  const RareGear* rare = RareGearOf(kind);
  if (!rare) return nullptr;
  for (const auto& [index, piece] : Player().inventoryItemlist)
    if (piece->invetory->id == rare->piece && IsPlain(*piece)) return piece;
  const auto tradable = Player().GetInventoryInfo(rare->piece, Binding::Unbound);
  return tradable ? tradable : Player().GetInventoryInfo(rare->piece, Binding::Bound);
}

// Says what happens when the player agrees to a question that a person on the map has asked. The
// question contains this person's id: in `parama`, or first in `args`.
void AddNpcQuestions() {
  // Brings a curse on the player, or takes it away if he has it.
  SureDialoguePanel::AddAction("GetEYun", [](const Question& about) {
    Model().CTosCastleNpcOP(PeopleOp::BringBadLuck, {about.parama}, {});
  });
  // Trades experience or coins for cultivation points.
  SureDialoguePanel::AddAction("ninglianxiuwei", [](const Question& about) {
    const int npc = about.args.at(0), kind = about.args.at(1);
    if (kind == TradeFor::Experience) Model().CTosCastleNpcOP(PeopleOp::TradeExp, {npc}, {});
    if (kind == TradeFor::Coins) Model().CTosCastleNpcOP(PeopleOp::TradeCoins, {npc}, {});
  });
  // Trades cultivation points for a blood stone.
  SureDialoguePanel::AddAction("jingxueninglian", [](const Question& about) {
    if (Player().jingjieCurrentXiuwei < bloodPrice) return MessageManger::Show("修为不足");
    Model().CTosCastleNpcOP(PeopleOp::DrawBlood, {about.parama}, {});
  });
  // Trades a piece of rare equipment for a reward.
  SureDialoguePanel::AddAction("zhenEquipHuiShou", HandInPiece);
}
