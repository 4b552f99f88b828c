#pragma once

#include <functional>
#include <string>

#include "engine/Callback.h"

// What can be done how often, as things stand.
struct QuantityOffer {
  int64_t most = 0;
  std::function<std::string(int)> costLine;
  std::function<std::string(int)> refusal;  // nothing when that many can be done
  std::function<void(int)> send;
};

// Describes the quantity dialog to whom it opens for: how often something is done at once.
//
//   MyLauncher::BaseCreatorShow("WindowDiloagueSlider",
//       WindowDialogueData{"大力请教", "请滑动进度条，选择请教次数。", "请教", Consulting()});
struct WindowDialogueData {
  std::string title, desc, btnName;
  QuantityOffer offer;
  Callback<> backacall;
};
