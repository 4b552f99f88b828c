#pragma once

namespace wire {
struct Field;
struct Schema;
}  // namespace wire

// True while the client handles a reply that says that the server has refused the request.
// Callbacks of Request::Then can read it.
inline bool isRefusing = false;

// Returns the field that tells whether a request succeeded, or nullptr.
const wire::Field* SuccessFlag(const wire::Schema& answer);
