#pragma once

// Registers the panels of the palace that the player gets as an immortal, of the blessed lands, and
// of the journey to other worlds.
void RegisterPalace();
