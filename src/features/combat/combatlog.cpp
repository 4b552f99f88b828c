#include "features/combat/combatlog.h"

#include <cmath>

#include "config/ability.h"
#include "config/csvmanager.h"
#include "config/skill.h"
#include "config/trial.h"
#include "core/TextManager.h"
#include "engine/Preferences.h"
#include "features/combat/CombatPanel.h"
#include "player/PlayerInfoForSocket.h"
#include "ui/mainscreen/MainTitlePanel.h"

void CombatInfoTextShow::Add(std::string text) {
  if (!_instance) return;
  _instance->waiting = WaitShowMode::None;
  _instance->Write(std::move(text));
}

void CombatInfoTextShow::WaitShow(std::string text, WaitShowMode mode) {
  if (!_instance) return;
  if (_instance->waiting == mode) _instance->lines.pop_back();
  _instance->waiting = mode;
  _instance->Write(std::move(text));
}

void CombatInfoTextShow::Write(std::string text) {
  if (lines.size() >= maxChatNums) lines.pop_front();
  lines.push_back(std::move(text));
  rows.Fill(lines, &Text::Set);
  rows.ScrollToEnd();
}

// A line fades where it leaves the view, rather than being cut in two.
void CombatInfoTextShow::OnFrameEnd() {
  const float top = Object().ScreenRect().Max().y;
  for (size_t i = 0; i < rows.Count(); ++i) {
    SceneObject& line = rows[i].Object();
    line.SetAlpha(std::clamp(1 - (line.ScreenRect().Max().y - top) / 10, 0.0f, 1.0f));
  }
}

void Tell(const std::string& text) {
  CombatInfoTextShow::Add(text);
  MainTitlePanel::CombatInfoTextShowAdd(text);
}

void TellWaiting(const std::string& text, WaitShowMode mode) {
  CombatInfoTextShow::WaitShow(text, mode);
  MainTitlePanel::CombatInfoTextWaitShow(text, false);
}

Trial CurrentTrial() {
  const int kind = Preferences::Get("wuJinShiLianType");
  const auto& floors = PlayerInfoForSocket::_instance->wujinlianyufloors;
  const auto floor = floors.find(kind);
  const auto* row = CsvManager::_instance->WuJinShiLianAddAttributes.Find(kind + 1);
  return {kind, floor == floors.end() ? 1 : floor->second, row ? row->name : ""};
}

std::string GetCombatCharNameColor(const RoundCharData& fighter, bool showState) {
  const bool isOwn = fighter.pos <= 3;
  std::string name = fighter.charData ? fighter.charData->name : "";
  if (!isOwn && CombatPanel::Manner() == CombatManner::WuJinShiLian) {
    const Trial trial = CurrentTrial();
    name = fmt::format("{}第{}层", trial.name, trial.floor);
  }
  name = TextManager::SetColor(name, isOwn ? ColorMySelf::Battle_Yellow : ColorMySelf::Red);
  if (showState && fighter.hp <= 0)
    name += TextManager::SetSize(TextManager::SetColor("[已击败]", ColorMySelf::Dark), 16);
  return name;
}

namespace {

std::string Number(float value) {
  return fmt::format("{:.0f}", value);
}

// What a skill does besides a plain blow, told from the skill that the acting unit has noted.
std::string Deed(const RoundInfo& info, const Skill& skill, const Skill& own,
                 const std::string& target) {
  using enum ActiveSkillType;
  const std::string damage =
      "对" + target + "造成" +
      TextManager::SetColor(Number(info.dHPdamged), ColorMySelf::Battle_Base) + "点伤害";
  const std::string lost =
      info.dXPdamged > 0
          ? TextManager::SetSize(
                TextManager::SetColor(fmt::format("[仙元损失{:.7g}点]", info.dXPdamged),
                                      ColorMySelf::SkyBlue),
                16)
          : "";
  switch (skill.activeSkillType) {
    case SingeleTime:
    case RepeatedTimes:
    case AddBuliBuff:
    case ValueAddKongzhiBuff:
    case MonsterValueAddKongzhiBuff:
    case RandomTimesAttack:
      return damage + lost;
    case AddBuff: {
      const Buff* buff = CsvManager::_instance->buffData.Find(std::atoi(own.stringParam.c_str()));
      return "给" + target + "添加了" +
             TextManager::SetColor(buff ? buff->name : "", ColorMySelf::Brown) + " 状态";
    }
    case DamagedAttack:
    case DamagedHpAndMaigcForAttack:
      return fmt::format("自损{}%气血和真元{}", own.intParam1 / 100, damage);
    case Revive:
      return "复活了友方目标 " + target;
    case Heal: {
      const bool isHp = own.intParam1 == 1;
      const float value = std::trunc(isHp ? info.dRelifeHpValue : info.dRelifeMPValue);
      return "回复了" + target + " " + TextManager::SetColor(Number(value), ColorMySelf::Brown) +
             (isHp ? " 点气血" : " 点真元");
    }
    case DamagedHealMagic:
      return fmt::format("自损{}%气血回复{} {}%真元", own.intParam1 / 100, target,
                         own.intParam2 / 100);
    case FenlieAttack:
      return damage + "[溅射]";
    case RanshaoZhenyuan:
      return fmt::format("{}，并且燃烧其{}%真元[燃烧真元]", damage, skill.intParam3 / 100);
    case AddUseSkill:
      return damage + "[追击]";
    default:
      return {};
  }
}

}  // namespace

std::string GetOutPut(const RoundInfo& info) {
  const Skill* skill = CsvManager::_instance->skillData.Find(info.skill);
  if (!skill || info.damageType >= CombatReultType::Hunshui) return {};
  const std::string round =
      TextManager::SetColor(fmt::format("[{}]", info.roundNum), ColorMySelf::White);
  const std::string from = GetCombatCharNameColor(info.attackChar, true);
  const std::string to = GetCombatCharNameColor(info.damagedChar, true);
  const std::string name = TextManager::SetColor(skill->name, ColorMySelf::Battle_Blue);
  if (info.damageType == CombatReultType::Mianyi)
    return round + to + "免疫了" + from + "的 " + name + " 攻击[无敌]";
  if (info.damageType == CombatReultType::NoHit)
    return round + to + "闪避了" + from + "的 " + name + " 攻击[闪避]";
  const std::string start = round + from + "使用" + name;
  if (info.damageType == CombatReultType::Critcal)
    return start + "对" + to + "造成" +
           TextManager::SetColor(TextManager::SetSize(Number(info.dHPdamged), 22),
                                 ColorMySelf::Battle_Orange) +
           "点伤害[暴击]";
  const std::string deed =
      Deed(info, *skill, info.attackChar.skill ? *info.attackChar.skill : *skill, to);
  return deed.empty() ? "" : start + deed;
}
