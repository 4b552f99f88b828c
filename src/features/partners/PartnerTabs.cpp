#include "features/partners/PartnerTabs.h"

#include <algorithm>

#include "config/ability.h"
#include "config/character.h"
#include "config/skill.h"
#include "core/TextManager.h"
#include "core/numbers.h"
#include "features/skills/SkillLine.h"
#include "player/CharacterData.h"
#include "player/state/Find.h"
#include "protocol/arts.h"
#include "rules/partnergrowth.h"
#include "ui/screen.h"

namespace {

bool IsOwned(const CharacterData& character) {
  return Player().characterData.contains(character.id);
}

std::string Dark(std::string_view text) {
  return TextManager::SetColor(text, ColorMySelf::Dark);
}

}  // namespace

// --- Stats ---

// Lists all attributes of a partner. Rates are saved in tenths of a percent.
void HuobanScrollPanelForPro::Show(const CharacterData& character) {
  const BattleProperty& stats = character.battleProperty;
  const auto whole = [](float value) { return Truncate<int64_t>(value); };
  const auto exact = [](float value) { return fmt::format("{:.7g}", value); };  // up to 7 digits
  const auto percent = [=](float thousandths) { return exact(thousandths / 10) + "%"; };

  mainPro[1].SetText("攻击：{}", Truncate(stats._atkMin * 0.5f + stats._atkMax * 0.5f));
  mainPro[2].SetText("防御：{}", whole(stats._crdt));  // _crdt is the defence
  mainPro[3].SetText("气血：{}", whole(stats._hpMax));
  mainPro[4].SetText("真元：{}", whole(stats._magicMax));
  mainPro[5].SetText("速度：{}", stats._speed);
  mainPro[6].SetText("战斗力：{}", character.GetOverAllPower());
  mainPro[7].SetText(stats.xianyuanliMax > 0 ? "仙元力：" + exact(stats.xianyuanliMax)
                                             : Dark("无仙元力"));

  basePro[1].SetText("臂力：{}", stats._str);
  basePro[2].SetText("内息：{}", stats._int);
  basePro[3].SetText("身法：{}", stats._agi);
  basePro[4].SetText("体魄：{}", stats._con);
  basePro[5].SetText("经脉：{}", stats._jingm);
  basePro[6].SetText("罡气：{}", stats._gangq);
  basePro[7].SetText(Dark("道侣福缘无效"));

  kangxing[1].SetText("眩晕抗性：{}", exact(stats._xuanyunKangxing));
  kangxing[2].SetText("昏睡抗性：{}", exact(stats._hunshuiKangxing));
  kangxing[3].SetText("魅惑抗性：{}", exact(stats._meihuoKangxing));
  kangxing[4].SetText("虚弱抗性：{}", exact(stats._xuruoKangxing));
  kangxing[5].SetText("禁法抗性：{}", exact(stats._jinfaKangxing));

  otherPro[1].SetText("命中率：{}", percent(stats._final_HitRate));
  otherPro[2].SetText("闪避率：{}", percent(stats._final_DodgeRate));
  otherPro[3].SetText("暴击率：{}", percent(stats._final_CriteRate));
  otherPro[4].SetText("抗暴率：{}", percent(stats._final_ToughRate));
  otherPro[5].SetText("爆伤增加：{}", percent(stats._critDamageUp));
  otherPro[6].SetText("爆伤减免：{}", percent(stats._critDamageDown));
  otherPro[7].SetText("穿透：{}", percent(stats._damageDeepen));
  otherPro[8].SetText("免伤：{}", percent(stats._physicalDamageDown));
  otherPro[9].SetText("化解率：{}", percent(stats._blockRate));
  otherPro[10].SetText("化解值：{}", exact(stats._blockValue));
  otherPro[11].SetText("吸血：{}", exact(stats._suckBlood));
}

// --- Skills ---

// Shows a skill at its place in the list. The button moves it up, so the first one has none.
void HuoBanSkillItemUI::SetInfo(const Skill& shown, int place, const Shared<CharacterData>& owner) {
  skill = &shown;
  pos = place;
  character = owner;
  const bool worksAlways =
      skill->activeSkillType == ActiveSkillType::AddAbilityIDsForShangzhenChars;
  ShowSkill(icon, shown);
  posText.SetText("{}", pos);
  skillName.SetText("{} {}级", skill->name, skill->lv);
  skillDesc.SetText(skill->desc);
  costText.SetText(worksAlways ? "伙伴不出战该效果也生效" : fmt::format("真元：{}", skill->cost));
  skillSettingBtn.SetActive(!worksAlways && IsOwned(*character) && pos > 1);
  SetSuoding();
}

// Lets the player switch the skill off. From level 5 on, a partner has a toggle for this.
void HuoBanSkillItemUI::SetSuoding() {
  constexpr int leastLevelToSwitch = 5;
  const bool isOff = std::ranges::count(character->suodingIDArray, skill->skillPosTypeId) > 0;
  suodingToggle.SetActive(IsOwned(*character) && character->lv >= leastLevelToSwitch);
  suodingToggle.Set(!isOff);
  suodingToggle.SetText(isOff ? Dark("未启用")
                              : TextManager::SetColor("已启用", ColorMySelf::Green));
}

// Switches the skill on or off for fights.
void HuoBanSkillItemUI::OnSuodingToggleValueChanged() {
  SetSuoding();  // undoes the tap: the toggle changes when the reply arrives
  std::vector<int> off = character->suodingIDArray;
  const bool wasOff = std::erase(off, skill->skillPosTypeId) > 0;
  if (!wasOff) off.push_back(skill->skillPosTypeId);
  Model().CTosSuoDingDaoLvSkill(character->index, off).ShowMask();
}

