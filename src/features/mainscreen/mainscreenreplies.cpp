// Handles the server's replies about logouts, deleted characters and finished tutorials.

#include "config/guide.h"
#include "core/Bootstrap.h"
#include "core/WaitServerDataRet.h"
#include "engine/Stage.h"
#include "features/guide/YinDaoDramaManagers.h"
#include "features/guide/YinDaoManager.h"
#include "features/mainscreen/MenuPanel.h"
#include "net/LogicModel.h"
#include "player/PlayerInfoForSocket.h"
#include "protocol/arts.h"
#include "protocol/castle.h"
#include "protocol/task.h"
#include "protocol/treasure.h"
#include "sdk/GmInf.h"
#include "ui/SureDialoguePanel.h"

namespace GameServerMessage {

void LogicModel::STocExitGame(const TocExitGame& reply) {
  if (reply.errCode != 0) return;
  // The player confirms in the dialog `zhuxiao`, which stays open until this reply arrives. If he
  // has closed it meanwhile, he isn't logged out. The publisher's build (bZelphu) doesn't use it.
  if (Bootstrap::bZelphu || SureDialoguePanel::Asks("zhuxiao")) ZhuXiao();
}

// Quits after the character was deleted, because creating a new one requires a restart.
void LogicModel::STocQingHaoChongLai(const TocQingHaoChongLai& reply) {
  if (!reply.bSuccess) return WaitServerDataRet::ForceHide();
  WaitServerDataRet::Show();
  Stage::Get().Quit();
}

// Unlocks the features that need the finished tutorial, and starts the next tutorial.
void LogicModel::STocFinishYinDao(const TocFinishYinDao& reply) {
  const auto& done = PlayerInfoForSocket::_instance->stepBtrue();
  const auto state = done.find(reply.id);
  if (state == done.end()) return;
  state->second->bTrue = true;
  // Only the publisher's build reports which tutorials players finish.
  if (Bootstrap::bZelphu) Zelph::GmInf::doTrace("p_" + std::to_string(reply.id));
  ButtonJiHuoManager::DeblockIng(ButtonJiHuoManager::GuideDone, reply.id);
  if (auto& guides = YinDaoDramaManagers::_instance) guides->InitYinDaoClick(reply.id);
}

}  // namespace GameServerMessage
