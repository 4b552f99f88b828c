// What happens when the player agrees in a confirm dialog about skills.

#include "config/skill.h"
#include "core/MessageManger.h"
#include "features/skills/skills.h"
#include "player/CharacterData.h"
#include "protocol/operations.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"
#include "ui/uses.h"

namespace {

// There are pills for the hero's own skills (ArtsOf::Hero) and for those from the heavenly books
// (ArtsOf::Books). A pill makes him forget them, and gives back the points that he paid.
void Reset(int skills) {
  Model().CTosSkillReset(Player().character01->index, skills);
}

// Returns why a pill that resets skills would be wasted, or an empty text.
std::string WhyNoReset(const Inventory& pill) {
  const bool isForBooks = ValueOf(pill) == ArtsOf::Books;
  const auto type = isForBooks ? SkillPosItemType::TianshuSkill : SkillPosItemType::OrlavinSkill;
  const bool knowsAny = std::ranges::any_of(
      Player().character01->learnedSkillList,
      [type](const auto& known) { return known.second->skillPosItemType == type; });
  if (knowsAny) return "";
  return isForBooks ? "尚未学习天书技能，无需重置" : "尚未学习技能，无需重置";
}

// Asks whether the hero shall forget the skills that this pill resets.
ItemUsed AskForReset(const Shared<InventoryItem>& pill) {
  const int skills = ValueOf(*pill->invetory);
  const char* question = skills == ArtsOf::Books
                             ? "确定重置天书技能吗？重置后恢复天书点，遗忘所有技能。"
                             : "确定重置技能吗？重置后恢复技能点，遗忘所有技能。";
  const bool isKnown = skills == ArtsOf::Hero || skills == ArtsOf::Books;  // others do nothing
  if (isKnown) SureDialoguePanel::Show("重置技能", question, "chongzhiSkill", {.parama = skills});
  return ItemUsed::Done;
}

}  // namespace

void AddSkillQuestions() {
  HinderItemUse(InfoType::ChongzhiSkill, WhyNoReset);
  OnItemUse(InfoType::ChongzhiSkill, AskForReset);
  // AskForReset asks this question about either kind of skills.
  SureDialoguePanel::AddAction("chongzhiSkill", [](const Question& about) {
    if (about.parama != ArtsOf::Hero && about.parama != ArtsOf::Books)
      return MessageManger::Show("参数错误");
    Reset(about.parama);
  });
  // This one is only about skills from the heavenly books. No panel asks it yet.
  SureDialoguePanel::AddAction("chongzhitianshu", [] { Reset(ArtsOf::Books); });
  // The player has chosen which attributes a partner gets when he replaces the present ones.
  SureDialoguePanel::AddAction("dingzhishentong", [](const Question& about) {
    Model().CtosShenTongDingZhiGuiJieIds(about.parama, WombOp::Choose, about.args);
    MyUiManger::CloseBtnClick("DaoTaiDingZhiPanel");
  });
  // Raises one of the hero's two spirit bodies to the next level.
  SureDialoguePanel::AddAction("tupofashen", [](const Question& about) {
    Model().CTosFaShenOp(DharmaOp::BreakThrough, 0, /*body=*/about.parama, 0, 0);
  });
}
