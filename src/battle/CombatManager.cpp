#include "battle/CombatManager.h"

#include "config/monster.h"

namespace {

// A fight ends after round lastWave. Privileges can prolong it, at most to round lastWaveOfAll.
constexpr int lastWave = 30, lastWaveOfAll = 1000;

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

void CombatManager::ResetRecord() {
  // If a panel still shows the last fight, its record must not change, so the new fight gets a
  // record of its own.
  if (combatInfo.use_count() != 1) combatInfo = std::make_shared<CombatInfo>();
  CombatInfo& record = *combatInfo;
  record.MapID = fight->mapID;
  record.combatPointID = fight->combatPoint ? fight->combatPoint->id : 0;
  record.curDmg = 0;
  record.infos.clear();
  record.roundAllCharInfos.clear();
  record.selfIDs.clear();
  record.targetIDs.clear();
  for (const CombatCharacter* unit : characterManager.allCharacterDic)
    (unit->IsEnemy() ? record.targetIDs : record.selfIDs)
        .emplace_back(std::make_shared<CharData>())
        ->SetCombatCharacterToCharData(*unit);
}

void CombatManager::InitOnceCombat() {
  wave = 1;
  if (!fight->isConitueState)
    for (CombatCharacter* unit : characterManager.allCharacterDic)
      for (auto moment : {AbilityConditionType::CombatStart, AbilityConditionType::None,
                          AbilityConditionType::SpecialMapType})
        unit->AbilityEffect(moment);

  // Abilities may have changed the fighters' stats at the start of the fight, so the record copies
  // the stats again.
  for (CombatCharacter* unit : characterManager.allCharacterDic) {
    unit->ResetShowValue();
    combatInfo->At(unit->pos)->SetCombatCharacterToCharData(*unit);
  }
  // Abilities can do damage at the start of a fight. The replay shows these hits and subtracts
  // their damage, so it must begin with the hit points from before them.
  for (const RoundInfo& blow : combatInfo->infos)
    if (const Shared<CharData> struck = combatInfo->At(blow.dPos))
      struck->hp = std::min(struck->hp + blow.dHPdamged, struck->hpMax);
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

void CombatManager::StartAttack() {
  const int last = std::clamp(fight->player.addHuihe, 0, lastWaveOfAll - lastWave) + lastWave;
  while (true) {
    // If both sides fall at the same time, the player has lost.
    if (characterManager.IsPlayerFaild()) return combatInfo->SetResult(false);
    if (characterManager.IsEnemyFaild()) return combatInfo->SetResult(true);
    if (wave > last) return combatInfo->SetResult(false);
    ChangeAttackPos();
  }
}

void CombatManager::ChangeAttackPos() {
  const auto speedDic = ResetSpeed();
  const auto actNext = [&] {
    for (CombatCharacter* unit : speedDic) {
      if (!unit || !unit->IsStanding() || unit->isAttackedInThisWave) continue;
      unit->StartAttack();
      characterManager.LetFall();
      return true;
    }
    return false;
  };
  if (actNext()) return;
  ChangeWave();
  actNext();
}

std::array<CombatCharacter*, 6> CombatManager::ResetSpeed() const {
  std::array<CombatCharacter*, 6> speedDic{};
  for (CombatCharacter* unit : characterManager.allCharacterDic) speedDic[unit->pos - 1] = unit;
  for (size_t i = 0; i < speedDic.size(); i++)
    for (size_t j = i + 1; j < speedDic.size(); j++)
      if (speedDic[i] && speedDic[j] &&
          speedDic[i]->battleProperty._speed < speedDic[j]->battleProperty._speed)
        std::swap(speedDic[i], speedDic[j]);
  return speedDic;
}

void CombatManager::ChangeWave() {
  wave++;
  for (CombatCharacter* unit : characterManager.allCharacterDic) unit->isAttackedInThisWave = false;
  // SetEffectInWaveStart still needs the fighters' old wave number, which SetWave changes.
  characterManager.SetEffectInWaveStart(wave);
  characterManager.SetWave(wave);
  characterManager.LetFall();
}
