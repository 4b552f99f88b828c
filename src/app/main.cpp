#include "engine/Stage.h"
#include "ui/Theme.h"

int main() {
  Stage stage(Screen::Kind::Window, 540, 960);
  stage.pictures.SetPainter(Theme::Paint);
  stage.Run();
}
