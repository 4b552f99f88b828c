#pragma once

namespace wire {
struct Field;
struct Schema;
}  // namespace wire

// Whether the present reply is a refusal. Callbacks of Request::Then can read it.
inline bool isRefusing = false;

// Returns the field that tells whether a request succeeded, or nullptr. Its name varies.
const wire::Field* SuccessFlag(const wire::Schema& answer);
