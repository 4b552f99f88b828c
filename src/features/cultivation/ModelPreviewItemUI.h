#pragma once

#include "engine/Component.h"

struct ShizhuangData;

// An animated figure in a costume. A tap plays a random animation.
class ModelPreviewItemUI final : public Component {
 public:
  // Stores the costume, but doesn't draw it. Not used yet.
  void SetData(const ShizhuangData& shown) { data = &shown; }
  void SetModel(const ShizhuangData* shizhuangData);    // uses the costume's own size and position
  void SetModel02(const ShizhuangData* shizhuangData);  // keeps those of the template

 protected:
  void OnCreate() override;

 private:
  void OnClick();
  void Rest();

  const ShizhuangData* data = nullptr;
};
