#pragma once

// Logs out, once the server has agreed to it.
void ZhuXiao();
