#pragma once

constexpr int attacksOnHelpBoss = 30;  // how often all helpers together can attack the boss
constexpr int levelForHelping = 15;
