#include "features/quests/DialogUI.h"

#include "config/story.h"
#include "engine/Text.h"
#include "features/cultivation/Portrait.h"
#include "ui/screen.h"

Speaker::Speaker(const DialogData& line) : name(line.name), figure("figure " + line.name) {
  if (name != "player") return;
  name = PlainText(Player().playerName);
  figure = Portrait::OfPlayer();
}

// Returns the id of the chapter that the player can read next.
int DialogUI::NextChapter() {
  constexpr int first = 1001;
  const int chapter = Player().dramaId ? Player().dramaId : first;
  // Until the server has replied to TosFinishDrama, dramaId is the chapter that he has just read.
  const bool hasReadIt = Model().Awaits<GameServerMessage::TosFinishDrama>();
  const DramaData* row = hasReadIt ? Tables().dramaData.Find(chapter) : nullptr;
  return row && row->nextDramaid ? row->nextDramaid : chapter;
}

void DialogUI::ShowDialog(const DramaData& chapter) {
  dramaData = &chapter;
  ShowDialog(chapter.talkIDs, chapter.name);
}

// Shows a conversation. `dialogIDs` has the ids of its first and its last line, or of its only one.
void DialogUI::ShowDialog(const std::vector<int32_t>& dialogIDs, const std::string& title) {
  startId = dialogIDs.empty() ? 0 : dialogIDs[0];
  endId = dialogIDs.size() == 2 ? dialogIDs[1] : startId;
  titleName.SetText(title);
  figures = {};
  placeOfSpeaker = 0;
  // The player can skip a conversation, but not a chapter that he reads for the first time.
  const bool isNewChapter = dramaData && dramaData->dramaID >= Player().dramaId;
  skipBtn.SetActive(!isNewChapter);
  Show();
  SetWriteWords(startId);
}

// Shows who speaks now. The one to whom he talks stays before him, in the shade. A third person
// takes the place of the one who has been silent for longer.
void DialogUI::LetSpeak(const std::string& figure) {
  const auto known = std::ranges::find(figures, figure);
  if (known != figures.end())
    placeOfSpeaker = static_cast<size_t>(known - figures.begin());
  else if (!figures[placeOfSpeaker].empty())
    placeOfSpeaker = 1 - placeOfSpeaker;
  figures[placeOfSpeaker] = figure;
  for (size_t place = 0; place < figures.size(); ++place) {
    constexpr Color light = Rgb(0xffffff), shade = Rgb(0x857f88);
    talkImages[place].SetActive(!figures[place].empty());
    if (figures[place].empty()) continue;
    talkImages[place].SetPicture(figures[place]);
    talkImages[place].SetColor(place == placeOfSpeaker ? light : shade);
  }
}

// Writes a line of the conversation, letter by letter, below a picture of its speaker.
void DialogUI::SetWriteWords(int talkID) {
  tempId = talkID;
  constexpr int emptyLine = 1000402;  // shown in place of a line that the table doesn't have
  const DialogData* found = Tables().dialogData.Find(talkID);
  const DialogData& line = found ? *found : Tables().dialogData[emptyLine];
  const bool isSpoken = line.type == 0;  // and not told by the narrator
  talkPanel.SetActive(isSpoken);
  pangbaiText.SetActive(!isSpoken);
  const Speaker speaker(line);
  talkName.SetText(speaker.name);
  const bool isSpeakerVisible = line.spriteName != "0";
  if (isSpoken) LetSpeak(isSpeakerVisible ? speaker.figure : "");
  nextStepImage.SetActive(false);
  writer.EnterTypeWriter(isSpoken ? talkText : pangbaiText, line.WordsTo(Player().playerName),
                         {this, [this] { nextStepImage.SetActive(true); }});
}

// A tap shows the rest of the line that is being typed, or else the next line.
void DialogUI::OnAllScreenBtnClick() {
  // A dialog of a single line closes at the first tap, even while its text is still being typed.
  const bool isAlone = startId >= endId;
  if (writer.IsTyping() && !isAlone) return writer.Finish();
  if (tempId >= endId) return Hide();
  SetWriteWords(tempId + 1);
}

// If the player has read a new chapter, tells the server, which then unlocks the next one.
void DialogUI::Hide() {
  const DramaData* read = std::exchange(dramaData, nullptr);
  writer.LeaveTypeWriter();
  if (read && IsShown() && read->dramaID >= Player().dramaId)
    Model().CTosFinishDrama(read->dramaID).InBackground();
  SinglePanel::Hide();
}
