#pragma once

#include "features/cultivation/ModelPreviewItemUI.h"
#include "ui/Widgets.h"

// The full-length portrait of a main character in a costume, or of a partner.
class Portrait final : public Component {
 public:
  void Show(int costume, int sex);  // A costume of 0 means none.
  void ShowPlayer();                // in the costume that he wears
  void ShowPartner(const std::string& name);

  // Return how somebody looks, such as "nan_1". The names of pictures end with this: "figure nan_1"
  // shows him standing, and "stargazer nan_1" sitting below the stars.
  static std::string Looks(int costume, int sex);
  static std::string LooksOfPlayer();

  static std::string OfPlayer();  // Returns the name of the picture for ShowPlayer.
  // Returns the name of the picture for the place where somebody with this realm stands.
  static std::string TerraceOf(int realm);
  // Returns the name of the standard picture for a man (0), a woman (1) or neither (2).
  static std::string OfSex(int sex);

 private:
  Image still{this, "still"};
  Nested<ModelPreviewItemUI> spine{this, "spine"};  // for animated costumes
  Image title{this, "title"};  // a plate with a title, which some costumes have
};
