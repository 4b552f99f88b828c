#pragma once

#include "ui/OlderPanel.h"

// The licence and service agreement, which counts only when read to its end.
class YonghuXieyiPanel final : public OlderPanel<YonghuXieyiPanel> {
 public:
  void ShowType(int type);
  void Hide() override;
  void SetRead(bool value);
};
