#include "features/combat/CombatUI.h"

#include "battle/sides.h"
#include "config/skill.h"
#include "engine/Stage.h"
#include "features/combat/combatlog.h"
#include "features/mainscreen/MainTitlePanel.h"
#include "player/LocalCacheData.h"
#include "ui/PagesAbove.h"
#include "ui/Template.h"
#include "ui/screen.h"

namespace {

using Spread = FightEffects::Spread;

// Returns whether the fighter in this position may fall. All steps of a fight are known when it
// begins, but not how many hit points poison leaves to him.
bool MayFall(const CombatInfo& fight, int pos) {
  const auto falls = [pos](const RoundInfo& step) {
    return (step.sPos == pos && step.attackChar.hp <= 0) ||
           (step.dPos == pos && step.damagedChar.hp <= 0);
  };
  const auto isPoisoned = [pos](const RoundAllCharInfo& round) {
    return std::ranges::any_of(round.roundStartdataInfos, [pos](const RoundSingleCharInfo& info) {
      return info.pos == pos && info.zhongduHp > 0;
    });
  };
  return std::ranges::any_of(fight.infos, falls) ||
         std::ranges::any_of(fight.roundAllCharInfos, isPoisoned);
}

using Gesture = FighterBody::Gesture;

// Returns all that the fighter in this position does with his weapon.
std::set<Gesture> GesturesIn(const CombatInfo& fight, int pos) {
  std::set<Gesture> gestures{Gesture::Strike};
  for (const RoundInfo& step : fight.infos)
    if (step.sPos == pos) gestures.insert(GestureFor(Tables().skillData.Find(step.skill)));
  return gestures;
}

// Returns whether an attack misses the fighter in this position, so that he steps aside.
bool MayDodge(const CombatInfo& fight, int pos) {
  return std::ranges::any_of(fight.infos, [pos](const RoundInfo& step) {
    return step.dPos == pos && BlowOf(step) == Blow::NoDamage;
  });
}

bool IsQuickWanted(int privilege) {
  return privilege != 0 && LocalCacheData::quickFightEffect;
}

}  // namespace

void CombatUI::OnCreate() {
  effectsBehindFighters->part = FightEffects::Part::Behind;
  effectsOnTop->part = FightEffects::Part::Light;
  effectsOnTop->parentOfSplashes = &effectsBehindFighters->Object();
  for (int pos = 1; pos <= lastPosition; ++pos) MakeUnit(pos);
}

// Makes the objects for the fighter in one position: the first three are on the left, and the
// others on the right. His body is an object of its own, because it can be in front of the names of
// others.
void CombatUI::MakeUnit(int pos) {
  const bool isOwn = IsOwnSide(pos);
  const int number = (pos - 1) % fightersOfSide + 1;
  SceneObject& side = Object().At(isOwn ? "PlayerCharacters" : "EnemyCharacters");
  SceneObject& object =
      side.Make(fmt::format("{}Character0{}", isOwn ? "Player" : "Enemy", number));
  Template::Build(object, "PlayerCharacterUI");
  if (!isOwn) {
    object.At("frame").Get<Picture>()->SetName("red-plate");
    object.At("hpSlider/Fill").Get<Picture>()->SetName("fill-red");
  }
  auto& unit = object.Add<PlayerCharacterUI>();
  unit.pos = pos;
  SceneObject& body = Object().At("fighters").Make(object.Name());
  Template::Build(body, "FighterBody");
  unit.body = &body.Add<FighterBody>();
  unit.body->parentInAttack = &Object().At("attackers");
  unit.body->SetParentOfRadiance(Object().At("halos"));
  unit.effectsOnTop = &*effectsOnTop;
  unit.Hide();
  units[pos] = &unit;
}

// Begins to show a fight, whose steps are all known already. OnFrame shows them one by one.
void CombatUI::SetCombatShowStart(Shared<CombatInfo> record) {
  SetEscapeInCobatUIShow();  // forgets how far the previous fight was shown
  EndVictory();
  combatinfo = std::move(record);
  skillCurrent = nullptr;
  isAttackStarted = true;
  StopTweens(skillBanner.Object());
  skillBanner.Object().SetAlpha(0);
  InitCombatCharacterShow();  // shows the fighters
  FindSpells();
}

