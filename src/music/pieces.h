#pragma once

#include <string_view>

#include "engine/Sounds.h"

// Returns a function that plays the music with this name: the piece of assets/music/NAME.txt, then
// NAME-2.txt and so on. Music that was interrupted goes on at its next section.
Sounds::Voice PlayPieces(std::string_view name);
