#pragma once

constexpr int attacksOnHelpBoss = 30;  // by the boss's owner and all helpers together
constexpr int levelForHelping = 15;
