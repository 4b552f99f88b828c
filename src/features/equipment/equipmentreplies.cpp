#include "core/MessageManger.h"
#include "engine/Log.h"
#include "features/benches/benches.h"
#include "net/LogicModel.h"
#include "protocol/bag.h"
#include "protocol/castle.h"
#include "protocol/gearwork.h"
#include "protocol/operations.h"
#include "ui/MyLauncher.h"

using namespace GameServerMessage;

namespace {

// After the server has changed a piece of equipment, a toast shows `text`, and the client closes
// this panel, unless the player has already chosen another piece there.
struct Outcome {
  std::string_view text;
  const char* panel = "";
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
  using namespace GearOp;
  constexpr std::pair<int32_t, Outcome> outcomes[] = {
      {Sacrifice, {"血祭成功", "XueJiPanel"}},
      {SetSoul, {"镶嵌灵魄成功"}},
      {TakeSoul, {"卸下灵魄成功"}},
      {Unseal, {"解封成功", "JieFengPanel"}},
      {TakeApart, {"分解灵珠成功"}},
      {AddAttribute, {"重铸追加属性成功"}},
      {Enlighten, {"点化成功"}},
      {InjectEffect, {"你成功给装备注入了灵魂！", "EquipFengYinSkillPanel"}},
      {PassEffects, {"特效传承成功"}},
      {TurnSouls, {"灵魄一键切换成功"}}};
  for (const auto& [operation, outcome] : outcomes)
    if (operation == reply.specialOpType) return outcome;
  const bool isWoken = reply.specialOpType == RaiseHolySoul && reply.params.size() >= 2 &&
                       reply.params[1] == HolySoulOp::Wake;
  return {isWoken ? "圣魂激活成功" : ""};
}

// Returns the equipment that the player has chosen in the panel. If he has moved its improvements
// to another piece, chuanChengEquipIndex is the chosen piece, and `index` the other one.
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
  if (IsOnBench(outcome.panel, ChosenEquipment(reply))) MyUiManger::CloseBtnClick(outcome.panel);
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
