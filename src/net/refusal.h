#pragma once

namespace wire {
struct Field;
struct Schema;
}  // namespace wire

// Whether the answer that is being handled is a refusal: an error code, or an answer with a flag
// such as bSuccess that says so. For the callbacks of Request::Then.
inline bool isRefusing = false;

// Returns the field of an answer that says whether it was done, or nullptr when it has none. It has
// different names in different messages.
const wire::Field* SuccessFlag(const wire::Schema& answer);
