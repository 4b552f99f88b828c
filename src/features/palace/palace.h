#pragma once

// The player's dojo and, after his ascension, his palace.
void RegisterPalace();
