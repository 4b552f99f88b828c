#pragma once

constexpr int attacksOnHelpBoss = 30;  // by all together
constexpr int levelForHelping = 15;
