#pragma once

#include <cstdint>

// Names for the numbers in messages that say how equipment is changed.

// Whether equipment has a seal, in EquipInfo::fengYinFlag. It can't be worn while the seal is
// closed.
namespace Seal {
enum : int32_t { None, Closed, Broken };
}

// Whether an item is bound, in its field `bindFlag`. The player can't trade bound items.
namespace Binding {
enum : int32_t { Bound, Unbound };
}

// Whether the player improves an inscription, or allows it more stars (BreakThrough).
namespace InscriptionOp {
enum : int32_t { Inscribe, BreakThrough };
}

// The parameter of TosEquipOp that adds a hole for a gem, instead of refining the equipment.
namespace RefiningOp {
constexpr int32_t drill = 3;
}

// What one piece of equipment passes on to another: the second parameter of TosEquipOp.
namespace Inheritance {
enum Way : int32_t { Inscription = 1, Enhancement, Both };
constexpr int32_t ofTreasures = 2;  // the value for treasures, in TosMagicWeaponOp
}  // namespace Inheritance

// Wake activates a holy soul, which strengthens an inscription. Raise upgrades it by one level.
namespace HolySoulOp {
enum : int32_t { Wake = 1, Raise };
}

// How a treasure gets new random skills. TypeOnly keeps their number, and Infusion adds one.
namespace SkillRoll {
enum : int32_t { CountAndType = 1, TypeOnly, Infusion };
}

// How blood refines a treasure's properties:
//
//   Direction  chooses a random property
//   Property   increases this property by one step
//   Limit      allows one more step
//   Percent    increases all properties by some percent
namespace BloodRefining {
enum : int32_t { Direction = 1, Property, Limit, Percent };
}

// How a treasure reaches a higher rank. It ascends first and is reborn later.
namespace TreasureRise {
enum : int32_t { Ascension = 2, Rebirth };
}
