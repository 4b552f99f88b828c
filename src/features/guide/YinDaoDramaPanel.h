#pragma once

#include "ui/SinglePanel.h"
#include "ui/Typewriter.h"

struct DialogData;

// A character who speaks to a new player. The first tap shows the whole text at once, the second
// one closes the panel.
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

// A hint of a tutorial, which points at a button. The player often has to tap several buttons to
// reach his goal. The hint points at the last of them that he can tap now.
class TipsYinDaoPanel final : public Component {
 public:
  static TipsYinDaoPanel& Make();

  // `buttons` contains the ids of the buttons, in the order in which the player has to tap them.
  void Show(const std::string& text, std::vector<int> buttons);

 private:
  void OnFrame(float seconds) override;
  const SceneObject* Target() const;
  void PlaceBeside(Rect target);
  static bool IsInList(const SceneObject& key);

  static inline Ref<TipsYinDaoPanel> speaker;  // the only hint that is visible now

  Group bg{this, "bg"};
  Label desc{this, "bg/desc"};
  Image ring{this, "ring"};

  std::vector<int> way;
  float time = 0;
  Vec2 placedFor;
  int placedAt = -1;  // when the text was last placed, in half seconds
};
