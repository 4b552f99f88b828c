#include "battle/Dice.h"

int Dice::Draw(int from, int to) { return std::uniform_int_distribution(from, to - 1)(engine); }

float Dice::Draw(float from, float to) { return std::uniform_real_distribution(from, to)(engine); }
