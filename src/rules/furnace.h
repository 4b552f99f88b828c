/*
 * Caps how many herbs the furnace takes.
 */
#pragma once

#include <cstdint>

constexpr int32_t mostHerbsInFurnace = 9;
