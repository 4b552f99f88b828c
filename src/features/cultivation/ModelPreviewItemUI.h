#pragma once

#include "engine/Component.h"

struct ShizhuangData;

// An animated figure in a costume. A tap plays another animation once.
class ModelPreviewItemUI final : public Component {
 public:
  void SetData(const ShizhuangData& shown) { data = &shown; }  // the template shows it already
  void SetModel(const ShizhuangData* shizhuangData);           // with the costume's size and place
  void SetModel02(const ShizhuangData* shizhuangData);         // with those of the template

 protected:
  void OnCreate() override;

 private:
  void OnClick();
  void Rest();

  const ShizhuangData* data = nullptr;
};
