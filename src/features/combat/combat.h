#pragma once

// Registers the screen where the party fights by itself, and the panels about fights.
void RegisterCombat();
