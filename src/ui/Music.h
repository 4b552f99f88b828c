#pragma once

#include <string_view>

#include "engine/Sounds.h"

// Composes calm music, or music with drums for "combat". "blow" and "help" are short sounds.
Sounds::Voice ComposeMusic(std::string_view name);
