#pragma once

constexpr int attacksOnHelpBoss = 30;  // of all helpers together
constexpr int levelForHelping = 15;
