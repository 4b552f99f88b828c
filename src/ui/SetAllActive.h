#pragma once

#include <initializer_list>

#include "ui/Widgets.h"

// Shows or hides several widgets, for example all that belong to one tab.
inline void SetAllActive(std::initializer_list<const Widget*> widgets, bool isActive) {
  for (const Widget* widget : widgets) widget->SetActive(isActive);
}
