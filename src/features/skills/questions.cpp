// What happens when the player agrees in a confirm dialog about skills.

#include "config/skill.h"
#include "core/MessageManger.h"
#include "features/skills/skills.h"
#include "player/CharacterData.h"
#include "protocol/operations.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"
#include "ui/uses.h"

void AddSkillQuestions() {
  const auto reset = [](int what) { Model().CTosSkillReset(Player().character01->index, what); };
  SureDialoguePanel::AddAction("chongzhiSkill", [=](const Question& about) {
    if (about.parama != ArtsOf::Hero && about.parama != ArtsOf::Books)
      return MessageManger::Show("参数错误");
    reset(about.parama);
  });
  HinderItemUse(InfoType::ChongzhiSkill, [](const Inventory& row) {
    const bool isBooks = ValueOf(row) == ArtsOf::Books;
    const auto kind = isBooks ? SkillPosItemType::TianshuSkill : SkillPosItemType::OrlavinSkill;
    const auto isForgotten = [kind](const auto& known) {
      return known.second->skillPosItemType == kind;
    };
    return std::ranges::any_of(Player().character01->learnedSkillList, isForgotten) ? ""
           : isBooks ? "尚未学习天书技能，无需重置"
                     : "尚未学习技能，无需重置";
  });
  OnItemUse(InfoType::ChongzhiSkill, [=](const auto& it) {
    const int what = ValueOf(*it->invetory);
    if (what == ArtsOf::Hero || what == ArtsOf::Books)
      SureDialoguePanel::Show("重置技能",
                              what == ArtsOf::Hero
                                  ? "确定重置技能吗？重置后恢复技能点，遗忘所有技能。"
                                  : "确定重置天书技能吗？重置后恢复天书点，遗忘所有技能。",
                              "chongzhiSkill", {.parama = what});
    return ItemUsed::Done;
  });
  SureDialoguePanel::AddAction("chongzhitianshu", [=] { reset(ArtsOf::Books); });
  SureDialoguePanel::AddAction("dingzhishentong", [](const Question& about) {
    Model().CtosShenTongDingZhiGuiJieIds(about.parama, WombOp::Choose, about.args);
    MyUiManger::CloseBtnClick("DaoTaiDingZhiPanel");
  });
  SureDialoguePanel::AddAction("tupofashen", [](const Question& about) {
    Model().CTosFaShenOp(DharmaOp::BreakThrough, 0, about.parama, 0, 0);
  });
}
