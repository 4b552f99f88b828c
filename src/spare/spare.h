#pragma once

// Registers this folder's unfinished pages by name. Nothing opens them yet.
void RegisterSpare();
