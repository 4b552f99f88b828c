#pragma once

#include <cstddef>

struct OwnedPiece;

// Lists the player's gems that fit into this hole.
void ShowGemsFor(const OwnedPiece& piece, size_t hole);
void RegisterGemList();
