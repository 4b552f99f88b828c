#include "features/combat/combat.h"

#include "core/scenes.h"
#include "features/combat/CombatPanel.h"
#include "features/combat/LixianPanel.h"
#include "features/combat/unitinfo.h"
#include "protocol/operations.h"
#include "protocol/task.h"
#include "ui/BaseUI.h"
#include "ui/Rows.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

namespace {

const std::deque<std::string>& Record() {
  CombatPanel::Instance();  // creates the adventure, if there is none yet
  return Adventure::_instance->LastRecord();
}

// Shows the whole log of the latest fight that the server has sent.
class ComBatRecor final : public SinglePanel<ComBatRecor> {
 private:
  static constexpr size_t maxCount = 21;

  void Show() override {
    page = 0;
    SinglePanel::Show();
  }
  void UpdateShow() override;
  void Turn(int pages);
  static size_t Pages() { return std::max<size_t>(1, (Record().size() + maxCount - 1) / maxCount); }

  Rows<Text> gameList{this, "gameList"};
  Label emptyNote{this, "none"};
  Group pager{this, "keys"};
  Button upBtn{this, "keys/upBtn", [this] { Turn(-1); }};
  Button nextBtn{this, "keys/nextBtn", [this] { Turn(1); }};
  Label textPage{this, "keys/page"};
  size_t page = 0;
};

// Shows one page of the log of the latest fight. `maxCount` lines fit on a page.
void ComBatRecor::UpdateShow() {
  const auto& lines = Record();
  page = std::min(page, Pages() - 1);  // the log of a new fight may have fewer pages
  const size_t from = page * maxCount, to = std::min(from + maxCount, lines.size());
  gameList.Fill(std::vector(lines.begin() + from, lines.begin() + to), &Text::Set);
  emptyNote.SetActive(lines.empty());
  const bool hasPages = lines.size() > maxCount;
  pager.SetActive(hasPages);
  textPage.SetText("第{}页", page + 1);
  for (const Button* button : {&upBtn, &nextBtn}) button->SetReady(hasPages);
}

void ComBatRecor::Turn(int pages) {
  page = (page + Pages() + pages) % Pages();
  UpdateShow();
}

// The player accepts an invitation to a team for a dungeon. Returns whether the question can close.
bool JoinTeam(const Question& about) {
  const CombatManner now = Adventure::Manner();
  if (now == CombatManner::Fuben || now == CombatManner::DuorenFuben)
    return Refuse("当前正在副本战斗中，无法加入！");
  // If the invitation names no team, there is nothing to join.
  if (const auto* team = std::any_cast<GameServerMessage::MultipleInstanceTeamData>(&about.obj))
    Model().CTosMultipleInstanceTeamOp(
        team->teamID, team->fubenID, Player().actorID, GameServerMessage::VQTeamOpTYPE_ENTER,
        /*rootName=*/"", team->psw, team->bKuaFu, /*strParam=*/"", /*iParam=*/0, TeamFor::Dungeon);
  return true;
}

// An empty panel for choosing the heroes who fight. It isn't used yet.
class SetChuzhanCharsPanel final : public BaseUI {
  Button Button_sureBtn{this, "#sureBtn", [this] { Hide(); }, "确定"};
};

}  // namespace

// Registers the pages about fights with MyLauncher, which opens them by their names, and what the
// client does when the player accepts an invitation or has no opponent.
void RegisterCombat() {
  SureDialoguePanel::AddInvitation("duorenfubenYaoqing", JoinTeam);
  MyLauncher::Add<CombatPanel>("CombatPanel", "历练").On(Layer::Ground).MadeWith(gameScene);
  RegisterUnitInfo();
  MyLauncher::Add<ComBatRecor>("ZhanDouJiLuPanel", "战斗记录");
  MyLauncher::Add<SetChuzhanCharsPanel>("SetChuzhanCharsPanel", "出战");
  MyLauncher::Add<LixianPanel>("LixianPanel", "离线战斗报告").MadeWith(gameScene);
  constexpr int nobodyToFight = 1793;  // an error code: the player has no opponent
  LogicModel::OnErrCode(nobodyToFight, [] {
    if (Adventure::_instance) Adventure::_instance->OnNoOpponent();  // the player wins
  });
}
