#include "features/combat/CombatUI.h"

#include <set>

#include "config/skill.h"
#include "engine/Stage.h"
#include "features/combat/combatlog.h"
#include "features/mainscreen/MainTitlePanel.h"
#include "player/LocalCacheData.h"
#include "ui/PagesAbove.h"
#include "ui/Template.h"
#include "ui/screen.h"

namespace {

constexpr float quickSeconds = 0.1f;

bool IsLost(const RoundInfo& step) {
  return step.damageType >= CombatReultType::Hunshui;
}

bool IsQuickWanted(int privilege) {
  return privilege != 0 && LocalCacheData::quickFightEffect;
}

}  // namespace

void CombatUI::OnCreate() {
  for (int pos = 1; pos <= 6; ++pos) MakeUnit(pos);
}

void CombatUI::MakeUnit(int pos) {
  const bool isOwn = pos <= 3;
  const int row = (pos - 1) % 3;
  SceneObject& side = Object().At(isOwn ? "PlayerCharacters" : "EnemyCharacters");
  SceneObject& object =
      side.Make(fmt::format("{}Character0{}", isOwn ? "Player" : "Enemy", row + 1));
  Template::Build(object, "PlayerCharacterUI");
  if (!isOwn) object.At("hpSlider/Fill").Get<Picture>()->SetName("track-red");
  units[pos] = &object.Add<PlayerCharacterUI>();
  units[pos]->pos = pos;
  units[pos]->effects = &*effects;
  units[pos]->Hide();
}

void CombatUI::SetCombatShowStart(Shared<CombatInfo> record) {
  combatinfo = std::move(record);
  combatIndex = 0;
  wave = showTimes = 0;
  skillCurrent = nullptr;
  isAttackStarted = true;
  effects->Clear();
  InitCombatCharacterShow();
}

void CombatUI::InitCombatCharacterShow() {
  for (int pos = 1; pos <= 6; ++pos) {
    const Shared<CharData> fighter = combatinfo->At(pos);
    fighter ? units[pos]->Show(fighter) : units[pos]->Hide();
  }
  PlaceAll();
  waveText.SetText("第{}回合", 1);
}

void CombatUI::PlaceAll() {
  if (!combatinfo) return;
  Place(1, static_cast<int>(combatinfo->selfIDs.size()));
  Place(4, static_cast<int>(combatinfo->targetIDs.size()));
}

// Places the fighters of one side. The middle one of three stands closer to the opponents.
void CombatUI::Place(int first, int count) {
  const float middle = static_cast<float>(std::clamp(count, 1, 3) - 1) / 2;
  for (int i = 0; i < 3; ++i) {
    const float below = static_cast<float>(i) - middle;
    // On the screen, the distance between the two sides is the same at every scale.
    const float out = (174 + 40 * std::min(std::abs(below), 1.0f)) / Object().Scale();
    units[first + i]->StandAt({first == 1 ? -out : out, -20 - 156 * below});
    units[first + i]->SetSmall(Object().Scale() < 0.9f);
  }
}

float CombatUI::Interval() const {
  const PlayerInfoForSocket& player = Player();
  if (combatMode == CombatMode::Fuben || combatMode == CombatMode::FubenHuodong)
    return quickSeconds;
  if (combatMode == CombatMode::Challenge && IsQuickWanted(player.kuaisuTiaozhanTequan))
    return quickSeconds;
  if (combatMode == CombatMode::SelfBoss && IsQuickWanted(player.kuaisubosstequan)) return 0.3f;
  return std::max(0.0f, 0.9f - 0.1f * static_cast<float>(player.addSpeed));
}

bool CombatUI::IsQuick() const {
  const PlayerInfoForSocket& player = Player();
  switch (combatMode) {
    case CombatMode::Fuben:
    case CombatMode::FubenHuodong:
      return true;
    case CombatMode::Challenge:
      return IsQuickWanted(player.kuaisuTiaozhanTequan);
    case CombatMode::SelfBoss:
      return IsQuickWanted(player.kuaisubosstequan);
    default:
      return false;
  }
}

