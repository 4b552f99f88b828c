#include "features/combat/CombatUI.h"

#include "battle/sides.h"
#include "config/skill.h"
#include "engine/Stage.h"
#include "engine/TouchArea.h"
#include "features/combat/combatlog.h"
#include "features/mainscreen/MainTitlePanel.h"
#include "player/LocalCacheData.h"
#include "ui/PagesAbove.h"
#include "ui/Template.h"
#include "ui/screen.h"

namespace {

// Returns how strong the stroke looks that shows an attack, from 0 (it misses) to 1.
float ForceOf(const RoundInfo& step, bool hasEffect) {
  constexpr float usual = 0.7f, critical = 1, withoutEffects = 0.6f;
  float force = hasEffect ? usual : 0;
  if (step.damageType == CombatReultType::Critcal) force = critical;
  return LocalCacheData::isEffectOpen ? force : force * withoutEffects;
}

// Returns the picture of a cut by the weapon of the fighter in this position.
const char* CutOf(int pos) {
  return IsOwnSide(pos) ? "slash" : "red-slash";
}

// Returns whether a skill is more than a blow with the weapon.
bool IsSpell(const Skill* skill) {
  return skill && !skill->isNormalAttack;
}

// Returns how an attack reaches its target. For a blow with the weapon, the attacker runs there.
SpellWay WayOf(const Skill* skill) {
  return IsSpell(skill) ? WayOfSpell(skill->name) : SpellWay::Touches;
}

using Blow = CombatUI::Blow;
using Spread = FightEffects::Spread;

// Returns what the attacker in a step of the fight does to his target. Whoever takes no hit points
// from somebody on his own side helps him.
Blow BlowOf(const RoundInfo& step) {
  using enum CombatReultType;
  if (step.dHPdamged > 0) return Blow::Damage;
  // Charmed fighters attack their own side, and can miss there, too.
  const bool hasMissed = step.damageType == NoHit || step.damageType == Mianyi;
  const bool isOnOwnSide = IsOwnSide(step.sPos) == IsOwnSide(step.dPos);
  return isOnOwnSide && !hasMissed ? Blow::Help : Blow::NoDamage;
}

// The fight is silent while another page covers it.
void PlaySound(const char* name, bool isCritical) {
  const bool isHeard = LocalCacheData::isSoundOpen && !PagesAbove::Top();
  if (isHeard) Stage::Get().sounds.Play(name, /*volume=*/isCritical ? 0.8f : 0.5f);
}

constexpr Color helped = Rgb(0xe0f6e6);  // how a fighter blushes when somebody helps him

// Returns the colour of the light that a blow throws onto its target and onto the ground.
Color LightOf(const Skill* skill) {
  constexpr Color ofSparks = Rgb(0xffbe66), white = Rgb(0xffffff);
  const bool isMagic = IsSpell(skill) && !IsThrownWeapon(skill->name);
  const std::optional<Color> light = isMagic ? LightOfSpell(skill->name) : std::nullopt;
  return light ? Mix(*light, white, 0.25f) : ofSparks;
}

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

// Returns what a fighter does with his weapon when he uses a skill.
Gesture GestureFor(const Skill* skill) {
  if (!IsSpell(skill)) return Gesture::Strike;
  if (IsThrownWeapon(skill->name)) return Gesture::Throw;
  const SpellWay way = WayOf(skill);
  const bool isFromWeapon = way == SpellWay::Touches || way == SpellWay::Flies;
  return isFromWeapon ? Gesture::Strike : Gesture::Cast;
}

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
  behind->part = FightEffects::Part::Behind;
  effects->part = FightEffects::Part::Light;
  effects->ground = &behind->Object();
  for (int pos = 1; pos <= lastPosition; ++pos) MakeUnit(pos);
}

// Makes the objects for the fighter in one position: the first three are on the left, and the
// others on the right. His body isn't always behind all names and bars, so it is an object of its
// own.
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
  unit.body->inFront = &Object().At("attackers");
  unit.body->SetGround(Object().At("halos"));
  unit.effects = &*effects;
  unit.Hide();
  units[pos] = &unit;
}

// Begins to show a fight, whose steps are all known already. OnFrame shows them one by one.
void CombatUI::SetCombatShowStart(Shared<CombatInfo> record) {
  combatinfo = std::move(record);
  SetEscapeInCobatUIShow();  // forgets how far the previous fight was shown
  skillCurrent = nullptr;
  isAttackStarted = true;
  assembling.Stop();
  regrouping.Stop();
  StopTweens(lurking.Object());
  FadeTo(lurking, 0, /*seconds=*/0.25f);
  StopTweens(skillBanner.Object());
  skillBanner.Object().SetAlpha(0);
  InitCombatCharacterShow();
  unpainted.clear();
  if (IsQuick()) return;  // quick fights show no skills
  for (const RoundInfo& step : combatinfo->infos)
    if (const Skill* skill = Tables().skillData.Find(step.skill); IsSpell(skill))
      unpainted.insert({skill, SpreadOf(step)});
}

