#pragma once

#include "ui/SinglePanel.h"
#include "ui/Typewriter.h"

struct DialogData;

// A figure that speaks to a beginner. The first tap completes the line, the next one goes on.
class YinDaoDramaPanel final : public SinglePanel<YinDaoDramaPanel> {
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

// Points with a word of advice at a button of the guide: of those that can be tapped now, the last
// one on the way.
class TipsYinDaoPanel final : public Component {
 public:
  static TipsYinDaoPanel& Make();

  // The buttons in the order in which they are needed.
  void Show(const std::string& text, std::vector<int> buttons);

 private:
  void OnFrame(float seconds) override;
  const SceneObject* Target() const;
  void PlaceBeside(Rect target);
  static bool IsInList(const SceneObject& key);

  static inline Ref<TipsYinDaoPanel> speaker;  // one at a time

  Group bg{this, "bg"};
  Label desc{this, "bg/desc"};
  Image ring{this, "ring"};

  std::vector<int> way;
  float time = 0;
  Vec2 placedFor;
  int placedAt = -1;  // in half seconds
};
