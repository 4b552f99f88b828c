/*
 * Puts the text into its label before the panel is shown.
 */
#pragma once

#include "ui/SinglePanel.h"

class WindowHint final : public SinglePanel<WindowHint> {
 public:
  void Show(const std::string& str) {
    desc.SetText(str);
    Panel::Show();
  }

 private:
  Label desc{this, "desc"};
};
