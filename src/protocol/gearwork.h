#pragma once

#include <cstdint>

// Names for numbers in messages about equipment and treasures.

// Whether equipment has a seal (EquipInfo::fengYinFlag). With a closed seal, it can't be worn.
namespace Seal {
enum : int32_t { None, Closed, Broken };
}

// Whether an item is bound, in its field `bindFlag`. The player can't trade bound items.
namespace Binding {
enum : int32_t { Bound, Unbound };
}

namespace InscriptionOp {
enum : int32_t { Inscribe, BreakThrough };
}

// Refining (VQEQUIPOPPTYPE_XIANLIAN) draws an item's random properties again. With `drill` as its
// only parameter, it adds a hole for a gem instead.
namespace RefiningOp {
constexpr int32_t drill = 3;
}

// What one piece of equipment passes on to another: inscription, enhancement level or both.
namespace Inheritance {
enum Way : int32_t { Inscription = 1, Enhancement, Both };
constexpr int32_t ofTreasures = 2;  // the value for treasures, in TosMagicWeaponOp
}  // namespace Inheritance

// A holy soul strengthens an inscription on equipment. Wake activates the soul, Raise upgrades it.
namespace HolySoulOp {
enum : int32_t { Wake = 1, Raise };
}

// How a treasure gets random skills. CountAndType replaces all skills and changes their number,
// TypeOnly keeps the number, and Infusion adds one skill to the present ones.
namespace SkillRoll {
enum : int32_t { CountAndType = 1, TypeOnly, Infusion };
}

// The ways to refine a treasure with blood:
//
//   Direction  chooses one of the treasure's stats at random
//   Property   increases this stat
//   Limit      allows more increases of this stat
//   Percent    increases all stats
namespace BloodRefining {
enum : int32_t { Direction = 1, Property, Limit, Percent };
}

// At its highest level, a treasure can ascend once, and then be reborn any number of times.
namespace TreasureRise {
enum : int32_t { Ascension = 2, Rebirth };
}
