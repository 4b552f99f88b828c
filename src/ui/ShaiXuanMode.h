#pragma once

// When a search for skills is content: with one of those chosen, or with all of them. The panel
// that searches and the one where they are chosen share it.
enum class ShaiXuanMode { NTo1, NToAll };

struct ShaiXuanModeWrapper {
  ShaiXuanMode Mode = ShaiXuanMode::NTo1;
};
