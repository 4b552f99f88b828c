#include "features/skills/dharmabody.h"

#include "config/counted.h"
#include "config/shentong.h"
#include "config/skill.h"
#include "core/MessageManger.h"
#include "features/skills/SkillInfoDescPanel.h"
#include "features/skills/SkillLine.h"
#include "features/skills/skills.h"
#include "net/Answers.h"
#include "protocol/operations.h"
#include "protocol/ruins.h"
#include "rules/dharmabody.h"
#include "ui/screen.h"

using namespace GameServerMessage;
using namespace DharmaOp;

Body::Body(int index) : isGolden(index == 1) {
  const FaShenInfo info = Player().fashenInfo ? *Player().fashenInfo : FaShenInfo();
  level = isGolden ? info.lv02 : info.lv;
  exp = isGolden ? info.exp02 : info.exp;
  booksUsed = isGolden ? info.dashu02Times : info.dashu01Times;
  skills = isGolden ? info.skillIDs02 : info.skillIDs;
}

bool Body::IsAtTop() const {
  return level >= DharmaBody::lastLevel;
}

const FaShenData& Body::Row() const {
  return Tables().fashendata[std::max(level, 1)];
}

const FaShenData& Body::Next() const {
  return Tables().fashendata[IsAtTop() ? level : level + 1];
}

std::vector<std::pair<int, int>> Body::PriceOf(const FaShenData& row) const {
  return Counted(isGolden ? row.tupoItemIDs02 : row.tupoItemIDs,
                 isGolden ? row.topoItemNums02 : row.topoItemNums);
}

// Shows a skill, or an empty slot if there is none with this id.
void FaShenSkillItemUI::SetInfo(int id) {
  skill = Tables().skillData.Find(id);
  if (skill)
    ShowSkill(icon, *skill);
  else
    icon.SetPicture("slot");
  name.SetText(skill ? skill->name : "空");
}

void FaShenSkillItemUI::OnBtnClick() {
  if (skill) SkillInfoDescPanel::Instance().Show(*skill);
}

BodyHead::BodyHead(Component* panel)
    : icon(panel, "head/icon"),
      title(panel, "head/title"),
      level(panel, "head/level"),
      exp(panel, "head/exp"),
      need(panel, "head/need"),
      slots(panel, "head/slots") {}

// Shows the level of the player's dharma body or golden body, and what it needs to rise.
void BodyHead::Show(const Body& body) const {
  const FaShenData& row = body.Row();
  icon.SetPicture(fmt::format("large {}", body.isGolden ? "金" : "法"));
  title.SetText("{} · {}", body.Name(), row.name);
  level.SetText("{}级", row.lv);
  const char* goal = body.level < 1 ? "可激活" : "可突破";
  if (body.IsAtTop()) {
    exp.SetText("（元灵力：{}）", body.exp);
    need.SetText("<color=#00ff1eff>{}等级达到上限</color>", body.Name());
  } else {
    exp.SetText("（元灵力：{}/{}）", body.exp, body.Next().upexp);
    need.SetText("仙元力<color=#00ff1eff>达到{}</color>{}", body.Next().xianyuan, goal);
  }
  slots.SetText("神通：{}/{}", body.skills.size(), row.skillNum);
}

void FillSkills(Rows<FaShenSkillItemUI>& cells, const Body& body) {
  std::vector<int> ids = body.skills;
  ids.resize(size_t(body.Row().skillNum));  // empty slots are 0
  cells.Fill(ids, &FaShenSkillItemUI::SetInfo);
}

namespace {

// Returns whether the body has learned the skill. It can fail to get a new slot for it.
std::string ResultOfLesson(const TocFaShenOp& reply) {
  const int mode = reply.param3;
  if (mode == ChosenPlace) return "替换成功";
  return mode == NewPlace && !reply.dashuresult ? "打书失败" : "打书成功";
}

// Tells the player whether the server has done what he wanted for his dharma body. The operations
// are numbered from 1, in the order of `refusals`.
void OnAnswer(const TocFaShenOp& reply) {
  if (!reply.bSuccess) {
    constexpr const char* refusals[] = {"激活失败", "修炼失败", "突破失败", "打书失败",
                                        "请求法身信息失败"};
    return MessageManger::Show(refusals[reply.opType - 1]);
  }
  Notifier::Notify(PlayerChange::DharmaBody);
  switch (reply.opType) {
    case Activate:
      return MessageManger::Show("激活成功");
    case Cultivate:
      return MessageManger::Show("修炼成功");
    case BreakThrough:
      return MessageManger::Show("突破成功");
    case LearnBook:
      return MessageManger::Show(ResultOfLesson(reply));
    default:
      return;
  }
}

}  // namespace

void RegisterDharmaBody() {
  Answers<TocFaShenOp>::OnRange(Activate, TellAll, OnAnswer);
}