// Ends what ShowVictory has begun after the previous fight.
void CombatUI::EndVictory() {
  assemblyDelay.Stop();
  returnDelay.Stop();
  StopTweens(eyesInMist.Object());
  FadeTo(eyesInMist, 0, /*seconds=*/0.25f);
}

// Notes which skills are used in this fight, for PaintNextSpell.
void CombatUI::FindSpells() {
  unpaintedSpells.clear();
  if (IsQuick()) return;  // Quick fights show no skills.
  for (const RoundInfo& step : combatinfo->infos)
    if (const Skill* skill = Tables().skillData.Find(step.skill); IsSpell(skill))
      unpaintedSpells.insert({skill, SpreadOf(step)});
}

// Paints the pictures of this fight's skills before they are seen, one in each frame.
void CombatUI::PaintNextSpell() {
  if (unpaintedSpells.empty()) return;
  const auto [skill, spread] = *unpaintedSpells.begin();
  FightEffects::PrepareSpell(skill->name, spread, LightOf(skill));
  unpaintedSpells.erase(unpaintedSpells.begin());
}

// Shows who takes part in the fight, and hides the positions that are empty.
void CombatUI::InitCombatCharacterShow() {
  for (int pos = 1; pos <= lastPosition; ++pos) {
    if (const Shared<CharData> fighter = combatinfo->At(pos)) {
      units[pos]->Show(fighter, {.gestures = GesturesIn(*combatinfo, pos),
                                 .mayDodge = MayDodge(*combatinfo, pos),
                                 .mayFall = MayFall(*combatinfo, pos)});
    } else {
      units[pos]->Hide();
    }
  }
  roundText.SetText("第{}回合", 1);
  isPartyTogether = std::ranges::any_of(Fighters(), &FighterBody::IsRejoicing);
  if (!isPartyTogether) return TakePlaces();
  // The party still celebrates its last victory. OnFrame lets it return to its places when its next
  // opponents can be seen. So only they get their places now.
  SendToPlaces(firstOpponent);
}

// Returns all who take part in the fight.
std::vector<FighterBody*> CombatUI::Fighters() const {
  std::vector<FighterBody*> fighters;
  for (const Ref<PlayerCharacterUI>& unit : units)
    if (unit && unit->Object().IsActive()) fighters.push_back(&*unit->body);
  return fighters;
}

// Lets everybody stand ready for the fight.
void CombatUI::TakePlaces() {
  for (FighterBody* fighter : Fighters()) fighter->GetReady();
  StopTweens(roundSign.Object());
  roundSign.Object().SetAlpha(1);
  SendAllToPlaces();
  if (!isPartyTogether) return;
  // The party comes from the celebration of its last victory. Its opponents step forward in the
  // same moment, so that neither side faces an empty place.
  isPartyTogether = false;
  for (FighterBody* fighter : Fighters()) fighter->StepForward();
}

// Returns whether no fighter waits any more for his picture before he can be seen.
bool CombatUI::IsEverybodyPainted() const {
  return std::ranges::none_of(Fighters(), &FighterBody::IsUnpainted);
}

// Lets all fighters walk to their places, and ends what is still seen of the last blows.
void CombatUI::SendAllToPlaces() {
  effectsBehindFighters->Clear();
  effectsInFront->Clear();
  effectsOnTop->Clear();
  if (!combatinfo) return;
  SendToPlaces(firstOwn);
  SendToPlaces(firstOpponent);
  CloseRanks(firstOwn);
  CloseRanks(firstOpponent);
}

// Returns the seconds from one action of the fight to the next.
float CombatUI::Interval() const {
  if (IsQuick()) return combatMode == CombatMode::SelfBoss ? 0.3f : 0.1f;
  return std::max(0.0f, 0.9f - 0.1f * static_cast<float>(Player().addSpeed));
}

// Returns whether the fight is shown quickly, without blows.
bool CombatUI::IsQuick() const {
  switch (combatMode) {
    case CombatMode::Fuben:
    case CombatMode::FubenHuodong:
      return true;
    case CombatMode::Challenge:
      return IsQuickWanted(Player().kuaisuTiaozhanTequan);
    case CombatMode::SelfBoss:
      return IsQuickWanted(Player().kuaisubosstequan);
    default:
      return false;
  }
}

