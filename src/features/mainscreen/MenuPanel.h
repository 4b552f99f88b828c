#pragma once

// Closes the game's scene and returns to the login. Call it when the server has confirmed the
// logout.
void ZhuXiao();
