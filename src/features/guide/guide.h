#pragma once

// Registers the panels of the tutorials, which can then be opened by name.
void RegisterGuides();
void RegisterNewcomers();
