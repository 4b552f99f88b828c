#include "core/ToolManager.h"
#include "engine/Schedule.h"
#include "engine/Stage.h"
#include "net/NetRunTime.h"
#include "ui/ClickUIManager.h"

void ToolManager::SaveDataExitGame(float time) {
  // On the scene's root, which outlives the panel that asked.
  After(time, {&Stage::Get().Root(), [] {
                 if (ClickUIManager::_instance) ClickUIManager::_instance->LoginOut();
                 Varne::NetRunTime::Inst->StopServerConnect();
                 Stage::Get().scenes.LoadInBackground("001");
                 Log::Info("SaveDataExitGame 注销");
               }});
}
