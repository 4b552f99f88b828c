#pragma once

// The player can repeat a random draw until he gets certain skills. This says whether one of them
// is enough or whether he wants all. The panel that draws and the panel for choosing the skills
// share it.
enum class ShaiXuanMode { NTo1, NToAll };

struct ShaiXuanModeWrapper {
  ShaiXuanMode Mode = ShaiXuanMode::NTo1;
};
