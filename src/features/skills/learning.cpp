/*
 * Turns the server's replies about learning, training, resetting and setting skills into short
 * messages for the player.
 */
#include "core/MessageManger.h"
#include "net/LogicModel.h"
#include "protocol/bag.h"
#include "protocol/operations.h"
#include "protocol/ruins.h"

// The server sends the changed skills before these replies, so the handlers only show toasts.

using namespace GameServerMessage;

void LogicModel::STocSkillLearn(const TocSkillLearn& reply) {
  // Success stays silent here; only a refusal is told.
  if (!reply.bIsSuccess) MessageManger::Show("技能学习失败，服务器拒绝");
}

void LogicModel::STocSkillBookLearn(const TocSkillBookLearn& reply) {
  // An opType other than these two shows nothing, whether it succeeded or not.
  if (reply.opType == ArtOp::LearnFromBook)
    MessageManger::Show(reply.bIsSuccess ? "技能学习成功" : "技能学习失败");
  else if (reply.opType == ArtOp::Train)
    MessageManger::Show(reply.bIsSuccess ? "修炼成功" : "修炼失败");
}

void LogicModel::STocSkillReset(const TocSkillReset& reply) {
  // A failed reset shows no toast.
  if (reply.bSuccess) MessageManger::Show("技能重置成功！");
}

void LogicModel::STocSkillSetFirst(const TocSkillSetFirst& reply) {
  if (reply.bSuccess) MessageManger::Show("设置成功");
}
