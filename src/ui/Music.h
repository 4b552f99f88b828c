#pragma once

#include <string_view>

#include "engine/Sounds.h"

// The music of the game, played on a zither that never repeats itself: "combat" with drums, any
// other name calm. But "blow" and "help" are short, for what fighters do.
Sounds::Voice ComposeMusic(std::string_view name);