// Quick fights are silent, and all others while another page covers them.
void CombatUI::PlaySound(const std::string& name) const {
  const bool isHeard = LocalCacheData::isSoundOpen && !IsQuick() && !PagesAbove::Top();
  if (isHeard) Stage::Get().sounds.Play(name);
}

// Shows the next hits of the fight when it is time for them. `time_attackJiange` is the pause
// before them, and `timer_attackJiange` how much of it has passed.
void CombatUI::OnFrame(float seconds) {
  HideCoveredNames();
  if (!isAttackStarted) return;
  PaintNextSpell();
  timer_attackJiange += seconds;
  const bool isTimeForHits = timer_attackJiange >= time_attackJiange;
  // The party celebrates its last victory until its new opponents can be seen.
  if (isPartyTogether && (isTimeForHits || IsEverybodyPainted())) TakePlaces();
  if (!isTimeForHits) return;
  timer_attackJiange -= time_attackJiange;
  time_attackJiange = Interval();
  ShowNextHits();
}

// Goes on with the fight: with the current action, or with the next one. After the last hit, the
// replay ends.
void CombatUI::ShowNextHits() {
  if (!HasStep()) {         // the fight has no steps at all
    SetCombatIndexError();  // tells the player so
    return Finish();
  }
  SetShowData();  // prepares the next action if the current one is over
  PassLostTurns();
  ShowHits();
  if (!HasStep()) Finish();
}

// Passes over steps in which a fighter couldn't act.
void CombatUI::PassLostTurns() {
  for (; HasStep() && combatinfo->infos[combatIndex].IsLost(); ++combatIndex) {
    const RoundInfo& step = combatinfo->infos[combatIndex];
    if (step.bChuShou) units.at(step.sPos)->UpdateBuffTimes();
  }
}

// Shows the hits of the current action. If it hits its targets several times, this shows only one
// hit on each, and the others follow. `showTimes` counts the hits that are left. CountHits has
// found all of them in this fight, so they don't reach beyond its end.
void CombatUI::ShowHits() {
  if (showTimes <= 0) return;
  using enum ActiveSkillType;
  const ActiveSkillType type = skillCurrent ? skillCurrent->activeSkillType : SingeleTime;
  const bool isRepeated = type == RepeatedTimes || type == RandomTimesAttack;
  const int hitsAtOnce = isRepeated ? std::min(targetNums, showTimes) : showTimes;
  const auto hits = std::span(combatinfo->infos).subspan(combatIndex, hitsAtOnce);
  PlaySound(SoundOf(hits, skillCurrent));
  for (const RoundInfo& hit : hits) DmagedShow(hit);
  combatIndex += hits.size();
  showTimes -= hitsAtOnce;
  if (isRepeated && showTimes > 0) SetTimeToNextHits();
}

// Sets how soon the next hits follow, for a skill that hits its targets several times.
void CombatUI::SetTimeToNextHits() {
  // Fights in dungeons are shown so quickly that all hits have the same interval.
  if (combatMode == CombatMode::Fuben || combatMode == CombatMode::FubenHuodong) return;
  constexpr float secondsForRandomHits = 1.2f;
  const bool isRandom = skillCurrent->activeSkillType == ActiveSkillType::RandomTimesAttack;
  const int hitsOnEachTarget = std::max(skill_param_AtkTimes, 1);
  time_attackJiange = isRandom ? secondsForRandomHits / static_cast<float>(hitsOnEachTarget)
                               : static_cast<float>(skillCurrent->attackJiange) / 1000;
}

void CombatUI::SetCombatIndexError() const {
  CombatInfoTextShow::Add("");
  CombatInfoTextShow::Add("战斗异常！重新开始！");
  CombatInfoTextShow::Add(fmt::format("combatIndex:{},count:{},showTimes:{},targetNum:{}",
                                      combatIndex, combatinfo->infos.size(), showTimes,
                                      targetNums));
}

