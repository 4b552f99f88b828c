/*
 * Turns names into voices; those other than blow and help go to PlayPieces.
 */
#pragma once

#include <string_view>

#include "engine/Sounds.h"

Sounds::Voice ComposeMusic(std::string_view name);
