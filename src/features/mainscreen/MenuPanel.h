#pragma once

// Logs the player out. Call it when the server has agreed.
void ZhuXiao();
