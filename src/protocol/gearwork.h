#pragma once

#include <cstdint>

// Names for the numbers that say how equipment or a treasure (fabao) is changed, or in which state
// it is. Client and server use them in their messages.

// Values of EquipInfo::fengYinFlag. Some equipment has a seal when the player finds it, and can't
// be worn until he has broken the seal.
namespace Seal {
enum : int32_t { None, Closed, Broken };
}

// Values of `bindFlag`, a field of each item. The player can't trade bound items.
namespace Binding {
enum : int32_t { Bound, Unbound };
}

// Values of TosEquipOp::extraType in a request to inscribe equipment (VQEQUIPOPPTYPE_QIANMING). An
// inscription has up to a certain number of stars, and BreakThrough raises this limit.
namespace InscriptionOp {
enum : int32_t { Inscribe, BreakThrough };
}

// The parameters of TosEquipOp in a request to refine equipment (VQEQUIPOPPTYPE_XIANLIAN). If
// `drill` is the only parameter, the equipment gets another hole for a gem. Otherwise its random
// properties are drawn anew, and two parameters say which stones are used to improve them.
namespace RefiningOp {
constexpr int32_t drill = 3;
}

// What one piece of equipment passes on to another. This is the second parameter of TosEquipOp in a
// request of the type VQEQUIPOPPTYPE_CHUANCHENG.
namespace Inheritance {
enum Way : int32_t { Inscription = 1, Enhancement, Both };
constexpr int32_t ofTreasures = 2;  // the value for treasures, in TosMagicWeaponOp
}  // namespace Inheritance

// The second parameter of TosSpecialEquipOp in a request for GearOp::RaiseHolySoul. A holy soul
// makes an inscription stronger. Wake activates it, and Raise upgrades it by one level.
namespace HolySoulOp {
enum : int32_t { Wake = 1, Raise };
}

// The first parameter of TosMagicWeaponOp in a request for new random skills of a treasure
// (VQMAGICWEAPONOPTYPE_GUANMO). With CountAndType the treasure can get more or fewer skills than
// before, with TypeOnly as many as before. Infusion adds one skill.
namespace SkillRoll {
enum : int32_t { CountAndType = 1, TypeOnly, Infusion };
}

// The first parameter of TosMagicWeaponOp in a request to refine a treasure with blood
// (VQMAGICWEAPONOPTYPE_XUELIAN). Direction draws the property that can be refined, Property
// increases it by one step, Limit allows one step more, and Percent increases all properties by
// some percent.
namespace BloodRefining {
enum : int32_t { Direction = 1, Property, Limit, Percent };
}

// The only parameter of TosMagicWeaponOp in a request that takes a treasure to a higher rank. A
// treasure ascends first and is reborn later.
namespace TreasureRise {
enum : int32_t { Ascension = 2, Rebirth };
}
