#include "core/MessageManger.h"
#include "engine/Log.h"
#include "features/benches/benches.h"
#include "protocol/bag.h"
#include "protocol/castle.h"
#include "protocol/gearwork.h"
#include "protocol/operations.h"
#include "ui/MyLauncher.h"

using namespace GameServerMessage;

namespace {

// After the server has changed a piece of equipment, a toast shows `text`, and the client closes
// the panel `closes`, unless the player has already chosen another piece there.
struct Outcome {
  std::string_view text;
  const char* closes = "";
};

// Returns what to tell the player after this change of his equipment, and which panel to close.
Outcome OutcomeOf(const TocEquipOp& reply) {
  switch (reply.opType) {
    case VQEQUIPOPPTYPE_QIANMING:
      return {reply.extraType == InscriptionOp::BreakThrough ? "装备签名星级上限突破成功！"
                                                             : "装备签名成功！"};
    case VQEQUIPOPPTYPE_CHUANCHENG:
      return {"传承成功！", "EquipChuanChengBg"};
    case VQEQUIPOPPTYPE_CHONGZHU:
      return {"重铸成功！"};
    case VQEQUIPOPPTYPE_GUIYUAN:  // with parameters, it changes attributes
      return {reply.params.empty() ? "归元成功！" : "改造成功！"};
    case VQEQUIPOPPTYPE_XIANLIAN:
      return {reply.params == std::vector{RefiningOp::drill} ? "装备打孔成功" : "装备仙炼成功"};
    default:
      return {};
  }
}

// Returns what to tell the player after this change of his equipment, and which panel to close.
Outcome OutcomeOf(const TocSpecialEquipOp& reply) {
  // In the order of GearOp.
  constexpr Outcome outcomes[] = {{"血祭成功", "XueJiPanel"},
                                  {"镶嵌灵魄成功"},
                                  {"卸下灵魄成功"},
                                  {"解封成功", "JieFengPanel"},
                                  {"分解灵珠成功"},
                                  {"重铸追加属性成功"},
                                  {"点化成功"},
                                  {"你成功给装备注入了灵魂！", "EquipFengYinSkillPanel"},
                                  {"特效传承成功"},
                                  {"灵魄一键切换成功"}};
  const int kind = reply.specialOpType;
  if (kind >= 1 && kind <= std::ssize(outcomes)) return outcomes[kind - 1];
  const bool isWoken = kind == GearOp::RaiseHolySoul && reply.params.size() >= 2 &&
                       reply.params[1] == HolySoulOp::Wake;
  return {isWoken ? "圣魂激活成功" : ""};
}

// Returns the equipment that the player has chosen in the panel. chuanChengEquipIndex is only set
// if he has moved the improvements of this equipment to another piece. Then `index` is the other
// piece.
template <class Reply>
int64_t ChosenEquipment(const Reply& reply) {
  return reply.chuanChengEquipIndex ? reply.chuanChengEquipIndex : reply.index;
}

// Tells the player that his equipment has been changed, and closes the panel where he did it if it
// still shows this piece. Returns false if the server has refused the change.
template <class Reply>
bool ShowOutcome(const Reply& reply) {
  if (!reply.bSuccess) {
    Log::Error("the server reports that equipment could not be changed");
    return false;
  }
  const Outcome outcome = OutcomeOf(reply);
  if (!outcome.text.empty()) MessageManger::Show(outcome.text);
  if (IsOnBench(outcome.closes, ChosenEquipment(reply))) MyUiManger::CloseBtnClick(outcome.closes);
  return true;
}

}  // namespace

void LogicModel::STocEquipOp(const TocEquipOp& reply) {
  if (!ShowOutcome(reply) || reply.opType != VQEQUIPOPPTYPE_FENJIE) return;
  MessageManger::ShowInventory(reply.fenjieItems);
  MessageManger::ShowInventory(reply.fenjieBaoShis);
}

void LogicModel::STocSpecialEquipOp(const TocSpecialEquipOp& reply) {
  const char* panel = "EquipJiChengTeXiaoSkillPanel";
  // Opens the panel again, which empties it for the next piece of equipment.
  if (ShowOutcome(reply) && reply.specialOpType == GearOp::PassEffects &&
      IsOnBench(panel, ChosenEquipment(reply)))
    MyLauncher::BaseCreatorShow(panel);
}
