#pragma once

#include <cstdint>

// What client and server call by the same bare numbers in messages about gear and treasures.

// fengYinFlag: a find may be sealed. Nobody can wear it until the seal is broken.
namespace Seal {
enum : int32_t { None, Closed, Broken };
}

// bindFlag: what isn't bound can be traded.
namespace Binding {
enum : int32_t { Bound, Unbound };
}

// TosEquipOp, inscribing: its extraType.
namespace InscriptionOp {
enum : int32_t { Inscribe, BreakThrough };
}

// TosEquipOp, refining: this alone drills a hole, and two marks say how all else is drawn anew.
namespace RefiningOp {
constexpr int32_t drill = 3;
}

// TosEquipOp, passing on: what the heir gets, in the second parameter.
namespace Inheritance {
enum Way : int32_t { Inscription = 1, Enhancement, Both };
constexpr int32_t ofTreasures = 2;  // the same place in TosMagicWeaponOp
}  // namespace Inheritance

// TosSpecialEquipOp, raising a holy soul: the second parameter.
namespace HolySoulOp {
enum : int32_t { Wake = 1, Raise };
}

// TosMagicWeaponOp: how the skills of a treasure are rolled.
namespace SkillRoll {
enum : int32_t { CountAndType = 1, TypeOnly, Infusion };
}

// TosMagicWeaponOp: what its refining by blood changes.
namespace BloodRefining {
enum : int32_t { Direction = 1, Property, Limit, Percent };
}

// TosMagicWeaponOp: how it rises above the others.
namespace TreasureRise {
enum : int32_t { Ascension = 2, Rebirth };
}
