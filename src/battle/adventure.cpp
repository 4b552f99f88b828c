// Starts the fights of the player's main character and his partners.

#include "battle/CombatManager.h"
#include "config/csvmanager.h"
#include "engine/Schedule.h"
#include "player/CharacterData.h"
#include "player/PlayerInfoForSocket.h"
#include "player/state/Find.h"
#include "protocol/ruins.h"

namespace {

FightingPlayer Fighting(const PlayerInfoForSocket& player) {
  std::vector<int32_t> bodySkillIDs;
  if (const auto& bodies = player.fashenInfo) {
    bodySkillIDs = bodies->skillIDs;
    const auto& more = bodies->skillIDs02;
    bodySkillIDs.insert(bodySkillIDs.end(), more.begin(), more.end());
  }
  return {.name = player.playerName,
          .icon = player.GetPlayerIconName(),
          .level = player.character01 ? player.character01->lv : 1,
          .jingjieLevel = player.jingjieLevel,
          .jingjieCurrentXiuwei = player.jingjieCurrentXiuwei,
          .nianling = player.nianling,
          .mapID = player.mapID,
          .addHuihe = player.addHuihe,
          .eyunFlag = player.eyunFlag,
          .normalAttackSkillID = player.normalAttackSkillID,
          .bodySkillIDs = std::move(bodySkillIDs)};
}

// In the immortal world, only the main character and partners who have ascended can fight.
bool ComesAlong(const PlayerInfoForSocket& player, const CharacterData& character) {
  const bool isInImmortalWorld = player.XianFanMapFlag == 1;
  return !isInImmortalWorld || character.feishengFlag != 0 || character.IsMainCharacter();
}

std::vector<Shared<CharacterData>> Party(const PlayerInfoForSocket& player) {
  std::vector<Shared<CharacterData>> party;
  for (int id : player.chuZhanChars) {
    const auto character = Find(player.characterData, id);
    if (character && ComesAlong(player, *character)) party.push_back(character);
  }
  if (!party.empty()) return party;

  // The player hasn't chosen anybody, so the first three of his characters fight.
  party = {player.character01};
  for (const auto& partner : {player.character02, player.character03})
    if (partner && ComesAlong(player, *partner)) party.push_back(partner);
  return party;
}

}  // namespace

// Computes the fight in the next frame, so that the caller can finish his own work before
// onFinished fires. `combatPoint` must still exist then, as rows of tables do.
void CombatManager::StartAttackJust(CombatSpecialManner combatSpecialManner,
                                    CombatManner combatManner, const CombatPoint& combatPoint,
                                    int32_t mapID, bool isConitueState) {
  const auto fightNow = [=, this, point = &combatPoint] {
    const PlayerInfoForSocket& player = *PlayerInfoForSocket::_instance;
    Run({.tables = *CsvManager::_instance,
         .dice = dice,
         .player = Fighting(player),
         .party = Party(player),
         .combatPoint = point,
         .mapID = mapID,
         .combatManner = combatManner,
         .combatSpecialManner = combatSpecialManner,
         .isConitueState = isConitueState});
    onFinished.Fire();
  };
  NextFrame({this, fightNow});
}
