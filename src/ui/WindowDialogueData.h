#pragma once

#include <functional>
#include <string>

#include "engine/Callback.h"

// Something that the player can do up to `most` times at once, such as crafting an item.
struct QuantityOffer {
  int64_t most = 0;
  std::function<std::string(int)> costLine;
  std::function<std::string(int)> refusal;  // why it can't be done this often, or empty
  std::function<void(int)> send;
};

// The data for the dialog in which the player chooses how often something is done:
//
//   MyLauncher::BaseCreatorShow("WindowDiloagueSlider",
//       WindowDialogueData{"大力请教", "请滑动进度条，选择请教次数。", "请教", Consulting()});
struct WindowDialogueData {
  std::string title, desc, btnName;
  QuantityOffer offer;
  Callback<> backacall;
};