void CombatUI::OnFrame(float seconds) {
  if (!isAttackStarted) return;
  timer_attackJiange += seconds;
  if (timer_attackJiange < time_attackJiange) return;
  timer_attackJiange -= time_attackJiange;
  time_attackJiange = Interval();

  if (!HasStep()) SetCombatIndexError();
  SetShowData();
  for (; HasStep() && IsLost(combatinfo->infos[combatIndex]); ++combatIndex) {
    const RoundInfo& step = combatinfo->infos[combatIndex];
    if (step.bChuShou) units.at(step.sPos)->UpdateBuffTimes();
  }
  if (HasStep() && showTimes > 0) {
    using enum ActiveSkillType;
    const ActiveSkillType type = skillCurrent ? skillCurrent->activeSkillType : SingeleTime;
    const bool isRepeated = type == RepeatedTimes || type == RandomTimesAttack;
    for (int i = isRepeated ? targetNums : showTimes; i > 0 && HasStep(); --i, --showTimes)
      DmagedShow(combatinfo->infos[combatIndex++]);
    if (isRepeated && showTimes > 0 && combatMode != CombatMode::Fuben &&
        combatMode != CombatMode::FubenHuodong)
      time_attackJiange = type == RepeatedTimes
                              ? static_cast<float>(skillCurrent->attackJiange) / 1000
                              : 1.2f / static_cast<float>(std::max(skill_param_AtkTimes, 1));
  }
  if (!HasStep()) Finish();
}

void CombatUI::SetCombatIndexError() const {
  CombatInfoTextShow::Add("");
  CombatInfoTextShow::Add("战斗异常！重新开始！");
  CombatInfoTextShow::Add(fmt::format("combatIndex:{},count:{},showTimes:{},targetNum:{}",
                                      combatIndex, combatinfo->infos.size(), showTimes,
                                      targetNums));
}

// Prepares the next action of the fight. Sets showTimes to the number of its hits, and targetNums
// to the number of fighters that are hit.
void CombatUI::SetShowData() {
  if (showTimes > 0 || !HasStep()) return;
  const RoundInfo& first = combatinfo->infos[combatIndex];
  if (wave < first.roundNum) ShowRoundStart(first.roundNum);
  if (IsLost(first)) return;
  std::set<int> targets;
  for (size_t i = combatIndex;
       i < combatinfo->infos.size() && combatinfo->infos[i].actionID == first.actionID &&
       !IsLost(combatinfo->infos[i]);
       ++i) {
    ++showTimes;
    targets.insert(combatinfo->infos[i].dPos);
  }
  targetNums = static_cast<int>(targets.size());
  skill_param_AtkTimes = showTimes / targetNums;
  skillCurrent = Tables().skillData.Find(first.skill);
  if (!skillCurrent || IsQuick()) return;
  units.at(first.sPos)->ShowSkill(skillCurrent->name);
  if (skillCurrent->effctFanweiName != "0" && LocalCacheData::isEffectOpen &&
      combatMode != CombatMode::DuorenFuben)
    effects->Flood(first.dPos <= 3 ? -1 : 1, first.sPos <= 3 ? "" : "red-");
}

void CombatUI::ShowRoundStart(int round) {
  wave = round;
  waveText.SetText("第{}回合", round);
  for (const RoundAllCharInfo& info : combatinfo->roundAllCharInfos) {
    if (info.roundnum != round) continue;
    for (const RoundSingleCharInfo& effect : info.roundStartdataInfos) {
      PlayerCharacterUI& unit = *units.at(effect.pos);
      unit.PlayFlyText(FlyTextType::RelifeHp, effect.relifeHpValue);
      unit.PlayFlyText(FlyTextType::RelifeMp, effect.relifeMPValue);
      unit.PlayFlyText(FlyTextType::ZhongduHp, effect.zhongduHp);
      unit.PlayFlyText(FlyTextType::ZhongduMp, effect.zhongduMp);
      unit.ChangeHp(effect.relifeHpValue - effect.zhongduHp);
      unit.UpdateBuff(effect.buffs);
    }
  }
}

void CombatUI::ShowFighters(const RoundInfo& step) {
  units.at(step.sPos)->UpdateShow(step.attackChar, step.sBuffs, step.bChuShou);
  units.at(step.dPos)->UpdateShow(step.damagedChar, step.dBuffs, false);
}

