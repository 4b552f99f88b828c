#pragma once

// The player can repeat a draw automatically until he gets certain skills: at least one of them
// (NTo1), or all (NToAll).
enum class ShaiXuanMode { NTo1, NToAll };

struct ShaiXuanModeWrapper {
  ShaiXuanMode Mode = ShaiXuanMode::NTo1;
};