// Paints the pictures of this fight's skills before they are seen, one in each frame.
void CombatUI::PaintNextSpell() {
  if (unpainted.empty()) return;
  const auto [skill, spread] = *unpainted.begin();
  FightEffects::PrepareSpell(skill->name, spread, LightOf(skill));
  unpainted.erase(unpainted.begin());
}

// Shows who takes part in the fight, and hides the positions that are empty. If the party still
// rejoices about its last victory, it stays together until its next opponents can be seen.
void CombatUI::InitCombatCharacterShow() {
  for (int pos = 1; pos <= lastPosition; ++pos) {
    if (const Shared<CharData> fighter = combatinfo->At(pos)) {
      units[pos]->body->mayFall = MayFall(*combatinfo, pos);
      units[pos]->body->gestures = GesturesIn(*combatinfo, pos);
      units[pos]->body->mayDodge = MayDodge(*combatinfo, pos);
      units[pos]->Show(fighter);
    } else {
      units[pos]->Hide();
    }
  }
  waveText.SetText("第{}回合", 1);
  isPartyTogether = std::ranges::any_of(Fighters(), &FighterBody::HasWon);
  if (!isPartyTogether) return TakePlaces();
  Place(firstOpponent, static_cast<int>(combatinfo->targetIDs.size()));
}

// Returns all who take part in the fight.
std::vector<FighterBody*> CombatUI::Fighters() const {
  std::vector<FighterBody*> fighters;
  for (const Ref<PlayerCharacterUI>& unit : units)
    if (unit && unit->Object().IsActive()) fighters.push_back(&*unit->body);
  return fighters;
}

// Lets everybody stand ready for the fight. Both sides come together, so that nobody stands before
// an empty ground.
void CombatUI::TakePlaces() {
  for (FighterBody* fighter : Fighters()) fighter->GetReady();
  StopTweens(waveSign.Object());
  waveSign.Object().SetAlpha(1);
  PlaceAll();
  if (!std::exchange(isPartyTogether, false)) return;
  for (FighterBody* fighter : Fighters()) fighter->StepForward();
}

void CombatUI::PlaceAll() {
  for (const Nested<FightEffects>* part : {&behind, &strokes, &effects}) (*part)->Clear();
  if (!combatinfo) return;
  const int own = static_cast<int>(combatinfo->selfIDs.size());
  const int others = static_cast<int>(combatinfo->targetIDs.size());
  Place(1, own);
  Place(firstOpponent, others);
  for (const int first : {1, firstOpponent}) CloseRanks(first);
}

namespace {

// Where a fighter stands: the distance from the stage's middle line, the height above its middle,
// and his row. Those in the front row stand in front of the others.
struct Spot {
  float toSide, up;
  int row;
  float larger = 1;  // than somebody usually looks there
};
constexpr int frontRow = 2;
constexpr float front = FighterBody::frontHeight, back = FighterBody::backHeight;

// How one side's fighters stand. The first is in front, so far from his opponent that somebody else
// can strike between them. The others are behind him, so high above him that air is left between
// their marks and his head.
struct Formation {
  Spot spots[fightersOfSide];
};
constexpr float companion = 1.13f;  // how much larger somebody behind is, so that one knows him
constexpr Formation formations[] = {
    {{{156, front, frontRow}}},
    {{{142, front, frontRow}, {200, back, 0, companion}}},
    {{{142, front, frontRow}, {84, back, 0, companion}, {224, back, 1, companion}}}};

// Where an enemy stands who faces a party alone. He is larger than usual, so that his side of the
// stage doesn't look empty.
constexpr Spot againstParty{150, front, frontRow, /*larger=*/1.12f};

// Returns where a fighter stands. `first` is the first position of his side, where so many fighters
// are left. His `number` is 0 if he is the one in front.
const Spot& SpotOf(const CombatInfo& fight, int first, int number, int fighters) {
  const bool isParty = fight.selfIDs.size() > 1;
  if (first == firstOpponent && fighters == 1 && isParty) return againstParty;
  return formations[fighters - 1].spots[number];
}

// Enemies stand so much nearer to the middle: they are broad, and a button is above the back row.
constexpr float nearerToMiddle = 27;

// People are equally large in all fights, so that one knows them again. Monsters are larger the
// fewer they are, so that they look dangerous, too. Bosses are the largest.
float HeightOf(const CharData& fighter, int fighters) {
  constexpr float person = 207;
  constexpr float monster[] = {236, 214, 208}, boss[] = {244, 226, 220};
  if (!fighter.IsMonster()) return person;
  return (fighter.monsterType > 0 ? boss : monster)[fighters - 1];
}

}  // namespace

