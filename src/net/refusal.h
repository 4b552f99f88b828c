#pragma once

namespace wire {
struct Field;
struct Schema;
}  // namespace wire

// Whether the reply that is being handled is a refusal: an error code, or a reply whose flag for
// success is false. Callbacks of Request::Then can read it.
inline bool isRefusing = false;

// Returns the field of a reply that tells whether the request succeeded, or nullptr if there is
// none. Its name differs from message to message.
const wire::Field* SuccessFlag(const wire::Schema& answer);
