#pragma once

#include "features/cultivation/ModelPreviewItemUI.h"
#include "ui/Widgets.h"

// The full figure of a main character in a costume, or of a partner.
class Portrait final : public Component {
 public:
  void Show(int costume, int sex);  // 0 for no costume
  void ShowPlayer();                // in the worn costume
  void ShowPartner(const std::string& name);

  static std::string OfPlayer();  // the picture for ShowPlayer
  // The picture of a main character without a costume.
  static std::string OfSex(int sex);

 private:
  Image still{this, "still"};
  Nested<ModelPreviewItemUI> spine{this, "spine"};  // of costumes that move
  Image title{this, "title"};                       // some costumes have a plate
};