// Prepares the next action of the fight, when the current one is over.
void CombatUI::SetShowData() {
  const bool isActionOver = showTimes == 0;  // All its hits have been shown.
  if (!isActionOver) return;
  const RoundInfo& first = combatinfo->infos[combatIndex];
  const int lastShownRound = wave;
  if (first.roundNum > lastShownRound) ShowRoundStart(first.roundNum);
  // If the fighter can't act in this turn, there is nothing to prepare, and PassLostTurns goes on
  // to the next one.
  if (first.IsLost()) return;
  CountHits(first);
  skillCurrent = Tables().skillData.Find(first.skill);
  if (skillCurrent && !IsQuick()) ShowSkill(first);
}

// Shows the name of a fighter's skill. Some skills also have a large picture that covers the whole
// side of his opponents for a moment.
void CombatUI::ShowSkill(const RoundInfo& step) {
  constexpr float secondsToRead = 0.75f;
  skillText.SetText(skillCurrent->name);
  skillBanner.SetPicture(IsOwnSide(step.sPos) ? "ink 2" : "red-ink");
  skillBanner.Object().SetAlpha(1);
  skillBanner.Object().SetScale(1.25f);
  ScaleTo(skillBanner, 1, /*seconds=*/0.15f);
  FadeTo(skillBanner, 0, /*seconds=*/0.05f).SetDelay(secondsToRead);
  const bool hasLargePicture = SpreadOf(step) == Spread::WholeSide;
  if (!hasLargePicture) return;
  const Vec2 middleOfSide = MiddleOfSide(step.dPos);
  // This is only the picture, without any force. ShowBlow shows the hit itself.
  effectsBehindFighters->Strike({.start = units.at(step.sPos)->body->Heart(),
                                 .targetMiddle = middleOfSide,
                                 .force = 0,
                                 .fighterHeight = FightEffects::usualHeight * Object().Scale(),
                                 .spread = Spread::WholeSide,
                                 .skill = skillCurrent->name,
                                 .way = WayOfSpell(skillCurrent->name),
                                 .hitPlace = middleOfSide});
}

// Returns where the pictures of a skill are: at each target if it hits several at once, over the
// whole side of the opponents, or only at its target.
Spread CombatUI::SpreadOf(const RoundInfo& step) const {
  const auto hitsAnother = [&step](const RoundInfo& other) {
    return other.actionID == step.actionID && other.sPos == step.sPos && other.dPos != step.dPos;
  };
  if (std::ranges::any_of(combatinfo->infos, hitsAnother)) return Spread::EachTarget;
  const Skill* skill = Tables().skillData.Find(step.skill);
  const bool isAttack = IsOwnSide(step.sPos) != IsOwnSide(step.dPos);
  // "0" stands for a skill without a large picture.
  const bool isLarge = IsSpell(skill) && skill->effctFanweiName != "0";
  // The player can switch off large pictures, and they are never shown in a team's dungeon.
  const bool isShown = LocalCacheData::isEffectOpen && combatMode != CombatMode::DuorenFuben;
  return isAttack && isLarge && isShown ? Spread::WholeSide : Spread::OneTarget;
}

// Returns the middle of a fighter's side: the average place of him and of all others there who
// haven't fallen. `pos` is his position.
Vec2 CombatUI::MiddleOfSide(int pos) const {
  Vec2 sum = units.at(pos)->body->Heart();
  float count = 1;
  for (const Ref<PlayerCharacterUI>& unit : units) {
    const bool stands = unit && unit->Fighter() && unit->Hp() > 0;
    if (!stands || unit->pos == pos || IsOwnSide(unit->pos) != IsOwnSide(pos)) continue;
    sum = sum + unit->body->Heart();
    ++count;
  }
  return sum * (1 / count);
}

// Counts the hits and the targets of an action. Adjacent steps with the same actionID are its hits.
void CombatUI::CountHits(const RoundInfo& first) {
  showTimes = 0;
  std::set<int> targets;
  for (const RoundInfo& step : std::span(combatinfo->infos).subspan(combatIndex)) {
    if (step.actionID != first.actionID || step.IsLost()) break;  // lost: he couldn't act
    ++showTimes;
    targets.insert(step.dPos);
  }
  targetNums = static_cast<int>(targets.size());  // at least 1, the target of the first hit
  skill_param_AtkTimes = showTimes / targetNums;
}

