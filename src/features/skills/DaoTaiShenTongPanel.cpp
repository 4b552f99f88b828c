#include <algorithm>

#include "config/equipmentrows.h"
#include "config/skill.h"
#include "core/MessageManger.h"
#include "features/skills/skills.h"
#include "features/skills/wombs.h"
#include "player/CharacterData.h"
#include "protocol/castle.h"
#include "rules/partneraptitudes.h"
#include "rules/wombs.h"
#include "ui/BaseUI.h"
#include "ui/Dropdown.h"
#include "ui/SureDialoguePanel.h"
#include "ui/grades.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// The panel where the player chooses up to three of a partner's aptitudes. The others are random.
class DaoTaiShenTongPanel final : public BaseUI {
 private:
  void OnCreate() override { UpdateOn({PlayerChange::Characters}); }
  void OnShow(Any param1, Any, Args) override {
    character = PartnerFor(param1);
    drawn = {};
    UpdateShow();
  }

  // Redraws the panel only if the grade or the saved selection has changed, because a redraw
  // discards what the player has selected but not confirmed yet.
  void OnUpdateShow(Any, Args) override {
    if (!character) return;
    const int grade = character->daotaiGuijieLv;
    const Saved saved{grade, character->daotaiDingZhiIds};
    if (drawn == saved) return;
    drawn = saved;
    gradeText.SetText(Ladder(guijieNames).Name(grade));
    int choices = 0;
    while (choices < std::ssize(choosers) && IsOpen(size_t(choices))) ++choices;
    noteText.SetText(choices > 0 ? fmt::format("(可定制{}条属性)", choices) : "(不可定制属性)");
    FillChoosers();
  }

  // Returns whether the partner's grade is high enough for using this dropdown.
  bool IsOpen(size_t chooser) const {
    return character->daotaiGuijieLv >= Womb::gradesWithChoice[chooser];
  }

  // Offers all aptitudes in each dropdown, and selects the saved one.
  void FillChoosers() {
    ids = {0};  // for no choice
    std::vector<std::string> names{"无"};
    for (const int id : Tables().proPoolData[Aptitudes::pool].skillIDs) {
      ids.push_back(id);
      names.push_back(Tables().passiveSkillData[id].name);
    }
    const std::vector<int>& saved = character->daotaiDingZhiIds;
    for (size_t i = 0; i < std::size(choosers); ++i) {
      choosers[i]->SetActive(IsOpen(i));
      choosers[i]->SetOptions(names);
      const auto place = std::ranges::find(ids, i < saved.size() ? saved[i] : 0);
      choosers[i]->Choose(place == ids.end() ? 0 : int(place - ids.begin()));
    }
  }

  // Asks the player to confirm the chosen aptitudes. He can't choose the same one twice.
  void OnSureClick() {
    if (!character) return;
    std::vector<int> chosen;
    for (size_t i = 0; i < std::size(choosers); ++i) {
      const int id = IsOpen(i) ? ids.at(size_t(choosers[i]->Chosen())) : 0;
      if (id != 0 && std::ranges::count(chosen, id)) return MessageManger::Show("不可重复选择");
      chosen.push_back(id);
    }
    SureDialoguePanel::Show("定制神通", "是否确认定制神通", "dingzhishentong",
                            {.parama = character->index, .args = chosen});
  }

  void OnCancelBtnClick() {
    for (Dropdown* chooser : choosers) chooser->Choose(0);
  }

  Label gradeText{this, "gradeText"};
  Label noteText{this, "noteText"};
  Dropdown typeChoose01{this, "list/typeChoose01"};
  Dropdown typeChoose02{this, "list/typeChoose02"};
  Dropdown typeChoose03{this, "list/typeChoose03"};
  Button sureBtn{this, "keys/sureBtn", &DaoTaiShenTongPanel::OnSureClick, "定制"};
  Button cancelBtn{this, "keys/cancelBtn", &DaoTaiShenTongPanel::OnCancelBtnClick, "重选"};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};

  Dropdown* const choosers[3] = {&typeChoose01, &typeChoose02, &typeChoose03};
  using Saved = std::pair<int, std::vector<int>>;  // the grade and the saved choice
  Saved drawn;
  Shared<CharacterData> character;
  std::vector<int> ids;  // the ids of the aptitudes in the dropdowns; the first one is 0, for none
};

}  // namespace

void LogicModel::STocShenTongDingZhiGuiJieIds(const TocShenTongDingZhiGuiJieIds& reply) {
  if (reply.isSuccess) MessageManger::Show(reply.opType == 0 ? "定制成功" : "操作成功");
}

void RegisterCustomizing() {
  MyLauncher::Add<DaoTaiShenTongPanel>("DaoTaiDingZhiPanel", "定制");
}
