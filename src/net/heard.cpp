/*
 * Asks NetRunTime first, so LogicModel's flag counts only while connected.
 */
#include "net/heard.h"

#include "net/LogicModel.h"
#include "net/NetRunTime.h"

bool IsHeard() {
  return Varne::NetRunTime::Inst->IsConnected() && !LogicModel::Instance->bDaunWangChongLian;
}
