#pragma once

// Whether repeated random draws stop at one of the wanted skills or need all.
enum class ShaiXuanMode { NTo1, NToAll };

struct ShaiXuanModeWrapper {
  ShaiXuanMode Mode = ShaiXuanMode::NTo1;
};
