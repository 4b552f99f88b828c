#pragma once

// A number among the game's parameters; 0 when the table has no such row.
int GameParamNumber(int id);
