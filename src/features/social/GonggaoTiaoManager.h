#pragma once

#include <deque>
#include <vector>

#include "protocol/welfare.h"
#include "ui/SinglePanel.h"

// Shows announcements of the server. They scroll along the top of the screen, one after the other.
class GonggaoTiaoManager final : public SinglePanel<GonggaoTiaoManager> {
 public:
  using Line = GameServerMessage::TocTextInfos;

  // Shows an announcement when its turn comes. Urgent ones come earlier, according to their
  // priority in the table paoMaDengData. Does nothing until the player has entered the game.
  static void Announce(const Line& line);

  // Puts an announcement into the queue. If others there have a lower priority, it goes in front of
  // the last one of them. If not, it goes to the end.
  void Add(const Line& line);
  void CloseServerShow(const std::string& word);  // shows a text as the next one
  void Show(const std::string& word);             // shows a text after those in strList

 private:
  using Panel::Show;
  void OnCreate() override;
  void OnFrame(float seconds) override;
  void ResetShow();
  void OnCloseBtnClick();

  Group frame{this, "view"};
  Label showText{this, "view/showText"};
  Button closeBtn{this, "closeBtn", &GonggaoTiaoManager::OnCloseBtnClick};

  std::vector<Line> textInfoList;   // announcements that wait
  std::deque<std::string> strList;  // the texts that are shown next; the first one is scrolling now
};
