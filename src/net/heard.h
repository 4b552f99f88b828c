#pragma once

// Returns whether the server receives requests now. Call it before a timer sends one.
bool IsHeard();
