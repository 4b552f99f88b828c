#include <span>

#include "battle/CombatManager.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "features/combat/CombatPanel.h"
#include "features/combat/combat.h"
#include "features/combat/combatlog.h"
#include "features/combat/unitinfo.h"

namespace {

// The whole story of the last fight, page by page.
class ComBatRecor final : public OlderPanel<ComBatRecor> {
 private:
  static constexpr size_t maxCount = 21;

  void UpdateShow() override;
  void UpdateList();
  void Turn(int pages);

  Rows<Text> gameList{this, "gameList"};
  Button upBtn{this, "keys/upBtn", [this] { Turn(-1); }};
  Button nextBtn{this, "keys/nextBtn", [this] { Turn(1); }};
  Label textPage{this, "keys/page"};
  Button closeBtn{this, "closeBtn", &ComBatRecor::Hide};
  std::vector<std::string> listRectord;
  int page = 0;
};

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
  const int count = std::max(1, static_cast<int>((listRectord.size() + maxCount - 1) / maxCount));
  page = (page + pages + count) % count;
  UpdateList();
}

}  // namespace

void RegisterCombat() {
  MyLauncher::Add<CombatPanel>("CombatPanel", "历练").On(Layer::Ground).MadeWith("003");
  RegisterUnitInfo();
  MyLauncher::Add<ComBatRecor>("ZhanDouJiLuPanel", "战斗记录");
}
