/*
 * Registers the panels of the fights and the answer to a team's invitation, and holds the log
 * panel and that answer. The log is built once from the last fight's record when the panel
 * updates, as a flat list of lines. Turning a page only picks another slice of this list, so the
 * record isn't read again.
 */
#include <span>

#include "battle/CombatManager.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "features/combat/CombatPanel.h"
#include "features/combat/combat.h"
#include "features/combat/combatlog.h"
#include "features/combat/unitinfo.h"
#include "protocol/task.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

namespace {

// The whole story of the last fight, page by page.
class ComBatRecor final : public OlderPanel<ComBatRecor> {
 private:
  // Lines on one page.
  static constexpr size_t maxCount = 21;

  void UpdateShow() override;
  void UpdateList();
  void Turn(int pages);

  Rows<Text> gameList{this, "gameList"};
  Button upBtn{this, "keys/upBtn", [this] { Turn(-1); }};
  Button nextBtn{this, "keys/nextBtn", [this] { Turn(1); }};
  Label textPage{this, "keys/page"};
  std::vector<std::string> listRectord;
  int page = 0;
};

// Without a manager or a fight, the list stays empty and a blank first page is shown. Otherwise
// the result stands both before the first step and after the last one, and the damage comes first
// if there was any. Steps for which GetOutPut returns no text get no row.
void ComBatRecor::UpdateShow() {
  listRectord.clear();
  page = 0;
  const CombatManager* fights = CombatManager::_instance.Get();
  if (fights && fights->combatInfo) {
    const CombatInfo& record = *fights->combatInfo;
    const std::string result = record.IsSuccess ? "恭喜你，战斗胜利！" : "你挑战失败了！";
    const std::string damage =
        record.curDmg == 0
            ? ""
            : TextManager::SetColor("战斗累计伤害:" + ToolManager::NumShow(record.curDmg),
                                    ColorMySelf::Dark);
    if (!damage.empty()) listRectord.push_back(damage);
    listRectord.insert(listRectord.end(), {result, "战斗开始！"});
    for (const RoundInfo& step : record.infos)
      if (std::string line = GetOutPut(step); !line.empty()) listRectord.push_back(std::move(line));
    listRectord.push_back(result);
  }
  UpdateList();
}

void ComBatRecor::UpdateList() {
  const std::span rest = std::span(listRectord).subspan(page * maxCount);
  gameList.Fill(rest.first(std::min(maxCount, rest.size())), &Text::Set);
  textPage.SetText("第{}页", page + 1);
}

void ComBatRecor::Turn(int pages) {
  // Rounds up, so 42 lines make 2 pages and 43 make 3. An empty list still counts as one page,
  // since the next line divides by this count.
  const int count = std::max(1, static_cast<int>((listRectord.size() + maxCount - 1) / maxCount));
  // Adding the count keeps the sum from falling below 0: from page 0 of 3, one page back gives 2,
  // the last.
  page = (page + pages + count) % count;
  UpdateList();
}

// Into another player's team for a dungeon.
bool JoinTeam(const Question& about) {
  // Given a pointer, any_cast returns null instead of throwing if the question carries another
  // type. Then no request is sent.
  const auto* team = std::any_cast<GameServerMessage::MultipleInstanceTeamData>(&about.obj);
  const CombatManner now = CombatPanel::Manner();
  // Checked before the request is sent, so a player who is already fighting in a dungeon asks the
  // server for nothing.
  if (now == CombatManner::Fuben || now == CombatManner::DuorenFuben)
    return Refuse("当前正在副本战斗中，无法加入！");
  if (team)
    Model().CTosMultipleInstanceTeamOp(team->teamID, team->fubenID, Player().actorID,
                                       GameServerMessage::VQTeamOpTYPE_ENTER, "", team->psw,
                                       team->bKuaFu, "", 0, 0);
  return true;
}

}  // namespace

void RegisterCombat() {
  SureDialoguePanel::AddInvitation("duorenfubenYaoqing", JoinTeam);
  MyLauncher::Add<CombatPanel>("CombatPanel", "历练").On(Layer::Ground).MadeWith("003");
  RegisterUnitInfo();
  MyLauncher::Add<ComBatRecor>("ZhanDouJiLuPanel", "战斗记录");
}
