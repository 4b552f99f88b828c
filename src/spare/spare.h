#pragma once

// Registers the pages of this folder. Nothing opens them yet.
void RegisterSpare();
