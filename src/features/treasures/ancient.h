#pragma once

#include <string>

#include "config/gubao.h"
#include "engine/Shared.h"
#include "protocol/treasure.h"
#include "rules/ancienttreasures.h"

// An ancient treasure as the pages show it: the player's own record or, before it is activated, the
// highest values that it can reach.
struct AncientTreasure {
  // Throws when no table row has that id.
  explicit AncientTreasure(int id);

  const GuBaoData& row;
  GameServerMessage::GubaoInfo info;
  int fragments = 0;  // how many of them the player has

  std::string Name() const;  // with its evolution, as in "+3", and in the colour of its quality
  std::string Grade() const;
  int AbilityID() const;  // the extra ability for its stars, or 0
  const AbilityExtraData* Ability() const;
};

// The id of a treasure's fragments is greater than the treasure's own by this.
inline constexpr int fragmentOf = 21000;

// The tab of the collection from which a treasure was opened. The arrows on its page go through the
// same tab.
enum class GubaoTab { Mine = 1, All, Suits };

void ShowAncientTreasure(int id, GubaoTab from);

// The pages that raise an active treasure.
enum class GubaoPage { Devour, Star, Evolve, Level };
void ShowAncientTraining(int id, GubaoPage page);
