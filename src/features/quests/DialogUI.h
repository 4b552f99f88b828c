#pragma once

#include <array>

#include "ui/SinglePanel.h"
#include "ui/Typewriter.h"

struct DialogData;
struct DramaData;

// The person who speaks a line of a story. The name "player" means the player's own character.
struct Speaker {
  explicit Speaker(const DialogData& line);

  std::string name, figure;
};

// Shows a story line by line. Each tap leads to the next line.
class DialogUI final : public SinglePanel<DialogUI> {
 public:
  static int NextChapter();  // the first chapter that the player hasn't read

  void ShowDialog(const DramaData& chapter);
  void ShowDialog(const std::vector<int32_t>& dialogIDs, const std::string& titleName);
  void Hide() override;

 private:
  void OnAllScreenBtnClick();
  void SetWriteWords(int talkID);
  void LetSpeak(const std::string& figure);

  const DramaData* dramaData = nullptr;
  int startId = 0, endId = 0;  // the first line and the last one
  int tempId = 0;              // the line on the screen
  Typewriter writer;
  // The pictures of the two who talk to each other, on the left and on the right. Either can be
  // empty.
  std::array<std::string, 2> figures;
  size_t placeOfSpeaker = 0;  // of the one who has spoken last

  Button allscreenBtn{this, "allscreenBtn", &DialogUI::OnAllScreenBtnClick};
  Label titleName{this, "zhangjieBg/Text"};
  Label pangbaiText{this, "PangbaiText"};
  Group talkPanel{this, "talkBg"};
  Label talkName{this, "talkBg/NameText"};
  Label talkText{this, "talkBg/TalkText"};
  std::array<Image, 2> talkImages{Image{this, "talkBg/TalkImage"},
                                  Image{this, "talkBg/PartnerImage"}};
  Image nextStepImage{this, "talkBg/NextImage"};
  Button skipBtn{this, "skipBtn", [this] { Hide(); }, "跳过"};
};
