#pragma once

#include "ui/OlderPanel.h"
#include "ui/Typewriter.h"

struct DialogData;
struct DramaData;

// Who says a line. The tables call the player "player".
struct Speaker {
  explicit Speaker(const DialogData& line);

  std::string name, figure;
};

// Plays the lines of a story, one tap after the other. Closing it reports a chapter that the player
// had not read.
class DialogUI final : public OlderPanel<DialogUI> {
 public:
  static int NextChapter();  // that the player has not read yet

  void ShowDialog(const DramaData& chapter);
  // The first and the last line, or one alone.
  void ShowDialog(const std::vector<int32_t>& dialogIDs, const std::string& titleName);
  void Hide() override;

 private:
  void OnAllScreenBtnClick();
  void SetWriteWords(int talkID);

  const DramaData* dramaData = nullptr;
  int startId = 0, endId = 0;  // the first line and the last one
  int tempId = 0;              // the one on the screen
  Typewriter writer;

  Button allscreenBtn{this, "allscreenBtn", &DialogUI::OnAllScreenBtnClick};
  Label titleName{this, "zhangjieBg/Text"};
  Label pangbaiText{this, "PangbaiText"};
  Group talkPanel{this, "talkBg"};
  Label talkName{this, "talkBg/NameText"};
  Label talkText{this, "talkBg/TalkText"};
  Image talkImage{this, "talkBg/TalkImage"};
  Image nextStepImage{this, "talkBg/NextImage"};
  Button skipBtn{this, "skipBtn", [this] { Hide(); }, "跳过"};
};
