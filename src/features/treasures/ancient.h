#pragma once

#include <string>

#include "config/gubao.h"
#include "engine/Shared.h"
#include "protocol/treasure.h"
#include "rules/ancienttreasures.h"

// An ancient treasure (gubao). Until the player has activated it, `info` contains its highest
// values.
struct AncientTreasure {
  // Throws an exception if the table has no row with this id.
  explicit AncientTreasure(int id);

  const GuBaoData& row;
  GameServerMessage::GubaoInfo info;
  int fragments = 0;  // how many of its fragments the player has

  std::string Name() const;  // with the evolution, such as +3, and the colour of its quality
  std::string Grade() const;
  int AbilityID() const;  // the ability that it has with its present stars, or 0
  const AbilityExtraData* Ability() const;
};

// The id of a treasure's fragments is the treasure's own id plus this number.
inline constexpr int fragmentOf = 21000;

// The tabs of the collection: the player's own ancient treasures, all of them, and sets.
enum class GubaoTab { Mine = 1, All, Suits };

void ShowAncientTreasure(int id, GubaoTab from);

// The ways to improve a treasure: feeding it items, giving it stars, evolving it, upgrading it.
enum class GubaoPage { Devour, Star, Evolve, Level };
void ShowAncientTraining(int id, GubaoPage page);
