#pragma once

// Registers the panels of the tutorials for new players.
void RegisterGuides();
void RegisterNewcomers();
