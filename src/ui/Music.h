#pragma once

#include <string_view>

#include "engine/Sounds.h"

// Composes the music of the game, which is played on a zither and never repeats itself. "combat" is
// music with drums. "blow" and "help" are short sounds for the actions of fighters. Any other name
// is calm music.
Sounds::Voice ComposeMusic(std::string_view name);
