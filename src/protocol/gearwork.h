#pragma once

#include <cstdint>

// Names for numbers in messages about equipment and treasures (fabao). Client and server use them.

// The fengYinFlag of equipment. Some equipment has a seal when it is found, and nobody can wear it
// until the seal is broken.
namespace Seal {
enum : int32_t { None, Closed, Broken };
}

// The bindFlag of an item. Only unbound items can be traded.
namespace Binding {
enum : int32_t { Bound, Unbound };
}

// The extraType of TosEquipOp with VQEQUIPOPPTYPE_QIANMING, which inscribes equipment. BreakThrough
// raises the maximum number of stars of the inscription.
namespace InscriptionOp {
enum : int32_t { Inscribe, BreakThrough };
}

// The parameters of TosEquipOp with VQEQUIPOPPTYPE_XIANLIAN, which refines equipment. If `drill` is
// the only parameter, the equipment gets another hole for a gem. Otherwise its random properties
// are drawn anew, and two parameters say which stones are used to improve them.
namespace RefiningOp {
constexpr int32_t drill = 3;
}

// The second parameter of TosEquipOp with VQEQUIPOPPTYPE_CHUANCHENG: what one piece of equipment
// passes on to another.
namespace Inheritance {
enum Way : int32_t { Inscription = 1, Enhancement, Both };
constexpr int32_t ofTreasures = 2;  // the value for treasures, in TosMagicWeaponOp
}  // namespace Inheritance

// The second parameter of TosSpecialEquipOp with GearOp::RaiseHolySoul: activates a holy soul of
// the inscription, or upgrades it.
namespace HolySoulOp {
enum : int32_t { Wake = 1, Raise };
}

// A parameter of TosMagicWeaponOp: what is drawn anew for the skills of a treasure. Infusion adds a
// skill.
namespace SkillRoll {
enum : int32_t { CountAndType = 1, TypeOnly, Infusion };
}

// A parameter of TosMagicWeaponOp: what changes when a treasure is refined with blood.
namespace BloodRefining {
enum : int32_t { Direction = 1, Property, Limit, Percent };
}

// A parameter of TosMagicWeaponOp: the two ways in which some treasures reach a higher rank.
namespace TreasureRise {
enum : int32_t { Ascension = 2, Rebirth };
}
