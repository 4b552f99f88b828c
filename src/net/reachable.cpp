/*
 * Reads two singletons afresh, so the answer holds only for that moment.
 */
#include "net/reachable.h"

#include "net/LogicModel.h"
#include "net/NetRunTime.h"

bool IsServerReachable() {
  return Varne::NetRunTime::Inst->IsConnected() && !LogicModel::Instance->bDaunWangChongLian;
}