// Lets a fighter stand in his spot on the stage. `fighters` are on his side.
static void PlaceAt(const Spot& spot, PlayerCharacterUI& unit, int fighters, SceneObject& stage) {
  const auto& [toSide, up, row, larger] = spot;
  const float height = larger * HeightOf(*unit.Fighter(), fighters) * FighterBody::ScaleAt(up);
  const float scale = stage.Scale();
  // On the screen, the distance between the two sides is the same at every scale, and everybody
  // stands wholly on it.
  constexpr float screenEdge = 320, air = 20;
  const bool isOwn = IsOwnSide(unit.pos);
  const float behindFeet = (isOwn ? 0.5f : 0.6f) * height;  // Many enemies have wings or cloaks.
  const float farthest = screenEdge - air - behindFeet * scale;
  const float wanted = toSide - (isOwn ? 0 : nearerToMiddle);
  const float x = std::min(wanted, farthest) / scale;
  // Those with a greater depth stand in front of the others: in the same row, the own ones.
  const int depth = 2 * row + (isOwn ? 1 : 0);
  // The names and bars of the back rows stay behind the front row, or they would cut off weapons.
  unit.body->row = &stage.At(row == frontRow ? "frontRow" : "fighters");
  unit.ScalePlate(/*isStageSmall=*/scale < 1, /*isBehind=*/row != frontRow);
  unit.StandAt({-unit.Forward() * x, up}, height, depth);
}

// Lets somebody walk from where he stands to another spot, or leap there.
static void WalkTo(const Spot& spot, PlayerCharacterUI& unit, int fighters, SceneObject& stage,
                   bool leaps = false) {
  FighterBody& body = *unit.body;
  const Vec2 before = body.Feet() + body.FromHome();
  const float heightBefore = body.HeightNow();
  PlaceAt(spot, unit, fighters, stage);
  body.ComeFrom({before, heightBefore / body.Height()}, leaps);
}

// Places one side's fighters on the ground. `first` is the position of the first of them.
void CombatUI::Place(int first, int count) {
  const int fighters = std::clamp(count, 1, fightersOfSide);
  for (int i = 0; i < fighters; ++i)
    if (PlayerCharacterUI& unit = *units[first + i]; unit.Fighter())
      WalkTo(SpotOf(*combatinfo, first, i, fighters), unit, fighters, Object());
}

// If nobody of a side is left in front, one of those behind steps forward to face his opponents.
// The last one always takes the place of somebody who is alone. `first` is the first position of
// the side.
void CombatUI::CloseRanks(int first) {
  std::vector<PlayerCharacterUI*> standing;
  for (int pos = first; pos < first + fightersOfSide; ++pos)
    if (PlayerCharacterUI& unit = *units[pos]; unit.Fighter() && unit.Hp() > 0)
      standing.push_back(&unit);
  if (standing.empty()) return;
  const bool isFrontEmpty = std::ranges::none_of(
      standing, [](PlayerCharacterUI* unit) { return unit->body->IsInFront(); });
  const int fighters = static_cast<int>(standing.size());
  PlayerCharacterUI& next = *standing.front();  // of two, he is nearer to the middle
  const bool isBusy = isFrontEmpty ? next.body->IsElsewhere() : next.body->IsMoving();
  if ((isFrontEmpty || fighters == 1) && !isBusy)
    WalkTo(SpotOf(*combatinfo, first, /*number=*/0, fighters), next, fighters, Object());
}

