#pragma once

// What the player may agree to and no screen asks so far. An action moves to its feature when a
// screen there asks for it.
void RegisterConfirmations();
