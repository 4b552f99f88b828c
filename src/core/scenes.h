/*
 * Gives the names of two scenes as text constants.
 */
#pragma once

constexpr char loginScene[] = "001";
constexpr char gameScene[] = "003";
