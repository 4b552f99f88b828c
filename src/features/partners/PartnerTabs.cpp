#include "features/partners/PartnerTabs.h"

#include <algorithm>

#include "config/ability.h"
#include "config/character.h"
#include "config/skill.h"
#include "core/TextManager.h"
#include "core/numbers.h"
#include "player/CharacterData.h"
#include "protocol/arts.h"
#include "rules/partnergrowth.h"
#include "ui/screen.h"

namespace {

bool IsOwned(const CharacterData& character) {
  return Player().characterData.contains(character.id);
}

}  // namespace

// --- Stats ---

void HuobanScrollPanelForPro::Show(const CharacterData& character) {
  const BattleProperty& stats = character.battleProperty;
  int line = 1;
  for (const auto& [name, value] :
       {std::pair{"攻击", int64_t{Truncate(stats._atkMin * 0.5f + stats._atkMax * 0.5f)}},
        {"防御", Truncate<int64_t>(stats._crdt)},
        {"气血", Truncate<int64_t>(stats._hpMax)},
        {"真元", Truncate<int64_t>(stats._magicMax)},
        {"速度", Truncate<int64_t>(stats._speed)},
        {"战斗力", character.GetOverAllPower()}})
    mainPro[line++].SetText("{}：{}", name, value);
  mainPro[7].SetText(stats.xianyuanliMax > 0
                         ? fmt::format("仙元力：{:.7g}", stats.xianyuanliMax)
                         : TextManager::SetColor("无仙元力", ColorMySelf::Dark));
  line = 1;
  for (const auto& [name, value] : {std::pair{"臂力", stats._str},
                                    {"内息", stats._int},
                                    {"身法", stats._agi},
                                    {"体魄", stats._con},
                                    {"经脉", stats._jingm},
                                    {"罡气", stats._gangq}})
    basePro[line++].SetText("{}：{}", name, value);
  basePro[7].SetText(TextManager::SetColor("道侣福缘无效", ColorMySelf::Dark));
  line = 1;
  for (const auto& [name, value] : {std::pair{"眩晕抗性", stats._xuanyunKangxing},
                                    {"昏睡抗性", stats._hunshuiKangxing},
                                    {"魅惑抗性", stats._meihuoKangxing},
                                    {"虚弱抗性", stats._xuruoKangxing},
                                    {"禁法抗性", stats._jinfaKangxing}})
    kangxing[line++].SetText("{}：{:.7g}", name, value);
  line = 1;
  for (const auto& [name, value] : {std::pair<const char*, float>{"命中率", stats._final_HitRate},
                                    {"闪避率", stats._final_DodgeRate},
                                    {"暴击率", stats._final_CriteRate},
                                    {"抗暴率", stats._final_ToughRate},
                                    {"爆伤增加", stats._critDamageUp},
                                    {"爆伤减免", stats._critDamageDown},
                                    {"穿透", stats._damageDeepen},
                                    {"免伤", stats._physicalDamageDown},
                                    {"化解率", stats._blockRate}})
    otherPro[line++].SetText("{}：{:.7g}%", name, value / 10);
  otherPro[10].SetText("化解值：{:.7g}", float(stats._blockValue));
  otherPro[11].SetText("吸血：{:.7g}", float(stats._suckBlood));
}

// --- Skills ---

void HuoBanSkillItemUI::SetInfo(const Skill& shown, int place, const Shared<CharacterData>& owner) {
  skill = &shown;
  pos = place;
  character = owner;
  const bool worksAlways =
      skill->activeSkillType == ActiveSkillType::AddAbilityIDsForShangzhenChars;
  posText.SetText("{}", pos);
  skillName.SetText("{} {}级", skill->name, skill->lv);
  skillDesc.SetText(skill->desc);
  costText.SetText(worksAlways ? "伙伴不出战该效果也生效" : fmt::format("真元：{}", skill->cost));
  skillSettingBtn.SetActive(!worksAlways && IsOwned(*character) && pos > 1);
  SetSuoding();
}

void HuoBanSkillItemUI::SetSuoding() {
  constexpr int firstWithSwitches = 5;  // the partner's level
  const bool isOff = std::ranges::count(character->suodingIDArray, skill->skillPosTypeId) > 0;
  suodingToggle.SetActive(IsOwned(*character) && character->lv >= firstWithSwitches);
  suodingToggle.Set(!isOff);
  suodingToggle.SetText(isOff ? TextManager::SetColor("未启用", ColorMySelf::Dark)
                              : TextManager::SetColor("已启用", ColorMySelf::Green));
}