// Shows the start of a round, at which fighters regain hit points and magic, or lose some by
// poison.
void CombatUI::ShowRoundStart(int round) {
  wave = round;  // the latest round that was shown
  roundText.SetText("第{}回合", round);
  for (const RoundAllCharInfo& info : combatinfo->roundAllCharInfos) {
    if (info.roundnum != round) continue;
    for (const RoundSingleCharInfo& effect : info.roundStartdataInfos) {
      PlayerCharacterUI& unit = *units.at(effect.pos);
      unit.PlayFlyText(FlyTextType::RelifeHp, effect.relifeHpValue);
      unit.PlayFlyText(FlyTextType::RelifeMp, effect.relifeMPValue);
      unit.PlayFlyText(FlyTextType::ZhongduHp, effect.zhongduHp);
      unit.PlayFlyText(FlyTextType::ZhongduMp, effect.zhongduMp);
      // Only the fighter's hit points change at once, since he may die of the poison. The bar of
      // his magic is set when he next takes part in a step of the fight.
      unit.ChangeHp(effect.relifeHpValue - effect.zhongduHp);
      const bool diesOfPoison = effect.zhongduHp > 0 && unit.Hp() <= 0;
      if (diesOfPoison) PlaySound("fall");
      unit.UpdateBuff(effect.buffs);
      ReplaceIfFallen(unit);
    }
  }
}

// If a fighter has fallen, lets somebody from behind step forward to his place as soon as he has
// vanished.
void CombatUI::ReplaceIfFallen(const PlayerCharacterUI& unit) {
  if (unit.Hp() > 0 || IsQuick()) return;
  constexpr float untilPlaceIsFree = 0.76f;  // seconds; the next blow hits later
  const int first = IsOwnSide(unit.pos) ? firstOwn : firstOpponent;
  After(untilPlaceIsFree, {this, [this, first] { CloseRanks(first); }});
}

// Shows how both fighters in a step of the fight are after it.
void CombatUI::ShowFighters(const RoundInfo& step) {
  const auto show = [this](int pos, const RoundCharData& view,
                           const PlayerCharacterUI::Changes& changes, bool endsTurn) {
    PlayerCharacterUI& unit = *units.at(pos);
    const bool isRevived = unit.Hp() <= 0 && view.hp > 0;
    unit.UpdateShow(view, changes, endsTurn);
    if (isRevived) GiveBackPlace(pos);
  };
  show(step.sPos, step.attackChar, step.sBuffs, /*endsTurn=*/step.bChuShou);
  show(step.dPos, step.damagedChar, step.dBuffs, /*endsTurn=*/false);
}

// Shows one step of the fight on the fighters and in the log.
void CombatUI::DmagedShow(const RoundInfo& step) {
  ShowFighters(step);
  for (const int pos : {step.sPos, step.dPos}) ReplaceIfFallen(*units.at(pos));
  const std::string line = GetOutPut(step);
  if (IsQuick())
    CombatInfoTextShow::Add(line);
  else
    CombatInfoTextShow::AddAtImpact(line);  // when the blow has reached its target
  // The main title shows only the latest line.
  MainTitlePanel::CombatInfoTextWaitShow(line, /*isNewWaitShow=*/false);
  ShowOtherNumbers(step);
  if (IsQuick()) return;  // quick fights show neither the blow nor its damage

  ShowBlow(step);
  ShowResultOfBlow(step);
}

// Lets the damage of a blow fly up above its target, or says why there is none.
void CombatUI::ShowResultOfBlow(const RoundInfo& step) {
  PlayerCharacterUI& target = *units.at(step.dPos);
  switch (step.damageType) {
    case CombatReultType::NoHit:
      return target.PlayFlyText(FlyTextType::Shanbi, "未命中");
    case CombatReultType::Mianyi:
      return target.PlayFlyText(FlyTextType::Shanbi, "免疫");
    case CombatReultType::Critcal:
      return target.PlayFlyText(FlyTextType::Critcal, step.dHPdamged);
    default:
      target.PlayFlyText(FlyTextType::Damaged, step.dHPdamged);
  }
}

