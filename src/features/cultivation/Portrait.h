#pragma once

#include "features/cultivation/ModelPreviewItemUI.h"
#include "ui/Widgets.h"

// Somebody from head to foot: the main character in a costume, or a partner.
class Portrait final : public Component {
 public:
  void Show(int costume, int sex);  // 0: in what he came in
  void ShowPlayer();                // in what he wears
  void ShowPartner(const std::string& name);

  static std::string OfPlayer();  // a picture of him in what he wears
  // Without a costume.
  static std::string OfSex(int sex);

 private:
  Image still{this, "still"};
  Nested<ModelPreviewItemUI> spine{this, "spine"};  // of costumes that move
  Image title{this, "title"};                       // some bring a plate with them
};
