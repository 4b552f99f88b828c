#pragma once

// Registers the panels of the palace, the blessed lands and the journey to other worlds.
void RegisterPalace();
