#include "features/combat/combatlog.h"

#include <cmath>

#include "battle/CombatCharacter.h"
#include "battle/sides.h"
#include "config/ability.h"
#include "config/csvmanager.h"
#include "config/skill.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "engine/ScrollView.h"
#include "features/combat/Adventure.h"
#include "features/combat/FightEffects.h"
#include "features/combat/rewardtexts.h"
#include "features/mainscreen/MainTitlePanel.h"
#include "player/CharacterData.h"

void CombatInfoTextShow::OnCreate() {
  Object().Get<ScrollView>()->showsWholeLines = true;
}

void CombatInfoTextShow::Add(std::string text) {
  if (!_instance) return;
  _instance->WriteLate();
  _instance->modeOfLastLine = WaitShowMode::None;
  _instance->Write(std::move(text));
}

void CombatInfoTextShow::AddAtImpact(std::string text) {
  const bool isSeen = _instance && _instance->Object().IsActiveInTree();
  if (!isSeen) return Add(std::move(text));
  if (_instance->lateLines.empty()) _instance->secondsUntilImpact = FightEffects::secondsToHit;
  _instance->lateLines.push_back(std::move(text));
}

void CombatInfoTextShow::WriteLate() {
  if (!lateLines.empty()) modeOfLastLine = WaitShowMode::None;
  for (std::string& line : std::exchange(lateLines, {})) Write(std::move(line));
}

void CombatInfoTextShow::WaitShow(std::string text, WaitShowMode mode) {
  if (!_instance) return;
  _instance->WriteLate();
  if (_instance->modeOfLastLine == mode) _instance->lines.pop_back();
  _instance->modeOfLastLine = mode;
  _instance->Write(std::move(text));
}

// Adds a line to the log, which keeps only the newest ones.
void CombatInfoTextShow::Write(std::string text) {
  if (lines.size() >= maxChatNums) {
    // The other lines will move up. If the player is reading them, the view must move with them.
    ScrollView::ForgetFirst(rows.Object());
    lines.pop_front();
  }
  lines.push_back(std::move(text));
  rows.Fill(lines, &Text::Set);
  rows.FollowEnd();
}

void CombatInfoTextShow::OnFrame(float seconds) {
  if (!lateLines.empty() && (secondsUntilImpact -= seconds) <= 0) WriteLate();
}

void Tell(const std::string& text) {
  CombatInfoTextShow::Add(text);
  MainTitlePanel::CombatInfoTextShowAdd(text);
}

void TellWaiting(const std::string& text, WaitShowMode mode) {
  CombatInfoTextShow::WaitShow(text, mode);
  MainTitlePanel::CombatInfoTextWaitShow(text, /*isNewWaitShow=*/false);
}

// Tells the player that a new fight begins. The log shows `text`. If another fight is broken off,
// the status bar says only that. Otherwise it shows `title`, or `text` if `title` is empty.
void TellBegin(bool breaksOffFight, const std::string& text, const std::string& title) {
  if (breaksOffFight) {
    for (const char* line : {"战斗中断", "", text.c_str()}) CombatInfoTextShow::Add(line);
    return MainTitlePanel::CombatInfoTextShowAdd("战斗中断");
  }
  // The party was looking for monsters. Both lines replace the countdown of this search.
  CombatInfoTextShow::WaitShow(text, WaitShowMode::WaitTime);
  MainTitlePanel::CombatInfoTextWaitShow(title.empty() ? text : title, /*isNewWaitShow=*/false);
}

void TellInterrupted(bool breaksOffFight, const std::string& text) {
  if (breaksOffFight)
    for (const char* line : {"", "战斗中断"}) CombatInfoTextShow::Add(line);
  if (!text.empty()) CombatInfoTextShow::Add(breaksOffFight ? text : "寻怪中断，" + text);
  MainTitlePanel::CombatInfoTextShowAdd(breaksOffFight ? "战斗中断" : "寻怪中断");
}

namespace {

constexpr int noteSize = 16, criticalSize = 22;  // the sizes of smaller and larger texts

std::string Number(float value) {
  return fmt::format("{:.0f}", value);
}

// The tables give shares in 1/10000.
int Percent(int share) {
  return share / 100;
}

std::string LostXianYuan(const RoundInfo& info) {
  if (info.dXPdamged <= 0) return {};
  const std::string text = fmt::format("[仙元损失{:.7g}点]", info.dXPdamged);
  return TextManager::SetSize(TextManager::SetColor(text, ColorMySelf::SkyBlue), noteSize);
}

std::string CriticalDeed(const RoundInfo& info, const std::string& target) {
  const std::string damage = TextManager::SetSize(Number(info.dHPdamged), criticalSize);
  return "对" + target + "造成" + TextManager::SetColor(damage, ColorMySelf::Battle_Orange) +
         "点伤害[暴击]" + LostXianYuan(info);
}

// Returns what this skill has done to the target. What its intParams mean depends on its type.
std::string Deed(const RoundInfo& info, const Skill& skill, const std::string& target) {
  using enum ActiveSkillType;
  const std::string damage =
      "对" + target + "造成" +
      TextManager::SetColor(Number(info.dHPdamged), ColorMySelf::Battle_Base) + "点伤害";
  switch (skill.activeSkillType) {
    case SingeleTime:
    case RepeatedTimes:
    case AddBuliBuff:
    case ValueAddKongzhiBuff:
    case MonsterValueAddKongzhiBuff:
    case RandomTimesAttack:
      return damage + LostXianYuan(info);
    case AddBuff: {
      const Buff* buff = Tables().buffData.Find(std::atoi(skill.stringParam.c_str()));
      return "给" + target + "添加了" +
             TextManager::SetColor(buff ? buff->name : "", ColorMySelf::Brown) + " 状态";
    }
    case DamagedAttack:
      return fmt::format("自损{}%气血{}", /*ownLoss=*/Percent(skill.intParam3), damage);
    case DamagedHpAndMaigcForAttack:
      return fmt::format("自损{}%气血和真元{}", /*ownLoss=*/Percent(skill.intParam1), damage);
    case Revive:
      return "复活了友方目标 " + target;
    case Heal: {
      const bool isHp = skill.intParam1 == Pool::Hp;
      const float value = std::trunc(isHp ? info.dRelifeHpValue : info.dRelifeMPValue);
      return "回复了" + target + " " + TextManager::SetColor(Number(value), ColorMySelf::Brown) +
             (isHp ? " 点气血" : " 点真元");
    }
    case DamagedHealMagic:
      return fmt::format("自损{}%气血回复{} {}%真元", /*ownLoss=*/Percent(skill.intParam1), target,
                         /*gain=*/Percent(skill.intParam2));
    case FenlieAttack:
      return damage + "[溅射]";
    case RanshaoZhenyuan:
      return fmt::format("{}，并且燃烧其{}%真元[燃烧真元]", damage,
                         /*magicLoss=*/Percent(skill.intParam3));
    case AddUseSkill:
      return damage + "[追击]";
    default:
      return {};
  }
}

}  // namespace

