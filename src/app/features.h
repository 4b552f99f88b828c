#pragma once

// Registers the panels and handlers of all features. Call it once, before anything is shown.
void RegisterFeatures();
