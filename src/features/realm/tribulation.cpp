#include "rules/tribulation.h"

#include "core/MessageManger.h"
#include "features/realm/DramaCavasSureDialoguePanel.h"
#include "features/realm/DuJiePanel.h"
#include "features/realm/DuJieSurePanel.h"
#include "features/realm/realm.h"
#include "net/Answers.h"
#include "protocol/operations.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// Opens the replay of a tribulation. If the player has gone to another page, only shows a toast.
void ShowFight(const TocDuJieDeal& reply) {
  constexpr int tribulationOfBodiless = 101;  // nobody can become a bodiless immortal yet
  if (reply.id == tribulationOfBodiless || !reply.info) return;
  if (DuJieSurePanel::_instance) DuJieSurePanel::_instance->Hide();  // this attempt is over
  if (!Model().HasPlayerLeft()) return DuJiePanel::Instance().Show(*reply.info);
  if (DuJiePanel::Instance().LoadReplay(*reply.info))
    MessageManger::Show("天劫已降，可到境界中观看");
}

// Tells a player who has failed the last tribulation of mortals what becomes of him (see Fate).
void TellFate(const TocDuJieDeal& reply) {
  if (reply.id != lastTribulationOfMortals) return;
  MessageManger::Show(reply.type == Fate::Reborn ? "你转世了！" : "你兵解了！");
  MessageManger::Show(reply.type == Fate::Reborn ? "境界掉落炼气期！" : "成为散仙！");
  if (DuJiePanel::_instance) DuJiePanel::_instance->Hide();
  if (DuJieSurePanel::_instance) DuJieSurePanel::_instance->Hide();
}

// Requests what the player has chosen to become (see Fate).
void RequestFate(const Question& about) {
  Model().CTosDuJieDeal(lastTribulationOfMortals, /*fate=*/about.parama, "");
}

}  // namespace

void LogicModel::STocViewDuJieInfo(const TocViewDuJieInfo& reply) {
  if (reply.dbID == 0 || reply.recentInfos.empty() || HasPlayerLeft()) return;
  DuJiePanel::Instance().Show(reply.recentInfos.back());
  if (DuJieSurePanel::_instance) DuJieSurePanel::_instance->Hide();
}

// Registers the pages of tribulations (渡劫), the thunderstorms before certain realms.
void RegisterTribulation() {
  MyLauncher::Add<DuJiePanel>("DuJiePanel", "渡劫");
  MyLauncher::Add<DuJieSurePanel>("DuJieSurePanel", "渡劫");
  MyLauncher::Add<DramaCavasSureDialoguePanel>("DramaCavasSureDialoguePanel")
      .LooksLike("SureDialoguePanel");
  Answers<TocDuJieDeal>::On({ThunderOp::Fight}, ShowFight);
  // A player who fails the last tribulation of mortals is reborn, or goes on without a body. The
  // question "chengxianresult" is there to let him choose, but the game doesn't ask it yet.
  Answers<TocDuJieDeal>::On({Fate::Reborn, Fate::Bodiless}, TellFate);
  SureDialoguePanel::AddAction("chengxianresult", RequestFate);
}