// Returns whether a fighter has left his own place for an attack, and now covers a part of this
// area.
static bool CoversInAttack(const FighterBody& attacker, const Rect& area) {
  const bool isAway = attacker.Absence() >= 1;
  const bool isSeen = attacker.Object().Alpha() > 0;  // He may still wait to come into the fight.
  if (!isAway || !isSeen) return false;
  const float height = attacker.HeightNow(), width = 0.85f * height;
  // How much of him is on the left of his feet. He leans forwards, which is to the left for
  // enemies.
  const float onTheLeft = (attacker.Stance().IsEnemy() ? 0.55f : 0.3f) * height;
  const Vec2 feet = attacker.FeetNow();
  const Rect body{feet - Vec2{onTheLeft, 0}, {width, height}};
  return body.Overlaps(area);
}

// Returns whether an attacker covers a fighter's name.
bool CombatUI::IsNameCovered(const PlayerCharacterUI& unit) const {
  // The name is below the place of its fighter, and stays there while he attacks.
  const Vec2 feet = unit.body->FeetAboveName();
  constexpr Vec2 size{116, 24};      // of the part that must be seen
  constexpr float toLowerEdge = 30;  // from the feet
  const Rect name{feet - Vec2{size.x / 2, toLowerEdge}, size};
  const bool isInBackRow = !unit.body->Stance().IsInFrontRow();
  return std::ranges::any_of(units, [&](const Ref<PlayerCharacterUI>& other) {
    if (!other) return false;
    // A leap begins and ends in the back row, so it passes in front of all names there.
    const bool leapsPast = isInBackRow && other->body->IsLeaping();
    const bool isOther = other.Get() != &unit;
    return leapsPast || (isOther && CoversInAttack(*other->body, name));
  });
}

void CombatUI::HideCoveredNames() {
  for (const auto& unit : units)
    if (unit) unit->isCovered = IsNameCovered(*unit);
}

// Lets the numbers fly up that aren't the damage itself, such as poison and regained hit points.
// In `step`, the attacker's numbers begin with s, and those of his target with d.
void CombatUI::ShowOtherNumbers(const RoundInfo& step) {
  PlayerCharacterUI &attacker = *units.at(step.sPos), &target = *units.at(step.dPos);
  target.PlayFlyText(FlyTextType::ZhongduHp, step.dzhongduHp);
  target.PlayFlyText(FlyTextType::ZhongduMp, step.dzhongduMp);
  // These numbers would cover that of the damage.
  if (step.dHPdamged == 0) {
    target.PlayFlyText(FlyTextType::MpDamged, step.dMPdamged);
    target.PlayFlyText(FlyTextType::XpDamged, step.dXPdamged);
  }
  attacker.PlayFlyText(FlyTextType::Fantan, step.dFantanValue);  // the target has reflected it
  attacker.PlayFlyText(FlyTextType::RelifeHp, step.sRelifeHpValue);
  attacker.PlayFlyText(FlyTextType::RelifeMp, step.sRelifeMPValue);
  attacker.PlayFlyText(FlyTextType::ZhongduHp, step.szhongduHp);
  attacker.PlayFlyText(FlyTextType::ZhongduMp, step.szhongduMp);
  // If a fighter helps himself, he is attacker and target, and what he regains is shown already.
  if (&attacker == &target) return;
  target.PlayFlyText(FlyTextType::RelifeHp, step.dRelifeHpValue);
  target.PlayFlyText(FlyTextType::RelifeMp, step.dRelifeMPValue);
}

// Jumps to the end of the fight. It still goes through all steps, because each tells only how many
// hit points its two fighters have left.
void CombatUI::SkipCombatShowResult() {
  if (!isAttackStarted) return;
  if (isPartyTogether) TakePlaces();
  for (; HasStep(); ++combatIndex) {
    const RoundInfo& step = combatinfo->infos[combatIndex];
    wave = step.roundNum;
    if (!step.IsLost()) ShowFighters(step);  // in a lost step, the fighter couldn't act
  }
  roundText.SetText("第{}回合", wave);
  Finish();
}

// Returns whether anybody in the player's party, on the left, still has hit points.
bool CombatUI::IsPartyStanding() const {
  return !Standing(firstOwn).empty();
}