// Returns the fighter's name in the colour of his side. With showState, a note behind it says if he
// is defeated.
std::string GetCombatCharNameColor(const RoundCharData& fighter, bool showState) {
  const bool isOwn = IsOwnSide(fighter.pos);
  std::string name = fighter.charData ? PlainText(fighter.charData->name) : "";
  const Trial* trial = Adventure::CurrentTrial();
  if (trial && !isOwn) name = trial->Name();  // There, all enemies are named after their floor.
  name = TextManager::SetColor(name, isOwn ? ColorMySelf::Battle_Yellow : ColorMySelf::Red);
  const bool isDefeated = fighter.hp <= 0;
  if (showState && isDefeated)
    name += TextManager::SetSize(TextManager::SetColor("[已击败]", ColorMySelf::Dark), noteSize);
  return name;
}

// Returns the log line about one step of a fight, or an empty text if there is nothing to tell.
std::string GetOutPut(const RoundInfo& info) {
  const Skill* skill = Tables().skillData.Find(info.skill);
  if (!skill || info.IsLost()) return {};  // lost: the fighter couldn't act
  const std::string round =
      TextManager::SetColor(fmt::format("[{}]", info.roundNum), ColorMySelf::White);
  const std::string attacker = GetCombatCharNameColor(info.attackChar, /*showState=*/true);
  const std::string target = GetCombatCharNameColor(info.damagedChar, /*showState=*/true);
  const std::string name = TextManager::SetColor(skill->name, ColorMySelf::Battle_Blue);
  if (info.damageType == CombatReultType::Mianyi)
    return round + target + "免疫了" + attacker + "的 " + name + " 攻击[无敌]";
  if (info.damageType == CombatReultType::NoHit)
    return round + target + "闪避了" + attacker + "的 " + name + " 攻击[闪避]";
  const std::string start = round + attacker + "使用" + name;
  if (info.damageType == CombatReultType::Critcal) return start + CriticalDeed(info, target);
  const std::string deed = Deed(info, *skill, target);
  return deed.empty() ? "" : start + deed;
}

std::string WhoWon(const CombatInfo& fight) {
  const auto& winners = fight.IsSuccess ? fight.selfIDs : fight.targetIDs;
  const auto leader =
      std::ranges::find(winners, int32_t{CharacterData::mainCharacter}, &::CharData::id);
  return leader == winners.end() ? "" : PlayerName((*leader)->name) + " 胜利";
}

std::deque<std::string> GetRecord(const CombatInfo& fight,
                                  const Maybe<GameServerMessage::TocFightReward>& reward,
                                  const Maybe<GameServerMessage::TocFightReward>& paramReward) {
  std::deque<std::string> lines{"战斗开始！"};
  for (const RoundInfo& step : fight.infos)
    if (std::string line = GetOutPut(step); !line.empty()) lines.push_back(std::move(line));
  // The log can be long, so the result stands at its beginning and at its end.
  const auto frame = [&lines](const std::string& line) {
    lines.push_front(line);
    lines.push_back(line);
  };
  const auto tellItems = [&lines](const GameServerMessage::TocFightReward& from) {
    for (const std::string& line : WonItems(from.itemRewards)) lines.push_front(line);
    for (const std::string& line : SoldItems(from.sellItems)) lines.push_front(line);
  };
  frame(!fight.isOwn ? WhoWon(fight) : fight.IsSuccess ? "恭喜你，战斗胜利！" : "你挑战失败了！");
  if (fight.IsSuccess && reward && reward->IsSuccess) {
    lines.push_front(ToolManager::GetRewardSourceStr(*reward));
    tellItems(*reward);
    if (paramReward) {
      lines.push_front("获得额外奖励");
      if (const std::string gains = TakingPartStr(*paramReward); !gains.empty())
        lines.push_front(gains);
      tellItems(*paramReward);
    }
  }
  if (fight.curDmg != 0)
    frame(TextManager::SetColor("战斗累计伤害:" + ToolManager::NumShow(fight.curDmg),
                                ColorMySelf::Dark));
  lines.push_front("");
  return lines;
}
