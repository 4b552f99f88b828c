#pragma once

#include "ui/SinglePanel.h"
#include "ui/Typewriter.h"

struct DialogData;

// Shows a character who speaks to a new player.
class YinDaoDramaPanel final : public SinglePanel<YinDaoDramaPanel> {
 public:
  void Say(const DialogData& line, Callback<> onRead);
  bool OpensByItself() const override { return true; }

 private:
  void OnNextBtnClick();

  Image figure{this, "figure"};
  Label nameText{this, "bg01/nameText"};
  Label dramaText{this, "bg01/dramaText"};
  Button nextBtn{this, "nextBtn", &YinDaoDramaPanel::OnNextBtnClick};

  Typewriter writer;
  Callback<> onRead;
};

// A hint with a text, which points at the button that a new player should tap.
class TipsYinDaoPanel final : public Component {
 public:
  static TipsYinDaoPanel& Make();

  // `buttons` contains the ids of the buttons that the player should tap one after the other.
  void Show(const std::string& text, std::vector<int> buttons);

 private:
  void OnFrame(float seconds) override;
  // In a window of another size, the letters have slightly different widths.
  void OnSecond() override { FitBubble(); }
  void FitBubble() { bg.SetSize({desc.PreferredWidth() + 44, 0}); }
  const SceneObject* Target() const;
  bool KeepsTurn() const;
  void PlaceFrame(const Rect& button);
  void KeepTextBeside(const Rect& button);
  void PlaceBeside(Rect target);
  void PutText(Vec2 center, const Rect& button);
  void SetArrow(const char* arrow);

  static inline Ref<TipsYinDaoPanel> current;  // the hint whose turn it is; the others wait

  Group bg{this, "bg"};
  Label desc{this, "bg/desc"};
  Image frame{this, "frame"};

  std::vector<int> way;
  std::string words;
  float time = 0;
  float missing = 0;  // seconds since it last pointed at a button
  Vec2 placedFor;
  Ref<SceneObject> placedOn;  // the uppermost page then
  int placedAt = -1;          // when the text was last placed, in half seconds
};
