#pragma once

namespace wire {
struct Field;
struct Schema;
}  // namespace wire

// Whether the answer that is being handled refuses what was asked: by an error code, or by its own
// flag, such as bSuccess. For whoever hears of it by Request::Then.
inline bool isRefusing = false;

// The field of an answer that says whether it was done; nullptr when it has none. The messages have
// several names for it.
const wire::Field* SuccessFlag(const wire::Schema& answer);
