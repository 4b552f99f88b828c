#pragma once

// Registers all features: their panels, the handlers of their replies and the actions of their
// dialogs. Call it once, before anything is shown.
void RegisterFeatures();
