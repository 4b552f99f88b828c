#pragma once

#include <deque>
#include <vector>

#include "protocol/welfare.h"
#include "ui/SinglePanel.h"

// Shows the server's announcements, which scroll along the top of the screen.
class GonggaoTiaoManager final : public SinglePanel<GonggaoTiaoManager> {
 public:
  using Line = GameServerMessage::TocTextInfos;

  // Shows an announcement. A warning that the server is about to close comes before all others.
  static void Announce(const Line& line);

  // Call Announce instead of these functions, because it knows which announcements are urgent.
  void Add(const Line& line);
  void CloseServerShow(const std::string& word);
  void Show(const std::string& word);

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
