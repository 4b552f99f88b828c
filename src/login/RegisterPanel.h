#pragma once

#include "protocol/ids.h"
#include "ui/OlderPanel.h"

// Account and password on one page: to log in or to register.
class RegisterPanel final : public OlderPanel<RegisterPanel> {
 public:
  void Hide() override;
  void SetTips(const std::string& text);
  void SetAccountInfo(const std::string& acc, const std::string& pwd);
};