// Switches the skill on or off for fights. The toggle changes when the reply arrives.
void HuoBanSkillItemUI::OnSuodingToggleValueChanged() {
  SetSuoding();
  std::vector<int> off = character->suodingIDArray;
  if (std::erase(off, skill->skillPosTypeId) == 0) off.push_back(skill->skillPosTypeId);
  Model().CTosSuoDingDaoLvSkill(character->index, off).ShowMask();
}

// Swaps the skill with the previous one in the list, so that the partner uses it earlier in fights.
void HuoBanSkillItemUI::OnSkillSettingBtnClick() {
  std::vector<GameServerMessage::DaoLvSkillData> places;
  for (const auto& [slot, learned] : character->posSkillItemDic)
    if (learned) places.push_back({.configID = learned->localSkillId, .pos = slot});
  std::ranges::sort(places, {}, &GameServerMessage::DaoLvSkillData::pos);
  if (pos < 2 || size_t(pos) > places.size()) return;
  std::swap(places[size_t(pos) - 1].pos, places[size_t(pos) - 2].pos);
  Model().CTosDaoLvSkillShangZhen(character->index, places).ShowMask();
}

void HuobanScrollPanelForSkill::Show(const Shared<CharacterData>& character) {
  std::vector<const Skill*> skills;
  if (IsOwned(*character)) {
    for (int slot = 0; slot < CharacterData::equipSkillMax; ++slot)
      if (const auto placed = character->posSkillItemDic.find(slot);
          placed != character->posSkillItemDic.end() && placed->second)
        if (const Skill* skill = Tables().skillData.Find(placed->second->GetFinalSkillID()))
          skills.push_back(skill);
  } else {
    for (const int id : Tables().characterLocalInfo[character->id].skillPostypeIdArray)
      if (const Skill* skill = Tables().skillData.Find(id)) skills.push_back(skill);
  }
  int place = 0;
  list.Fill(skills, [&](HuoBanSkillItemUI& row, const Skill* skill) {
    row.SetInfo(*skill, ++place, character);
  });
}

// --- Talents ---

namespace {

constexpr int levels = 5;

struct Level {
  int evolved, ability;
  const std::string& desc;
};
Level LevelOf(const TianfuPosData& talent, int level) {
  switch (level) {
    case 1:
      return {talent.jinhuaLv1, talent.abilityId1, talent.desc1};
    case 2:
      return {talent.jinhuaLv2, talent.abilityId2, talent.desc2};
    case 3:
      return {talent.jinhuaLv3, talent.abilityId3, talent.desc3};
    case 4:
      return {talent.jinhuaLv4, talent.abilityId4, talent.desc4};
    default:
      return {talent.jinhuaLv5, talent.abilityId5, talent.desc5};
  }
}

ColorMySelf HintColor(int evolved, int level) {
  const int usual = 1 + (evolved >= 9) + (evolved >= 19) + (evolved >= 28) + (evolved >= 37);
  const bool isBehind = level < usual;
  if (usual >= 4) return isBehind ? ColorMySelf::Orange : ColorMySelf::Green;
  return isBehind ? ColorMySelf::Dark : ColorMySelf::Brown;
}

std::string TalentLine(const TianfuPosData& talent, const CharacterData& character) {
  const int reached = TalentProgress(talent, character.jinhuaLv, character.zhuanshengLv);
  int level = 0;
  while (level < levels && reached >= LevelOf(talent, level + 1).evolved) ++level;
  const Level shown = LevelOf(talent, std::max(level, 1));
  const Ability* ability = Tables().abilityData.Find(shown.ability);
  const std::string name = "【" + (ability ? ability->name : std::string()) + "】";
  const std::string needed =
      IsByRebirth(talent)
          ? fmt::format("{}转", level + 1)
          : fmt::format("进化+{}", LevelOf(talent, std::min(level + 1, levels)).evolved);
  if (level == 0)
    return TextManager::SetColor(name + shown.desc + "[" + needed + "解锁]", ColorMySelf::Dark);
  return TextManager::SetColor(name, ColorMySelf::Red) +
         TextManager::SetColor(shown.desc, ColorMySelf::Green) +
         (level == levels ? ""
                          : TextManager::SetColor("[" + needed + "提升至下一等级]",
                                                  HintColor(character.jinhuaLv, level)));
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