void CombatUI::DmagedShow(const RoundInfo& step) {
  PlayerCharacterUI &from = *units.at(step.sPos), &to = *units.at(step.dPos);
  ShowFighters(step);
  const std::string line = GetOutPut(step);
  CombatInfoTextShow::Add(line);
  MainTitlePanel::CombatInfoTextWaitShow(line, false);
  ShowSideEffects(step);
  if (IsQuick()) return;

  const bool isHelp = (step.sPos <= 3) == (step.dPos <= 3);
  const bool isCritical = step.damageType == CombatReultType::Critcal;
  const bool isHit = step.dHPdamged > 0 || isHelp;
  from.ShowAttack();
  if (&from != &to) {
    const char* color = isHelp ? "jade-" : step.sPos <= 3 ? "" : "red-";
    const float force = isCritical ? 1 : isHit ? 0.7f : 0;
    effects->Strike(from.Heart() + from.Forward() * 34, to.Heart(), color,
                    LocalCacheData::isEffectOpen ? force : force * 0.6f);
  }
  if (isHit && LocalCacheData::isSoundOpen && !PagesAbove::Top())
    Stage::Get().sounds.Play(isHelp ? "help" : "blow", isCritical ? 0.8f : 0.5f);
  if (!isHelp) to.ShowDamaged();
  if (isHit) to.Flash();
  switch (step.damageType) {
    case CombatReultType::NoHit:
      return to.PlayFlyText(FlyTextType::Shanbi, "未命中");
    case CombatReultType::Mianyi:
      return to.PlayFlyText(FlyTextType::Shanbi, "免疫");
    default:
      to.PlayFlyText(isCritical ? FlyTextType::Critcal : FlyTextType::Damaged, step.dHPdamged);
  }
}

void CombatUI::ShowSideEffects(const RoundInfo& step) {
  PlayerCharacterUI &from = *units.at(step.sPos), &to = *units.at(step.dPos);
  to.PlayFlyText(FlyTextType::ZhongduHp, step.dzhongduHp);
  to.PlayFlyText(FlyTextType::ZhongduMp, step.dzhongduMp);
  if (step.dHPdamged == 0) {
    to.PlayFlyText(FlyTextType::MpDamged, step.dMPdamged);
    to.PlayFlyText(FlyTextType::XpDamged, step.dXPdamged);
  }
  from.PlayFlyText(FlyTextType::Fantan, step.dFantanValue);
  from.PlayFlyText(FlyTextType::RelifeHp, step.sRelifeHpValue);
  from.PlayFlyText(FlyTextType::RelifeMp, step.sRelifeMPValue);
  from.PlayFlyText(FlyTextType::ZhongduHp, step.szhongduHp);
  from.PlayFlyText(FlyTextType::ZhongduMp, step.szhongduMp);
  if (&from == &to) return;
  to.PlayFlyText(FlyTextType::RelifeHp, step.dRelifeHpValue);
  to.PlayFlyText(FlyTextType::RelifeMp, step.dRelifeMPValue);
}

void CombatUI::SkipCombatShowResult() {
  if (!isAttackStarted) return;
  for (; HasStep(); ++combatIndex) {
    const RoundInfo& step = combatinfo->infos[combatIndex];
    wave = step.roundNum;
    if (!IsLost(step)) ShowFighters(step);
  }
  waveText.SetText("第{}回合", wave);
  Finish();
}

void CombatUI::Finish() {
  const bool isWon = combatinfo->IsSuccess, isOwn = combatinfo->isOwn;
  // The start of a round is usually shown just before the round's first attack. If poison ends the
  // fight before anybody attacks, it is shown here.
  if (const auto& rounds = combatinfo->roundAllCharInfos;
      !rounds.empty() && rounds.back().roundnum > wave)
    ShowRoundStart(rounds.back().roundnum);
  const auto stands = [this](int pos) { return combatinfo->At(pos) && units[pos]->Hp() > 0; };
  if (!isWon && (stands(1) || stands(2) || stands(3)))
    CombatInfoTextShow::Add(isOwn ? "回合已尽，未能取胜" : "回合已尽");
  SetEscapeInCobatUIShow();
  if (!IsQuick() && isOwn) effects->Proclaim(isWon ? "胜" : "败");
  if (!IsQuick() && !isOwn) effects->Proclaim("胜", isWon ? -1 : 1);
  finished(combatinfo);
}

void CombatUI::SetEscapeInCobatUIShow() {
  isAttackStarted = false;
  combatIndex = 0;
  wave = showTimes = 0;
}