// Shows how the fight has ended. If the player flees, the replay breaks off without this.
void CombatUI::Finish() {
  // The start of a round is shown with its first attack. If poison has ended the fight before that,
  // the last round is shown here.
  const int lastShownRound = wave;
  const auto& rounds = combatinfo->roundAllCharInfos;
  const bool isLastUnseen = !rounds.empty() && rounds.back().roundnum > lastShownRound;
  if (isLastUnseen) ShowRoundStart(rounds.back().roundnum);
  // A fight ends when one side has fallen, or after a certain number of rounds, which is a defeat.
  const bool isOutOfRounds = IsPartyStanding() && !combatinfo->IsSuccess;
  if (isOutOfRounds) CombatInfoTextShow::Add(combatinfo->isOwn ? "回合已尽，未能取胜" : "回合已尽");
  SetEscapeInCobatUIShow();  // stops the replay
  // After a quick fight, others usually follow at once, unless it is lost.
  if (!IsQuick() || !combatinfo->IsSuccess) ShowVerdict();
  finished(combatinfo);
}

// Lets a seal fall onto the stage: the player has won (胜) or lost (败). After a fight between
// others, 胜 stands before the winners. The seal hides nobody.
void CombatUI::ShowVerdict() {
  PlaySoundOfVerdict();
  LetWinnersCheer();
  const bool isOwn = combatinfo->isOwn, isWon = combatinfo->IsSuccess;
  if (isOwn && isWon) return ShowVictory();
  constexpr Vec2 betweenSides{-13, -134}, whereLosersStood{-146, -62};  // from the stage's middle
  constexpr float small = 0.5f, large = 1;
  if (!isOwn) {
    // The seal is a little nearer to the losers, since the winners hold their weapons in front of
    // them. If the fight is won, the losers are on the right.
    const float toLosers = isWon ? 25 : -25;
    effectsOnTop->StampSeal("胜", betweenSides + Vec2{toLosers, 0}, small);
  } else if (IsPartyStanding()) {  // It has lost after too many rounds, and both sides are there.
    effectsOnTop->StampSeal("败", betweenSides, small);
  } else {
    effectsOnTop->StampSeal("败", whereLosersStood, large);
  }
}

void CombatUI::PlaySoundOfVerdict() {
  if (Adventure::IsAgainstUsualMonsters()) return;  // One would hear it every few seconds.
  const bool isLost = combatinfo->isOwn && !combatinfo->IsSuccess;
  const char* sound = isLost ? "defeat" : "victory";
  After(FightEffects::secondsOfLastBlow, {this, [this, sound] { PlaySound(sound); }});
}

void CombatUI::LetWinnersCheer() {
  for (int pos = 1; pos <= lastPosition; ++pos) {
    const bool isOfWinners = IsOwnSide(pos) == combatinfo->IsSuccess;
    if (isOfWinners && combatinfo->At(pos) && units[pos]->Hp() > 0) units[pos]->body->Cheer();
  }
}

// Stamps a seal with 胜 (won) above the party, which comes together below it. When the seal fades,
// the party returns to its places, and the eyes of the next enemies appear in the mist.
void CombatUI::ShowVictory() {
  constexpr float untilSealFades = 2.8f;  // seconds
  constexpr Vec2 aboveWinners{0, 134};    // from the middle of the stage
  effectsBehindFighters->Celebrate();
  effectsBehindFighters->StampSeal("胜", aboveWinners, /*scale=*/0.88f);
  assemblyDelay = After(FightEffects::secondsOfLastBlow, {this, &CombatUI::Assemble});
  returnDelay = After(untilSealFades, {this, &CombatUI::SendAllToPlaces});
  FadeTo(roundSign, 0, /*seconds=*/0.1f);
  FadeTo(roundSign, 1, /*seconds=*/0.2f).SetDelay(untilSealFades);
  FadeTo(eyesInMist, 1, /*seconds=*/0.8f).SetDelay(untilSealFades);
}

void CombatUI::SetEscapeInCobatUIShow() {
  if (isPartyTogether) TakePlaces();
  isAttackStarted = false;
  combatIndex = 0;
  wave = showTimes = 0;
}
