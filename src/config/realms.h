#pragma once

// Whoever stands above it has ascended.
constexpr int lastMortalRealm = 72;
