#pragma once

#include <string>
#include <vector>

#include "engine/Callback.h"
#include "player/state/Dictionary.h"
#include "ui/ShaiXuanMode.h"

// The skills that the player hopes for when he rolls a piece anew. The panel where he chooses them
// changes both in place.
struct SkillWish {
  Dictionary<int, int> list_SkillID;  // by their places in the list that he chose from
  ShaiXuanModeWrapper shaiXuanMode;
};

// Rolls, after a question when that would lose what he hoped for. The texts are for when all of it
// is there, and for one skill, whose name takes the place of {}.
void AskBeforeRoll(const SkillWish& wish, const std::vector<int>& present, const std::string& all,
                   const std::string& one, const Callback<>& roll);