// After a victory, the party leaps together while the seal falls. The player stands before his
// companions and is larger. If he has fallen, one of them stands there.
void CombatUI::Assemble() {
  std::vector<PlayerCharacterUI*> party;
  for (const int pos : {1, 2, 3})
    if (PlayerCharacterUI& unit = *units[pos]; unit.Fighter() && unit.Hp() > 0)
      party.push_back(&unit);
  constexpr float aside = 166, behindPlayer = front + 22;
  constexpr Spot spots[fightersOfSide] = {{0, front - 9, 1, /*larger=*/1.22f},
                                          {-aside, behindPlayer, 0, /*larger=*/1.13f},
                                          {aside, behindPlayer, 0, /*larger=*/1.13f}};
  const int fighters = static_cast<int>(party.size());
  const float toMiddle = fighters == 2 ? aside / 2 : 0;  // since nobody is on the other side
  for (int i = 0; i < fighters; ++i) {
    Spot spot = spots[i];
    spot.toSide += toMiddle;
    WalkTo(spot, *party[i], fighters, Object(), /*leaps=*/true);
  }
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

// Shows the next hits of the fight when it is time for them. After the last one, the replay ends.
void CombatUI::OnFrame(float seconds) {
  HideCoveredNames();
  if (!isAttackStarted) return;
  PaintNextSpell();
  timer_attackJiange += seconds;
  const bool isTimeForStep = timer_attackJiange >= time_attackJiange;
  const auto isReady = [&] {
    return isTimeForStep || std::ranges::none_of(Fighters(), &FighterBody::IsUnpainted);
  };
  if (isPartyTogether && isReady()) TakePlaces();
  if (!isTimeForStep) return;
  timer_attackJiange -= time_attackJiange;
  time_attackJiange = Interval();

  if (!HasStep()) {  // the fight has no steps at all
    SetCombatIndexError();
    return Finish();
  }
  SetShowData();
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

// Shows the hits of the current action, or only one on each target if they are hit several times.
void CombatUI::ShowHits() {
  if (showTimes <= 0 || !HasStep()) return;
  using enum ActiveSkillType;
  const ActiveSkillType type = skillCurrent ? skillCurrent->activeSkillType : SingeleTime;
  const bool isRepeated = type == RepeatedTimes || type == RandomTimesAttack;
  const int hitsAtOnce = isRepeated ? std::min(targetNums, showTimes) : showTimes;
  for (int hits = hitsAtOnce; hits > 0 && HasStep(); --hits) {
    DmagedShow(combatinfo->infos[combatIndex]);
    ++combatIndex;
    --showTimes;
  }
  if (isRepeated && showTimes > 0) SetTimeToNextHits();
}

// Sets how soon the next hits follow, for a skill that hits its targets several times.
void CombatUI::SetTimeToNextHits() {
  // Fights in dungeons are shown so quickly that all hits have the same interval.
  if (combatMode == CombatMode::Fuben || combatMode == CombatMode::FubenHuodong) return;
  constexpr float secondsForRandomHits = 1.2f;
  const bool isRandom = skillCurrent->activeSkillType == ActiveSkillType::RandomTimesAttack;
  time_attackJiange =
      isRandom ? secondsForRandomHits / static_cast<float>(std::max(skill_param_AtkTimes, 1))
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
  if (showTimes > 0) return;  // the current action still has hits to show
  const RoundInfo& first = combatinfo->infos[combatIndex];
  if (wave < first.roundNum) ShowRoundStart(first.roundNum);
  if (first.IsLost()) return;  // the fighter can't act in this turn
  CountHits(first);
  skillCurrent = Tables().skillData.Find(first.skill);
  if (skillCurrent && !IsQuick()) ShowSkill(first);
}

// Shows the name of a fighter's skill. If it hits several opponents, one large picture covers their
// side for a moment.
void CombatUI::ShowSkill(const RoundInfo& step) {
  constexpr float secondsToRead = 0.75f;
  skillText.SetText(skillCurrent->name);
  skillBanner.SetPicture(IsOwnSide(step.sPos) ? "ink 2" : "red-ink");
  skillBanner.Object().SetAlpha(1);
  skillBanner.Object().SetScale(1.25f);
  ScaleTo(skillBanner, 1, /*seconds=*/0.15f);
  FadeTo(skillBanner, 0, /*seconds=*/0.05f).SetDelay(secondsToRead);
  if (SpreadOf(step) != Spread::WholeSide) return;
  behind->Strike({.from = units.at(step.sPos)->body->Heart(),
                  .to = MiddleOfSide(step.dPos),
                  .force = 0,
                  .size = FightEffects::usualTarget * Object().Scale(),
                  .spread = Spread::WholeSide,
                  .skill = skillCurrent->name,
                  .way = WayOfSpell(skillCurrent->name),
                  .contact = MiddleOfSide(step.dPos)});
}

// Returns whether an attack hits several at once, or else has one large picture, which the tables
// give to some skills. The player can switch that off, and fights of a team never have it.
Spread CombatUI::SpreadOf(const RoundInfo& step) const {
  const auto hitsAnother = [&step](const RoundInfo& other) {
    return other.actionID == step.actionID && other.sPos == step.sPos && other.dPos != step.dPos;
  };
  if (std::ranges::any_of(combatinfo->infos, hitsAnother)) return Spread::EachTarget;
  const Skill* skill = Tables().skillData.Find(step.skill);
  const bool isAttack = IsOwnSide(step.sPos) != IsOwnSide(step.dPos);
  const bool isLarge = IsSpell(skill) && skill->effctFanweiName != "0";
  const bool isShown = LocalCacheData::isEffectOpen && combatMode != CombatMode::DuorenFuben;
  return isAttack && isLarge && isShown ? Spread::WholeSide : Spread::OneTarget;
}

// Returns the place between all fighters who stand on the same side as the one in a position.
Vec2 CombatUI::MiddleOfSide(int pos) const {
  Vec2 sum;
  float count = 0;
  for (const Ref<PlayerCharacterUI>& unit : units) {
    if (!unit || !unit->Object().IsActive() || IsOwnSide(unit->pos) != IsOwnSide(pos)) continue;
    sum = sum + unit->body->Heart();
    ++count;
  }
  return sum * (1 / std::max(count, 1.0f));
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

// At the start of a round, fighters regain hit points, or lose some by poison.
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
  units.at(step.dPos)->UpdateShow(step.damagedChar, step.dBuffs, /*endsTurn=*/false);
}

// Shows one step of the fight on the fighters and in the log.
void CombatUI::DmagedShow(const RoundInfo& step) {
  ShowFighters(step);
  const std::string line = GetOutPut(step);
  if (IsQuick())
    CombatInfoTextShow::Add(line);
  else
    CombatInfoTextShow::AddAtImpact(line);
  // The main title shows only the latest line.
  MainTitlePanel::CombatInfoTextWaitShow(line, /*isNewWaitShow=*/false);
  ShowOtherNumbers(step);
  if (IsQuick()) return;  // quick fights show neither the blow nor its damage

  ShowBlow(step);
  const bool isLastBlow = step.damagedChar.hp <= 0;
  // Then he has burst into flakes. Who steps forward is in his place before the next blow hits.
  constexpr float untilPlaceIsFree = 0.76f;
  const int first = IsOwnSide(step.dPos) ? 1 : firstOpponent;
  if (isLastBlow) After(untilPlaceIsFree, {this, [this, first] { CloseRanks(first); }});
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

// Shows how the target of a blow takes it, in the moment in which it reaches him.
static void ShowHit(FighterBody& target, Blow blow, Color stain) {
  switch (blow) {
    case Blow::Damage:
      target.Reel();
      return target.Blush(stain);
    case Blow::NoDamage:
      return target.Dodge();
    case Blow::Help:
      target.Blush(helped);
  }
}

// Returns this place as the goal of a fighter. He looks larger the farther down it is.
static FighterBody::Goal GoalAt(Vec2 place, const FighterBody& fighter) {
  return {place, FighterBody::ScaleAt(place.y) / FighterBody::ScaleAt(fighter.Feet().y)};
}

// Shows an attack or help. A helper stays where he is, and sends green light.
void CombatUI::ShowBlow(const RoundInfo& step) {
  FighterBody &from = *units.at(step.sPos)->body, &to = *units.at(step.dPos)->body;
  const Blow blow = BlowOf(step);
  const bool isCritical = step.damageType == CombatReultType::Critcal;
  if (blow != Blow::NoDamage) PlaySound(blow == Blow::Help ? "help" : "blow", isCritical);
  const std::optional<Color> stainOfSpell =
      IsSpell(skillCurrent) ? StainOfSpell(skillCurrent->name) : std::nullopt;
  // His own colours are multiplied by this one. So it is close to white, and his face stays clean.
  const Color light = stainOfSpell.value_or(LightOf(skillCurrent));
  const Color stain = Mix(Rgb(0xffffff), light, 0.3f);
  const Callback<> hit{&to, [&to, blow, stain] { ShowHit(to, blow, stain); }};
  if (blow == Blow::Help) from.Help();
  const bool isOwnTarget = &from == &to;
  if (isOwnTarget) {
    After(FightEffects::flight, hit);
    return;
  }
  FightEffects::Stroke stroke = StrokeOf(step, blow);
  if (blow != Blow::Help) Attack(from, to, stroke);
  behind->Strike(stroke);
  strokes->Strike(stroke);
  stroke.hit = hit;  // only once, in the frame in which its flash appears
  effects->Strike(std::move(stroke));
}

// Returns 1 if a target is on the right of his attacker, and -1 if he is on the left.
static float SideOf(const FighterBody& target, const FighterBody& attacker) {
  return attacker.Feet().x < target.Feet().x ? 1 : -1;
}

// How far the tip of a weapon gets into the outline of its target, so that one sees that it hits.
static constexpr float depthOfHit = 14;

// Lets an attacker run to his target, strike and return. Spells reach it from where he stands.
void CombatUI::Attack(FighterBody& from, const FighterBody& to,
                      const FightEffects::Stroke& stroke) const {
  const Gesture gesture = GestureFor(skillCurrent);
  if (stroke.way != SpellWay::Touches) return from.Command(gesture);
  FighterBody::Goal goal = PlaceToStrike(from, to);
  const bool isMissed = stroke.force == 0;
  if (isMissed) goal.point.x -= std::copysign(0.24f * to.Height(), to.Feet().x - from.Feet().x);
  from.Dash(goal, gesture);
  LetOthersGiveWay(from, to, goal);
}

// Lets all others step aside who stand where an attacker needs room for his blow. Who leaps also
// needs room in the back row, in front of which he is seen.
void CombatUI::LetOthersGiveWay(const FighterBody& attacker, const FighterBody& target,
                                const FighterBody::Goal& goal) const {
  constexpr float width = 0.54f;  // of a body to each side, as a part of its height
  for (const Ref<PlayerCharacterUI>& unit : units) {
    if (!unit || !unit->Object().IsActive()) continue;
    FighterBody& other = *unit->body;
    const Vec2 away = other.Feet() - goal.point;
    const bool isInSameRow = std::abs(away.y) < 0.5f * other.Height();
    const bool isBehindLeap = goal.inAir > 0 && !other.IsInFront();
    const bool isInWay = isInSameRow || isBehindLeap;
    if (&other == &attacker || &other == &target || !isInWay) continue;
    const float missing = width * (attacker.Height() + other.Height()) - std::abs(away.x);
    // Whoever stands beside the target goes away from him, behind the attacker's back.
    const bool isBesideTarget = other.IsEnemy() == target.IsEnemy();
    const float direction = isBesideTarget ? other.Feet().x - target.Feet().x : away.x;
    if (missing > 0) other.GiveWay(std::copysign(missing, direction));
  }
}

// Returns where an attack begins: at the hand that commands a flying weapon, at the tip of a weapon
// from which something flies, or in the attacker's heart. Only what flies needs the first two, for
// which pictures must be painted at first. A ribbon always reaches back to its attacker. All else
// that comes from the back row is seen only on the last part of its way to `contact`, so that it
// crosses nobody, and comes from the side, below the face of its target.
static Vec2 StartOfAttack(const FighterBody& attacker, const Skill* spell, Vec2 contact) {
  if (WayOf(spell) != SpellWay::Flies) return attacker.Heart();
  const Vec2 start = IsFlyingWeapon(spell->name) ? attacker.CommandingHand() : attacker.WeaponTip();
  const Vec2 hand = attacker.OnScreen(attacker.Feet() + start);
  if (attacker.IsInFront() || IsStream(spell->name)) return hand;
  constexpr float across = 0.9f * FightEffects::usualTarget,
                  down = 0.15f * FightEffects::usualTarget;
  return contact + Vec2{std::copysign(across, hand.x - contact.x), down};
}

// Returns where an attack ends: in the middle of the chest, which it throws back. What flies or
// falls hits the front of the chest, so that it doesn't cover the target. What flies and misses him
// ends in the ground before his feet or, if it comes from the back row, passes over his shoulder.
static Vec2 EndOfAttack(const FighterBody& attacker, const FighterBody& target, Blow blow,
                        const Skill* spell) {
  const SpellWay way = WayOf(spell);
  if (blow == Blow::Damage) {
    const float backwards = std::copysign(depthOfHit, target.Feet().x);
    const Vec2 front = target.Feet() + target.ChestWhenHit() + Vec2{backwards, 0};
    const bool comesFromAfar = way == SpellWay::Flies || way == SpellWay::Falls;
    return comesFromAfar ? target.OnScreen(front) : target.HeartWhenHit();
  }
  const bool isMissed = blow == Blow::NoDamage && way == SpellWay::Flies;
  if (!isMissed) return target.Heart();
  // Where it ends, in parts of his height: behind him or, below 0, before him, and above his feet.
  constexpr Vec2 inGround{-0.1f, 0.05f}, overShoulder{0.5f, 0.66f};
  const Vec2 end = attacker.IsInFront() ? inGround : overShoulder;
  const Vec2 fromFeet{std::copysign(1.0f, target.Feet().x) * end.x, end.y};
  return target.OnScreen(target.Feet() + fromFeet * target.Height());
}

// Returns where the tip of a weapon touches its target, on the screen. It is always on his body,
// even if the weapon is held higher or lower, or if a bare hand doesn't reach so far.
Vec2 CombatUI::PlaceOfTip(const FighterBody& attacker, const FighterBody& target) const {
  const FighterBody::Goal goal = PlaceToStrike(attacker, target);
  const Vec2 tipFromFeet = goal.inAir > 0 ? attacker.WeaponTipInLeap() : attacker.WeaponTip();
  const float tip = goal.point.y + tipFromFeet.y * goal.larger;
  const Vec2 chest = target.Feet() + target.ChestWhenHit();
  const float side = SideOf(target, attacker);
  const float lowest = chest.y - 0.08f * target.Height(),
              highest = chest.y + 0.1f * target.Height();
  return target.OnScreen({chest.x + side * depthOfHit, std::clamp(tip, lowest, highest)});
}

// Returns whether an attacker comes from the back row, over whoever stands in front of him.
static bool ComesFromAbove(const FighterBody& attacker, const FighterBody& target) {
  return target.IsInFront() && !attacker.IsInFront();
}

// Returns what is drawn of an attack, or of help: from whom to whom, and how.
FightEffects::Stroke CombatUI::StrokeOf(const RoundInfo& step, Blow blow) const {
  const bool isHelp = blow == Blow::Help;
  const bool isSpell = IsSpell(skillCurrent);
  const Spread spread = SpreadOf(step);
  const SpellWay way = WayOf(skillCurrent);
  const FighterBody &attacker = *units.at(step.sPos)->body, &target = *units.at(step.dPos)->body;
  const Vec2 contact = EndOfAttack(attacker, target, blow, isSpell ? skillCurrent : nullptr);
  const bool isTouched = blow == Blow::Damage && way == SpellWay::Touches && targetNums == 1;
  return {
      .from = StartOfAttack(attacker, isSpell ? skillCurrent : nullptr, contact),
      .to = target.Heart(),
      .ground = target.AtHeight(0).y,
      .findName = [unit = units.at(step.dPos)] { return unit ? unit->Plate() : Rect{}; },
      .force = ForceOf(step, /*hasEffect=*/blow != Blow::NoDamage),
      .size = FightEffects::usualTarget * Object().Scale() * FighterBody::ScaleAt(target.Feet().y),
      .isHelp = isHelp,
      .cut = isHelp || isSpell ? "" : CutOf(step.sPos),
      .isLast = blow == Blow::Damage && step.damagedChar.hp <= 0,
      .spread = spread,
      .skill = isSpell && spread != Spread::WholeSide ? skillCurrent->name : "",
      .way = way,
      .light = LightOf(skillCurrent),
      .contact = contact,
      .flash = isTouched ? PlaceOfTip(attacker, target) : contact};
}

// Returns how far an attacker is from his target at least: as far as their bodies are wide. Those
// of enemies are broad. `larger` is how much larger than usual the attacker looks there.
static float LeastDistance(const FighterBody& attacker, const FighterBody& target, float larger) {
  const float width = attacker.IsEnemy() ? 0.42f : 0.26f;  // as a part of their heights
  return width * (attacker.Height() * larger + target.Height());
}

// Returns where an attacker is in his leap when his weapon touches the chest of his target.
static FighterBody::Goal PlaceInLeap(const FighterBody& attacker, const FighterBody& target,
                                     float larger) {
  const Vec2 to = target.Feet();
  const float side = SideOf(target, attacker);
  const Vec2 chest = to + target.ChestWhenHit() + Vec2{side * depthOfHit, 0};
  const Vec2 feet = chest - attacker.WeaponTipInLeap() * larger;
  const float away = std::max(side * (to.x - feet.x), LeastDistance(attacker, target, larger));
  return {{to.x - side * away, feet.y}, larger, /*inAir=*/std::max(0.0f, feet.y - to.y)};
}

// Returns where an attacker stands when his weapon touches the chest of his target. Who holds it
// low stands higher, so that it meets the chest. Others stand in front of everybody, but not on
// their target's name, and don't hide the faces of those beside him.
static FighterBody::Goal PlaceOnGround(const FighterBody& attacker, const FighterBody& target,
                                       float larger) {
  const float side = SideOf(target, attacker);
  const float heart = FightEffects::heart * target.Height();
  const float tooLow = std::clamp(heart - attacker.WeaponTip().y * larger, 0.0f, 26.0f);
  const float nearer = (target.IsInFront() ? 2 : 22) - tooLow;
  const float chest = -side * target.ChestWhenHit().x;
  const float reach = std::abs(attacker.WeaponTip().x) * larger + chest - depthOfHit;
  const float away = std::max(reach, LeastDistance(attacker, target, larger));
  return {target.Feet() - Vec2{side * away, nearer}, larger};
}

// Returns where the attacker stops: beside his target, or in the middle if he strikes several at
// once.
FighterBody::Goal CombatUI::PlaceToStrike(const FighterBody& attacker,
                                          const FighterBody& target) const {
  if (targetNums > 1) return GoalAt({-12 * SideOf(target, attacker), -160}, attacker);
  const bool leaps = ComesFromAbove(attacker, target);
  const float wanted = (leaps ? 1.1f : 1) * GoalAt(target.Feet(), attacker).larger;
  // In the back row, the largest enemies are smaller, so that they stay below the upper edge.
  const float room = Object().Size().y / 2 - target.Feet().y;
  const float larger = std::min(wanted, room / attacker.Height());
  return leaps ? PlaceInLeap(attacker, target, larger) : PlaceOnGround(attacker, target, larger);
}

// Returns whether a fighter has left his place for an attack, and now stands in front of a place.
static bool StandsInFrontOf(const FighterBody& attacker, const Rect& place) {
  const bool isSeen = attacker.Object().Alpha() > 0;  // He may still wait to come into the fight.
  if (attacker.Away() < 1 || !isSeen) return false;
  const float height = attacker.HeightNow(), width = 0.85f * height;
  const float onTheLeft = (attacker.IsEnemy() ? 0.55f : 0.3f) * height;  // He leans forwards.
  const Vec2 feet = attacker.Feet() + attacker.FromHome();
  const Rect body{feet - Vec2{onTheLeft, 0}, {width, height}};
  return body.Overlaps(place);
}

// Hides the names and bars of fighters if an attacker is in front of them. Who leaps passes before
// the whole back row.
void CombatUI::HideCoveredNames() {
  const bool doesSomebodyLeap = std::ranges::any_of(
      units, [](const Ref<PlayerCharacterUI>& unit) { return unit && unit->body->IsLeaping(); });
  for (const auto& unit : units) {
    if (!unit) continue;
    constexpr Vec2 size{116, 24};    // of the part that must be seen
    constexpr float belowFeet = 30;  // where its lower edge is
    const Rect name{unit->body->FeetAboveName() - Vec2{size.x / 2, belowFeet}, size};
    const auto isCoveredBy = [&](const Ref<PlayerCharacterUI>& other) {
      return other && other != unit && StandsInFrontOf(*other->body, name);
    };
    const bool isBehindLeap = doesSomebodyLeap && !unit->body->IsInFront();
    unit->isCovered = isBehindLeap || std::ranges::any_of(units, isCoveredBy);
  }
}

// Lets the numbers fly up that aren't the damage itself, such as poison and regained hit points.
// In `step`, the attacker's numbers begin with s, and those of his target with d.
void CombatUI::ShowOtherNumbers(const RoundInfo& step) {
  PlayerCharacterUI &from = *units.at(step.sPos), &to = *units.at(step.dPos);
  to.PlayFlyText(FlyTextType::ZhongduHp, step.dzhongduHp);
  to.PlayFlyText(FlyTextType::ZhongduMp, step.dzhongduMp);
  // These numbers would cover that of the damage.
  if (step.dHPdamged == 0) {
    to.PlayFlyText(FlyTextType::MpDamged, step.dMPdamged);
    to.PlayFlyText(FlyTextType::XpDamged, step.dXPdamged);
  }
  from.PlayFlyText(FlyTextType::Fantan, step.dFantanValue);  // the target has reflected it
  from.PlayFlyText(FlyTextType::RelifeHp, step.sRelifeHpValue);
  from.PlayFlyText(FlyTextType::RelifeMp, step.sRelifeMPValue);
  from.PlayFlyText(FlyTextType::ZhongduHp, step.szhongduHp);
  from.PlayFlyText(FlyTextType::ZhongduMp, step.szhongduMp);
  // If a fighter helps himself, he is attacker and target, and what he regains is shown already.
  if (&from == &to) return;
  to.PlayFlyText(FlyTextType::RelifeHp, step.dRelifeHpValue);
  to.PlayFlyText(FlyTextType::RelifeMp, step.dRelifeMPValue);
}

// Jumps to the end of the fight. Each step tells only how two fighters stand, so this needs all.
void CombatUI::SkipCombatShowResult() {
  if (!isAttackStarted) return;
  if (isPartyTogether) TakePlaces();
  for (; HasStep(); ++combatIndex) {
    const RoundInfo& step = combatinfo->infos[combatIndex];
    wave = step.roundNum;
    if (!step.IsLost()) ShowFighters(step);  // in a lost step, the fighter couldn't act
  }
  waveText.SetText("第{}回合", wave);
  Finish();
}

// Returns whether somebody of the party on the left still stands.
bool CombatUI::HasSurvivor() const {
  const auto stands = [this](int pos) { return combatinfo->At(pos) && units[pos]->Hp() > 0; };
  return stands(1) || stands(2) || stands(3);
}

// Shows how the fight has ended. If the player flees, the replay breaks off without this.
void CombatUI::Finish() {
  // The start of a round is shown with its first attack. If poison has ended the fight before that,
  // the last round is shown here. `wave` is the latest one that was shown.
  const auto& rounds = combatinfo->roundAllCharInfos;
  if (!rounds.empty() && rounds.back().roundnum > wave) ShowRoundStart(rounds.back().roundnum);
  // A fight ends when one side has fallen, or after a certain number of rounds, which is a defeat.
  const bool isOutOfRounds = HasSurvivor() && !combatinfo->IsSuccess;
  if (isOutOfRounds) CombatInfoTextShow::Add(combatinfo->isOwn ? "回合已尽，未能取胜" : "回合已尽");
  SetEscapeInCobatUIShow();  // stops the replay
  // After a quick fight, others usually follow at once, unless it is lost.
  if (!IsQuick() || !combatinfo->IsSuccess) ShowVerdict();
  finished(combatinfo);
}

// The player has won (胜) or lost (败). After a fight between others, 胜 stands before the winners.
void CombatUI::ShowVerdict() {
  constexpr Vec2 betweenSides{-13, -134};  // where it hides nobody
  constexpr float small = 0.5f;
  const bool isWon = combatinfo->IsSuccess;
  for (int pos = 1; pos <= lastPosition; ++pos) {
    const bool hasWon = IsOwnSide(pos) == isWon;
    if (hasWon && combatinfo->At(pos) && units[pos]->Hp() > 0) units[pos]->body->Cheer();
  }
  if (!combatinfo->isOwn) {
    const float toLosers = isWon ? 25 : -25;  // There is room for the weapons of the winners.
    return effects->ShowVerdict("胜", betweenSides + Vec2{toLosers, 0}, small);
  }
  if (isWon) {
    behind->Celebrate();
    constexpr float secondsOfVerdict = 2.8f;
    assembling = After(FightEffects::lastBlow, {this, &CombatUI::Assemble});
    regrouping = After(secondsOfVerdict, {this, &CombatUI::PlaceAll});
    FadeTo(waveSign, 0, /*seconds=*/0.1f);
    FadeTo(waveSign, 1, /*seconds=*/0.2f).SetDelay(secondsOfVerdict);
    FadeTo(lurking, 1, /*seconds=*/0.8f).SetDelay(secondsOfVerdict);
    return behind->ShowVerdict("胜", {0, 134}, /*scale=*/0.88f);
  }
  // After too many rounds, both sides are still there.
  if (HasSurvivor()) return effects->ShowVerdict("败", betweenSides, small);
  effects->ShowVerdict("败", {-146, -62}, /*scale=*/1);
}

void CombatUI::SetEscapeInCobatUIShow() {
  if (isPartyTogether) TakePlaces();
  isAttackStarted = false;
  combatIndex = 0;
  wave = showTimes = 0;
}
