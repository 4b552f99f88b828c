#pragma once

// Whether the answer that is being handled refuses what was asked: by an error code, or by its own
// flag, such as bSuccess. For whoever hears of it by Request::Then.
inline bool isRefusing = false;
