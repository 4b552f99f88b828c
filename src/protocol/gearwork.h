#pragma once

#include <cstdint>

// Names for the bare numbers in messages about gear and treasures. Client and server share them.

// fengYinFlag: a piece may be sealed when it is found. Nobody can wear it until the seal is broken.
namespace Seal {
enum : int32_t { None, Closed, Broken };
}

// bindFlag: only unbound pieces can be traded.
namespace Binding {
enum : int32_t { Bound, Unbound };
}

// TosEquipOp with VQEQUIPOPPTYPE_QIANMING, inscribing: the extraType. BreakThrough raises the limit
// of the stars.
namespace InscriptionOp {
enum : int32_t { Inscribe, BreakThrough };
}

// TosEquipOp with VQEQUIPOPPTYPE_XIANLIAN, refining: `drill` as the only parameter gives the piece
// one more hole. Otherwise it is drawn anew, and two parameters say which stones improve the draw.
namespace RefiningOp {
constexpr int32_t drill = 3;
}

// TosEquipOp with VQEQUIPOPPTYPE_CHUANCHENG, passing on: the second parameter says what one piece
// hands over to the other.
namespace Inheritance {
enum Way : int32_t { Inscription = 1, Enhancement, Both };
constexpr int32_t ofTreasures = 2;  // the second parameter of TosMagicWeaponOp, for treasures
}  // namespace Inheritance

// TosSpecialEquipOp with GearOp::RaiseHolySoul: the second parameter.
namespace HolySoulOp {
enum : int32_t { Wake = 1, Raise };
}

// TosMagicWeaponOp: what is rolled anew of a treasure's skills. Infusion adds a skill.
namespace SkillRoll {
enum : int32_t { CountAndType = 1, TypeOnly, Infusion };
}

// TosMagicWeaponOp: what its refining by blood changes.
namespace BloodRefining {
enum : int32_t { Direction = 1, Property, Limit, Percent };
}

// TosMagicWeaponOp: the two ways to a higher rank, which only some treasures can go.
namespace TreasureRise {
enum : int32_t { Ascension = 2, Rebirth };
}
