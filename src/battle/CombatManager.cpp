#include "battle/CombatManager.h"

#include "config/monster.h"

namespace {

// Privileges add rounds to a fight.
constexpr int usualWaves = 30, mostWaves = 1000;

CombatCharacter* NextToAct(const Units& order) {
  for (CombatCharacter* unit : order)
    if (unit->IsStanding() && !unit->isAttackedInThisWave) return unit;
  return nullptr;
}

}  // namespace

Shared<CombatInfo> CombatManager::Run(const Fight& newFight) {
  Prepare(newFight);
  StartAttack();
  fight = nullptr;
  return combatInfo;
}

void CombatManager::Prepare(const Fight& newFight) {
  fight = &newFight;
  actionID = followUps = 0;
  characterManager.InitCombatUnit(newFight);
  ResetRecord();
  InitOnceCombat();
}

// Begins a new record, and keeps the old one intact, because a panel may still show that fight.
void CombatManager::ResetRecord() {
  combatInfo = std::make_shared<CombatInfo>();
  combatInfo->MapID = fight->mapID;
  combatInfo->combatPointID = fight->combatPoint ? fight->combatPoint->id : 0;
  for (const CombatCharacter* unit : characterManager.allCharacterDic) {
    auto& side = unit->IsEnemy() ? combatInfo->targetIDs : combatInfo->selfIDs;
    side.emplace_back(std::make_shared<CharData>())->SetCombatCharacterToCharData(*unit);
  }
}

// Starts the fight: abilities take effect, and the record gets the fighters as they are then.
void CombatManager::InitOnceCombat() {
  wave = 1;
  // A fight that continues the last one has no start of its own, for either side. The party still
  // has the bonuses from the first start, which would otherwise count twice.
  if (!fight->isConitueState) StartAbilities();
  RecordStartValues();
  RecordStartBuffs();
}

void CombatManager::StartAbilities() {
  using enum AbilityConditionType;
  for (CombatCharacter* unit : characterManager.allCharacterDic)
    for (const auto moment : {CombatStart, None, SpecialMapType}) unit->AbilityEffect(moment);
}

void CombatManager::RecordStartValues() {
  // Abilities may have changed the stats since ResetRecord copied them.
  for (CombatCharacter* unit : characterManager.allCharacterDic) {
    unit->ResetShowValue();
    combatInfo->At(unit->pos)->SetCombatCharacterToCharData(*unit);
  }
  // Abilities can do damage at the start of a fight. The replay shows these hits and subtracts
  // their damage, so it must begin with the hit points from before them.
  for (const RoundInfo& blow : combatInfo->infos)
    if (const Shared<CharData> struck = combatInfo->At(blow.dPos))
      struck->hp = std::min(struck->hp + blow.dHPdamged, struck->hpMax);
}

void CombatManager::RecordStartBuffs() {
  RoundAllCharInfo round(wave);
  for (const CombatCharacter* unit : characterManager.allCharacterDic) {
    if (unit->buffItemList.empty()) continue;
    RoundSingleCharInfo& info = round.roundStartdataInfos.emplace_back();
    info.pos = unit->pos;
    for (const auto& item : unit->buffItemList)
      if (item->IsShown())
        info.buffs.push_back(item->Change(GameServerMessage::VQPACKAGEUPDATETYPE_UPDATE));
  }
  if (!round.roundStartdataInfos.empty()) combatInfo->roundAllCharInfos.push_back(round);
}

// Lets the fighters act until one side has fallen or there are no rounds left.
void CombatManager::StartAttack() {
  const int moreWaves = std::clamp(fight->player.addHuihe, 0, mostWaves - usualWaves);
  while (wave <= usualWaves + moreWaves && !characterManager.IsPlayerFaild() &&
         !characterManager.IsEnemyFaild())
    ChangeAttackPos();
  // The player has also lost if both sides fell at the same time, or if time ran out.
  combatInfo->SetResult(characterManager.IsEnemyFaild() && !characterManager.IsPlayerFaild());
}

// Lets the next fighter act. If all have acted, a new round begins first.
void CombatManager::ChangeAttackPos() {
  const Units speedDic = ResetSpeed();
  CombatCharacter* next = NextToAct(speedDic);
  if (!next) {
    ChangeWave();
    next = NextToAct(speedDic);  // changes of speed at the start of a round count one turn later
  }
  if (!next) return;
  next->StartAttack();
  characterManager.RemoveFallen();  // those who have lost their last hit points
}

// Returns all fighters, beginning with the fastest.
Units CombatManager::ResetSpeed() const {
  Units speedDic = characterManager.allCharacterDic;
  // Equally fast fighters act in the order in which these swaps leave them. Don't use another way
  // of sorting, because the same dice must always lead to the same fight.
  for (auto unit = speedDic.begin(); unit != speedDic.end(); unit++)
    for (auto later = unit + 1; later != speedDic.end(); later++)
      if ((*unit)->battleProperty._speed < (*later)->battleProperty._speed)
        std::swap(*unit, *later);
  return speedDic;
}

// Begins the next round.
void CombatManager::ChangeWave() {
  wave++;
  for (CombatCharacter* unit : characterManager.allCharacterDic) unit->isAttackedInThisWave = false;
  // SetEffectInWaveStart still needs the fighters' old wave number, which SetWave changes.
  characterManager.SetEffectInWaveStart(wave);
  characterManager.SetWave(wave);
  characterManager.RemoveFallen();
}
