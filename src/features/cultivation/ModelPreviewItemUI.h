#pragma once

#include "engine/Component.h"

struct ShizhuangData;

// An animated figure that wears a costume. When the player taps it, it plays a random animation
// once, and then goes back to its idle animation.
class ModelPreviewItemUI final : public Component {
 public:
  // Call SetData if the XML template of the panel already shows the figure in this costume. The
  // figure then reacts to taps, but its picture isn't loaded again.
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
