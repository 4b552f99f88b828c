#pragma once

#include <cstddef>

struct OwnedPiece;

// Shows the gems that may be set into that hole, and the one that is there.
void ShowGemsFor(const OwnedPiece& piece, size_t hole);
void RegisterGemList();
