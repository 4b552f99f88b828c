#include "features/skills/dharmabody.h"

#include "config/counted.h"
#include "config/shentong.h"
#include "config/skill.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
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

void FaShenSkillItemUI::SetInfo(int id) {
  skill = Tables().skillData.Find(id);
  if (skill)
    ShowSkill(icon, *skill);
  else
    icon.SetPicture("drawing items/stone-socket");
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

// Returns a picture of the body. Light begins to fill it when it is activated, rises with each
// point for the next level, and reaches its crown at the last level.
static std::string PictureOf(const Body& body) {
  constexpr int atFirst = 30, step = 5;  // in percent; not each point needs a new picture
  const char* name = body.isGolden ? "golden" : "dharma";
  if (body.level < 1) return fmt::format("spirit-body {} 0", name);
  const double towardsNext =
      body.IsAtTop() ? 0 : std::min(1.0, double(body.exp) / body.Next().upexp);
  const double way = (body.level - 1 + towardsNext) / (DharmaBody::lastLevel - 1);
  const int percent = atFirst + int((100 - atFirst) * way);
  return fmt::format("spirit-body {} {}", name, percent / step * step);
}

// Shows the level of the player's dharma body or golden body, and what it needs to rise.
void BodyHead::Show(const Body& body) const {
  const FaShenData& row = body.Row();
  icon.SetPicture(PictureOf(body));
  title.SetText("{} · {}", body.Name(), row.name);
  level.SetText("{}级", row.lv);
  constexpr std::string_view green = "00ff1eff";
  if (body.IsAtTop()) {
    exp.SetText("（元灵力：{}）", body.exp);
    need.SetText(TextManager::SetColor(fmt::format("{}等级达到上限", body.Name()), green));
  } else {
    exp.SetText("（元灵力：{}/{}）", body.exp, body.Next().upexp);
    const std::string essence = fmt::format("达到{}", body.Next().xianyuan);
    const char* goal = body.level < 1 ? "可激活" : "可突破";
    need.SetText("仙元力{}{}", TextManager::SetColor(essence, green), goal);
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

// Tells the player whether the server has done what he wanted for his dharma body.
void OnAnswer(const TocFaShenOp& reply) {
  const std::map<int, std::pair<std::string, std::string>> toasts = {
      {Activate, {"激活失败", "激活成功"}},
      {Cultivate, {"修炼失败", "修炼成功"}},
      {BreakThrough, {"突破失败", "突破成功"}},
      {LearnBook, {"打书失败", ResultOfLesson(reply)}},
      {TellAll, {"请求法身信息失败", ""}}};
  const auto& [refused, done] = toasts.at(reply.opType);
  if (!reply.bSuccess) return MessageManger::Show(refused);
  Notifier::Notify(PlayerChange::DharmaBody);
  if (!done.empty()) MessageManger::Show(done);
}

}  // namespace

void RegisterDharmaBody() {
  Answers<TocFaShenOp>::OnRange(Activate, TellAll, OnAnswer);
}
