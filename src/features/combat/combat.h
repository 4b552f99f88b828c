#pragma once

// Registers the panels about fights, which can then be opened by name.
void RegisterCombat();
