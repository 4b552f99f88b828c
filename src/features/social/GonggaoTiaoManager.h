#pragma once

#include <deque>
#include <vector>

#include "protocol/welfare.h"
#include "ui/SinglePanel.h"

// Shows the server's announcements, which scroll along the top of the screen.
class GonggaoTiaoManager final : public SinglePanel<GonggaoTiaoManager> {
 public:
  using Line = GameServerMessage::TocTextInfos;

  // Shows an announcement when its turn comes. The table paoMaDengData contains the priorities.
  static void Announce(const Line& line);

  // Adds an announcement to the queue, according to its priority.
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
