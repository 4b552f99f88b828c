#pragma once

#include "ui/OlderPanel.h"

// The monologue that opens a new character's life. Its end enters the game.
class DramaStartGame final : public OlderPanel<DramaStartGame> {};
