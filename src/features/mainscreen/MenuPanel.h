#pragma once

// Returns to the login screen. Call it after the server has confirmed the logout.
void ZhuXiao();
