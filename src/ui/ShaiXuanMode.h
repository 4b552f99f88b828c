#pragma once

// A draw can repeat itself until it brings one of the wanted skills (NTo1), or all (NToAll).
enum class ShaiXuanMode { NTo1, NToAll };

struct ShaiXuanModeWrapper {
  ShaiXuanMode Mode = ShaiXuanMode::NTo1;
};
