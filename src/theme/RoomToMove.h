#pragma once

// While a fighter strikes, is hit or rejoices, he needs more room. So his picture is this much
// larger than the one in which he waits. He himself has the same size in both, and his feet are at
// the same part of the height.
constexpr float roomToMove = 1.3f;
