#include "features/skills/SkillLine.h"

#include <algorithm>

#include "config/skill.h"
#include "player/CharacterData.h"
#include "player/state/Find.h"
#include "protocol/bag.h"
#include "ui/Cost.h"
#include "ui/Widgets.h"
#include "ui/screen.h"

SkillLine::SkillLine(int skillPosTypeId) : line(skillPosTypeId) {
  const auto& hero = Player().character01;
  const auto known = hero ? Find(hero->learnedSkillList, line) : nullptr;
  if (known && known->localSkillId >= 1) learned = known.get();
}

SkillLine::SkillLine(const SkillPosTypeData& entry) : line(entry.skillPosTypeId) {
  if (entry.localSkillId >= 1) learned = &entry;
}

int SkillLine::Level() const {
  return learned ? learned->localSkillId - line + 1 : 0;
}

// Each level of a skill has its own id. `line` is the id of level 1, `line + 1` that of level 2,
// and so on. If `id` is outside this range, returns the first or the last level.
const Skill& SkillLine::RowAt(int id) const {
  const Skill& first = Tables().skillData[line];
  const Skill* row = Tables().skillData.Find(std::clamp(id, line, line + first.maxLevel - 1));
  return row && row->skillPosTypeId == line ? *row : first;
}

const Skill& SkillLine::Own() const {
  return RowAt(learned ? learned->localSkillId : line);
}

const Skill& SkillLine::WithBonus() const {
  return RowAt(learned ? learned->GetFinalSkillID() : line);
}

const Skill* SkillLine::Next() const {
  return learned ? Tables().skillData.Find(Own().nextSkillID) : &Own();
}

std::string SkillLine::Title() const {
  const Skill& row = WithBonus();
  const int added = learned ? learned->addlevel : 0;
  return fmt::format("{} {}{}/{}", row.name, Level(), added >= 1 ? fmt::format("+{}", added) : "",
                     row.maxLevel);
}

std::string SkillLine::Cost() const {
  return fmt::format("消耗真元：{}", WithBonus().cost);
}

namespace {

const SkillPosTypeData* LearnedOf(int skillID) {
  const Skill* wanted = Tables().skillData.Find(skillID);
  return wanted ? SkillLine(wanted->skillPosTypeId).Learned() : nullptr;
}

}  // namespace

bool HasLearned(int skillID) {
  const SkillPosTypeData* known = LearnedOf(skillID);
  return known && known->localSkillId >= skillID;
}

bool ReachesWithBonus(int skillID) {
  const SkillPosTypeData* known = LearnedOf(skillID);
  return known && known->GetFinalSkillID() >= skillID;
}

int EverReached(int skillPosTypeId) {
  const auto once = Find(Player().tianshuLearnLv, skillPosTypeId);
  return once ? once->count : 0;
}

// Returns what the next level of a skill from the heavenly books costs.
Cost PriceOf(const Skill& next) {
  Cost price;
  const auto add = [&price](const char* what, int64_t owned, int64_t amount) {
    if (amount > 0) price.Other(what, owned, amount);
  };
  add("天书点", Player().tianshuPoint, next.tianshuPoint);
  const bool wasReachedBefore = next.lv <= EverReached(next.skillPosTypeId);
  if (wasReachedBefore) return price;  // then it only costs points
  add("修为", Player().jingjieCurrentXiuwei, next.reqXiuWei);
  add("经验", Player().character01->exp, next.reqExp);
  add("金钱", Player().coin, next.reqCoin);
  return price.Items(next.inventoryIDs, next.inventoryNums);
}

// Returns why the player can't learn this level of a skill, or an empty text.
std::string WhyNotLearned(const Skill& next) {
  if (Player().character01->lv < next.characterLv) return "等级不足";
  if (Player().jingjieLevel < next.jingjieLv) return "境界不足";
  // Bonus levels count for the skill before this one in the tree, but not for others that it needs.
  const int before = next.upRequiredskillID;
  const bool isReady =
      (before == 0 || ReachesWithBonus(before)) &&
      std::ranges::all_of(next.needSkillIDs, [](int id) { return id == 0 || HasLearned(id); });
  return isReady ? PriceOf(next).Lack() : "请先升级前置技能";
}

void ShowSkill(const Image& icon, const Skill& row) {
  const int quality = std::clamp(2 + Tables().skillData[row.skillPosTypeId].jingjieLv / 6, 2, 7);
  icon.SetPicture(fmt::format("skill {} {}", quality, row.name));
}

void ShowSkillCard(const SceneObject& card, const Skill& row) {
  card.Get<Picture>()->SetName("skill-card " + row.name);
}
