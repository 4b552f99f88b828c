#pragma once

#include "features/cultivation/ModelPreviewItemUI.h"
#include "ui/Widgets.h"

// The main character from head to foot, in a costume.
class Portrait final : public Component {
 public:
  void Show(int costume, int sex);  // 0: in what he came in
  void ShowPlayer();                // in what he wears

  // Without a costume.
  static std::string OfSex(int sex);

 private:
  Image still{this, "still"};
  Nested<ModelPreviewItemUI> spine{this, "spine"};  // of costumes that move
  Image title{this, "title"};                       // some bring a plate with them
};
