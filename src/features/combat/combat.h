#pragma once

// Registers the adventure and the panels about its fights.
void RegisterCombat();
