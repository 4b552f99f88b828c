#pragma once

#include <string>

#include "config/gubao.h"
#include "engine/Shared.h"
#include "protocol/treasure.h"
#include "rules/ancienttreasures.h"

// An ancient treasure (gubao). Until the player activates it, `info` has the highest values that it
// can reach, as a preview.
struct AncientTreasure {
  explicit AncientTreasure(int id);  // throws an exception if the table has no such row

  const GuBaoData& row;
  GameServerMessage::GubaoInfo info;
  int fragments = 0;  // how many of its fragments the player has

  std::string Name() const;  // such as 前尘镜 +3, in the colour of its quality
  std::string Grade() const;
  int AbilityID() const;  // the ability that it has with its present stars, or 0
  const AbilityExtraData* Ability() const;
};

// The id of a treasure's fragments is the treasure's own id plus this number.
inline constexpr int fragmentOf = 21000;

enum class GubaoTab { Mine = 1, All, Suits };

void ShowAncientTreasure(int id, GubaoTab from);

enum class GubaoPage { Devour, Star, Evolve, Level };
void ShowAncientTraining(int id, GubaoPage page);
