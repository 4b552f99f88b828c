#include "core/ToolManager.h"
#include "core/scenes.h"
#include "engine/Schedule.h"
#include "engine/Stage.h"
#include "net/NetRunTime.h"
#include "ui/ClickUIManager.h"

// Ends the connection after `time` seconds, and returns to the login screen.
void ToolManager::SaveDataExitGame(float time) {
  // The timer belongs to the scene's root, because the panel that calls this may be gone by then.
  After(time, {&Stage::Get().Root(), [] {
                 if (ClickUIManager::_instance) ClickUIManager::_instance->LoginOut();
                 Varne::NetRunTime::Inst->StopServerConnect();
                 Stage::Get().scenes.LoadInBackground(loginScene);
                 Log::Info("SaveDataExitGame 注销");
               }});
}
