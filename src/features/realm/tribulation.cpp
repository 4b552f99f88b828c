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
  constexpr int withoutReplay = 101;  // a tribulation that isn't shown
  if (reply.id == withoutReplay || !reply.info) return;
  if (DuJieSurePanel::_instance) DuJieSurePanel::_instance->Hide();  // this attempt is over
  if (!Model().HasPlayerLeft()) return DuJiePanel::Instance().Show(*reply.info);
  if (DuJiePanel::Instance().LoadReplay(*reply.info))
    MessageManger::Show("天劫已降，可到境界中观看");
}

// Tells a player who has failed the last tribulation of the mortal world whether he is reborn or
// becomes a bodiless immortal.
void TellFate(const TocDuJieDeal& reply) {
  if (reply.id != lastTribulationOfMortals) return;
  MessageManger::Show(reply.type == Fate::Reborn ? "你转世了！" : "你兵解了！");
  MessageManger::Show(reply.type == Fate::Reborn ? "境界掉落炼气期！" : "成为散仙！");
  if (DuJiePanel::_instance) DuJiePanel::_instance->Hide();
  if (DuJieSurePanel::_instance) DuJieSurePanel::_instance->Hide();
}

// Requests that the player becomes a bodiless immortal. No dialog does this yet.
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
  SureDialoguePanel::AddAction("chengxianresult", RequestFate);
  Answers<TocDuJieDeal>::On({ThunderOp::Fight}, ShowFight);
  Answers<TocDuJieDeal>::On({Fate::Reborn, Fate::Bodiless}, TellFate);
}
