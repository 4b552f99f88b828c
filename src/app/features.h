#pragma once

// Opens the door of every feature: its panels, and what it answers to questions. Once, before
// anything is shown.
void RegisterFeatures();
