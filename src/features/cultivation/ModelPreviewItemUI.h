#pragma once

#include "engine/Component.h"

struct ShizhuangData;

// A figure in the costume that is worn or chosen. A tap lets it do something else for a moment.
class ModelPreviewItemUI final : public Component {
 public:
  void SetData(const ShizhuangData& shown) { data = &shown; }  // the template shows it already
  void SetModel(const ShizhuangData* shizhuangData);           // as large as the costume asks for
  void SetModel02(const ShizhuangData* shizhuangData);         // as large as the template has it

 protected:
  void OnCreate() override;

 private:
  void OnClick();
  void Rest();

  const ShizhuangData* data = nullptr;
};
