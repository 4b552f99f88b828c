#pragma once

#include <string_view>

#include "engine/Sounds.h"

// Computes the sound with this name: a short sound for "blow" and "help", endless music with drums
// for "combat", and endless calm music for all other names.
Sounds::Voice ComposeMusic(std::string_view name);
