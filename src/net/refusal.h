#pragma once

namespace wire {
struct Field;
struct Schema;
}  // namespace wire

// True while the client handles the refusal of a request, also in callbacks of Request::Then.
inline bool isRefusing = false;

// Returns the field that tells whether a request succeeded, or nullptr.
const wire::Field* SuccessFlag(const wire::Schema& answer);
