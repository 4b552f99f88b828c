#pragma once

#include <array>
#include <set>

#include "features/combat/Adventure.h"
#include "features/combat/PlayerCharacterUI.h"
#include "features/combat/blows.h"

struct Skill;

// Replays the record of a fight, one action after the other.
class CombatUI final : public Component {
 public:
  static inline Ref<CombatUI> _instance;

  void SetCombatMode(CombatMode mode) { combatMode = mode; }
  void SetCombatShowStart(Shared<CombatInfo> record);
  void SkipCombatShowResult();    // Jumps to the end.
  void SetEscapeInCobatUIShow();  // Breaks off the replay.
  void ShowVerdict();
  void SendAllToPlaces();  // Lets all return to their places, also on a stage of another size.
  bool IsRunning() const { return isAttackStarted; }
  bool IsRejoicing() const { return returnDelay.IsWaiting(); }  // just after a victory
  const Shared<CombatInfo>& Record() const { return combatinfo; }

  Callback<Shared<CombatInfo>> finished;

 private:
  void BeforeCreate() override { _instance = this; }
  void OnCreate() override;
  void OnFrame(float seconds) override;
  void MakeUnit(int pos);
  void EndVictory();
  void FindSpells();
  void InitCombatCharacterShow();
  std::vector<FighterBody*> Fighters() const;
  void TakePlaces();
  bool IsEverybodyPainted() const;
  void SendToPlaces(int firstPos);
  std::vector<PlayerCharacterUI*> Standing(int firstPos) const;
  void CloseRanks(int firstPos);
  void GiveBackPlace(int pos);
  void Assemble();
  void ShowNextHits();
  void SetShowData();
  void CountHits(const RoundInfo& first);
  void PassLostTurns();
  void ShowHits();
  void SetTimeToNextHits();
  void SetCombatIndexError() const;
  void ShowRoundStart(int round);
  void ShowFighters(const RoundInfo& step);
  void ReplaceIfFallen(const PlayerCharacterUI& unit);
  void DmagedShow(const RoundInfo& step);
  void ShowResultOfBlow(const RoundInfo& step);
  void ShowSkill(const RoundInfo& step);
  FightEffects::Spread SpreadOf(const RoundInfo& step) const;
  Vec2 MiddleOfSide(int pos) const;
  void ShowBlow(const RoundInfo& step);
  void Attack(FighterBody& attacker, const FighterBody& target,
              const FightEffects::Attack& attack) const;
  void LetOthersGiveWay(const FighterStance& attacker, const FighterStance& target,
                        const FighterBody::Goal& goal) const;
  FightEffects::Attack AttackOf(const RoundInfo& step, Blow blow) const;
  FighterBody::Goal PlaceToStrike(const FighterStance& attacker, const FighterStance& target) const;
  Vec2 PlaceOfTip(const FighterBody& attacker, const FighterBody& target) const;
  bool IsNameCovered(const PlayerCharacterUI& unit) const;
  void HideCoveredNames();
  void ShowOtherNumbers(const RoundInfo& step);
  void PlaySound(const std::string& name) const;
  void Finish();
  bool IsPartyStanding() const;
  void PlaySoundOfVerdict();
  void LetWinnersCheer();
  void ShowVictory();
  float Interval() const;
  bool IsQuick() const;
  void PaintNextSpell();
  bool HasStep() const { return combatinfo && combatIndex < combatinfo->infos.size(); }

  Image roundSign{this, "wave"};
  Label roundText{this, "wave/Text"};
  Image skillBanner{this, "skill"};
  Label skillText{this, "skill/Text"};
  Image eyesInMist{this, "lurking"};  // until the next enemies appear
  // Each of these three draws a part of every attack.
  Nested<FightEffects> effectsBehindFighters{this, "behind"};
  Nested<FightEffects> effectsInFront{this, "strokes"};  // of those who stand, but not of attackers
  Nested<FightEffects> effectsOnTop{this, "effects"};    // light and numbers, which nothing covers
  std::array<Ref<PlayerCharacterUI>, 7> units;           // by position, from 1

  Shared<CombatInfo> combatinfo;
  CombatMode combatMode = CombatMode::Guaji;
  bool isAttackStarted = false;
  bool isPartyTogether = false;      // since its last victory, although the next fight has begun
  Delay assemblyDelay, returnDelay;  // until the winners come to the front, and until they return
  float timer_attackJiange = 0, time_attackJiange = 1;
  size_t combatIndex = 0;
  int wave = 0;  // the latest round whose start was shown
  // For the current action: the hits left, the number of targets, and the hits on each target.
  int showTimes = 0, targetNums = 0, skill_param_AtkTimes = 0;
  const Skill* skillCurrent = nullptr;
  // The skills of this fight whose pictures aren't ready yet.
  std::set<std::pair<const Skill*, FightEffects::Spread>> unpaintedSpells;
};
