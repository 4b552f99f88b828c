#pragma once

// The jobs of fighters. Each is named after the attribute that increases its attack.
namespace Job {
enum : int { Strength = 1, Intellect, Agility };
}
