#pragma once

// The skills with which characters and monsters attack when they use no other one.
constexpr int plainAttack = 1, monstersAttack = 3;
