#pragma once

#include <string_view>

#include "engine/Sounds.h"

// Returns a sound of fights, or nothing if there is none with this name. The name can have several
// words, whose sounds are heard together: "flames", or "flames critical".
Sounds::Voice ComposeFightSound(std::string_view name);
