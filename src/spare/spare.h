#pragma once

// Registers the unfinished pages of this folder, so that they can be opened by name. Nothing opens
// them yet.
void RegisterSpare();
