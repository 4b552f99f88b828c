#pragma once

#include "engine/Component.h"

// Brings the resources up to date, then loads the tables and prepares the login.
class UpdateChecker final : public Component {
 public:
  static inline Ref<UpdateChecker> _instance;

  void StartLoading();
  void CheckShenHe();  // skips the update where the start screen was told so
};
