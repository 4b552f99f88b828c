#pragma once

#include <cstdint>

// Some messages tell with a bare number what kind of a thing it is, how it stands, or which part of
// it they bring. Client and server share its meanings. What is asked for stands in operations.h.

// LoverData: how the player stands with whom he loves.
namespace Couple {
enum Relation : int32_t { None, Lovers, Married };
}

// LoverEvent: what the two did, and how far they came with it.
namespace CoupleEvent {
enum Type : int32_t { FellInLove = 1, Wed, Outing = 5, Poem, Rite, SweetTalk };
enum Stage : int32_t { Begun, Cancelled, Done };
}  // namespace CoupleEvent
