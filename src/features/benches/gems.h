#pragma once

#include <cstddef>

struct OwnedPiece;

void ShowGemsFor(const OwnedPiece& piece, size_t hole);
void RegisterGemList();
