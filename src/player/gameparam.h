#pragma once

// A number among the game's parameters; 0 when the table has no such row.
int GameParamNumber(int id);

// How much less the bolts of a tribulation hurt whoever has failed it so often before, in percent.
int ThunderResistance(int failures);
