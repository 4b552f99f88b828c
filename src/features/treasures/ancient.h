#pragma once

#include <string>

#include "config/gubao.h"
#include "engine/Shared.h"
#include "protocol/treasure.h"
#include "rules/ancienttreasures.h"

// An ancient treasure as screens show it: the player's own record of it, or what it could become
// while he has not activated it.
struct AncientTreasure {
  // Throws when no table row has that id.
  explicit AncientTreasure(int id);

  const GuBaoData& row;
  GameServerMessage::GubaoInfo info;
  int fragments = 0;  // that the player has of it

  std::string Name() const;  // with "+3", in the colour of its quality
  std::string Grade() const;
  int AbilityID() const;  // of the extra ability that counts at its stars; 0 for none
  const AbilityExtraData* Ability() const;
};

// Its fragments in the bag.
inline constexpr int fragmentOf = 21000;

// Where the collection was left for one treasure: its arrows lead on from there.
enum class GubaoTab { Mine = 1, All, Suits };

void ShowAncientTreasure(int id, GubaoTab from);

// The pages on which an active one grows.
enum class GubaoPage { Devour, Star, Evolve, Level };
void ShowAncientTraining(int id, GubaoPage page);