// Swaps the skill with the previous one in the list, so that the partner uses it earlier in fights.
void HuoBanSkillItemUI::OnSkillSettingBtnClick() {
  std::vector<GameServerMessage::DaoLvSkillData> skills;  // sorted by their slots, as in the list
  for (const auto& [slot, learned] : character->posSkillItemDic)
    if (learned) skills.push_back({.configID = learned->localSkillId, .pos = slot});
  std::ranges::sort(skills, {}, &GameServerMessage::DaoLvSkillData::pos);
  const size_t index = size_t(pos) - 1;  // this row's own `pos` is its number in the list, from 1
  if (index < 1 || index >= skills.size()) return;
  std::swap(skills[index].pos, skills[index - 1].pos);  // the two skills exchange their slots
  Model().CTosDaoLvSkillShangZhen(character->index, skills).ShowMask();
}

// Lists the partner's skills. For a stranger, these are the skills with which he would join.
void HuobanScrollPanelForSkill::Show(const Shared<CharacterData>& character) {
  std::vector<int> ids;
  if (IsOwned(*character)) {
    for (int slot = 0; slot < CharacterData::equipSkillMax; ++slot)
      if (const auto learned = Find(character->posSkillItemDic, slot))
        ids.push_back(learned->GetFinalSkillID());
  } else {  // this list has the id of each skill's first level
    ids = Tables().characterLocalInfo[character->id].skillPostypeIdArray;
  }
  std::vector<const Skill*> skills;
  for (const int id : ids)
    if (const Skill* skill = Tables().skillData.Find(id)) skills.push_back(skill);
  int place = 0;
  list.Fill(skills, [&](HuoBanSkillItemUI& row, const Skill* skill) {
    row.SetInfo(*skill, ++place, character);
  });
}

// --- Talents ---

namespace {

constexpr int topLevel = 5;

// A level of a talent: how often a partner must have evolved for it, and what it gives him.
struct Level {
  int neededEvolutions, ability;
  const std::string& desc;
};
// Returns a level of a talent, from 1 to 5. The table has separate columns for each.
Level LevelOf(const TianfuPosData& talent, int level) {
  const Level levels[topLevel] = {{talent.jinhuaLv1, talent.abilityId1, talent.desc1},
                                  {talent.jinhuaLv2, talent.abilityId2, talent.desc2},
                                  {talent.jinhuaLv3, talent.abilityId3, talent.desc3},
                                  {talent.jinhuaLv4, talent.abilityId4, talent.desc4},
                                  {talent.jinhuaLv5, talent.abilityId5, talent.desc5}};
  return levels[level - 1];
}

// Returns the level of a talent that the partner has reached, or 0.
int ReachedLevel(const TianfuPosData& talent, const CharacterData& partner) {
  // For some talents, each rebirth counts as ten evolutions.
  const int evolutions = TalentProgress(talent, partner.jinhuaLv, partner.zhuanshengLv);
  int level = 0;
  while (level < topLevel && evolutions >= LevelOf(talent, level + 1).neededEvolutions) ++level;
  return level;
}

// A partner's evolutions are divided into five stages. In each of them, most of his talents rise by
// a level, one after the other. Returns his stage, from 1 to 5, after so many evolutions.
int StageAfter(int evolutions) {
  constexpr int starts[] = {9, 19, 28, 37};  // of the stages 2 to 5
  return 1 + int(std::ranges::count_if(starts, [=](int start) { return evolutions >= start; }));
}

// Returns the colour of the text that says what a talent's next level requires. It shows whether
// the talent has already risen in the partner's present stage. Late stages have brighter colours.
ColorMySelf HintColor(const CharacterData& partner, int level) {
  const int stage = StageAfter(/*evolutions=*/partner.jinhuaLv);
  const bool hasRisen = level >= stage, isLateStage = stage >= 4;
  if (isLateStage) return hasRisen ? ColorMySelf::Green : ColorMySelf::Orange;
  return hasRisen ? ColorMySelf::Brown : ColorMySelf::Dark;
}

std::string ConditionOf(const TianfuPosData& talent, int level) {
  return IsByRebirth(talent) ? fmt::format("{}转", level)
                             : fmt::format("进化+{}", LevelOf(talent, level).neededEvolutions);
}

// Describes a talent at the partner's present level, and says what the next level requires.
std::string TalentLine(const TianfuPosData& talent, const CharacterData& character) {
  const int level = ReachedLevel(talent, character);
  const bool isLocked = level == 0;
  const Level shown = LevelOf(talent, isLocked ? 1 : level);
  const Ability* ability = Tables().abilityData.Find(shown.ability);
  const std::string name = "【" + (ability ? ability->name : "") + "】";
  if (isLocked) return Dark(name + shown.desc + "[" + ConditionOf(talent, 1) + "解锁]");

  const std::string reached =
      TextManager::SetRedColor(name) + TextManager::SetColor(shown.desc, ColorMySelf::Green);
  if (level == topLevel) return reached;
  const std::string hint = "[" + ConditionOf(talent, level + 1) + "提升至下一等级]";
  return reached + TextManager::SetColor(hint, HintColor(character, level));
}

}  // namespace

void HuobanScrollPanelForTianFu::Show(const CharacterData& character) {
  std::string text;
  for (const int id : Tables().characterLocalInfo[character.id].abilityArray)
    if (const TianfuPosData* talent = Tables().tianfuPosData.Find(id))
      text += TalentLine(*talent, character) + "\n";
  showText.SetText(text);
}

// These handlers are empty, because the server sends the changed partner before these replies.
void LogicModel::STocSuoDingDaoLvSkill(const GameServerMessage::TocSuoDingDaoLvSkill&) {}
void LogicModel::STocDaoLvSkillShangZhen(const GameServerMessage::TocDaoLvSkillShangZhen&) {}
