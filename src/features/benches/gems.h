#pragma once

#include <cstddef>

struct OwnedPiece;

// Lists the gems that fit into this hole of the equipment, and shows the gem that is in it now.
void ShowGemsFor(const OwnedPiece& piece, size_t hole);
void RegisterGemList();
