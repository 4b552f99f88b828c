#pragma once

#include "ui/OlderPanel.h"
#include "ui/Typewriter.h"

struct DialogData;

// Somebody speaks to a beginner. The first tap completes the line, the next one goes on.
class YinDaoDramaPanel final : public OlderPanel<YinDaoDramaPanel> {
 public:
  void Say(const DialogData& line, Callback<> onRead);

 private:
  void OnNextBtnClick();

  Image figure{this, "figure"};
  Label nameText{this, "bg01/nameText"};
  Label dramaText{this, "bg01/dramaText"};
  Button nextBtn{this, "nextBtn", &YinDaoDramaPanel::OnNextBtnClick};

  Typewriter writer;
  Callback<> onRead;
};

// Points at a guided button with a word of advice, whenever the player can tap it.
class TipsYinDaoPanel final : public Component {
 public:
  static TipsYinDaoPanel& Make();

  void Show(const std::string& text, int button);

 private:
  void OnFrame(float seconds) override;
  void PlaceBeside(Rect target);
  static bool IsInList(const SceneObject& key);

  static inline Ref<TipsYinDaoPanel> speaker;  // one at a time

  Group bg{this, "bg"};
  Label desc{this, "bg/desc"};
  Image ring{this, "ring"};

  int button = 0;
  float time = 0;
  Vec2 placedFor;
  int placedAt = -1;  // in half seconds
};
