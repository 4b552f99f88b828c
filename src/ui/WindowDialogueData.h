#pragma once

#include "engine/Callback.h"

// What the quantity dialog is for.
enum class WindowDialogueType {
  JianBao,
  QingJiao,
  FenJie,
  HeCheng,
  LingChenHeCheng,
  YeWaiAddTimes
};

// Describes the quantity dialog to whom it opens for: how often something is done at once.
//
//   MyLauncher::BaseCreatorShow("WindowDiloagueSlider",
//       WindowDialogueData{"大力请教", "请滑动进度条，选择请教次数。", "请教",
//                          WindowDialogueType::QingJiao});
struct WindowDialogueData {
  std::string title, desc, btnName;
  WindowDialogueType type{};
  int arg = 0;  // the item; for an appraisal its grade, from 1 to 3
  Callback<> backacall;
};
