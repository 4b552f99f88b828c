#pragma once

// The adventure and its fights.
void RegisterCombat();
