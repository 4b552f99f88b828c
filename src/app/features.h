#pragma once

// Registers all features: their panels, and their handlers of replies and confirmed questions. Call
// it once, before anything is shown.
void RegisterFeatures();
