#pragma once

#include <deque>
#include <vector>

#include "protocol/welfare.h"
#include "ui/SinglePanel.h"

// Announcements of the server, which run across the status bar one after the other.
class GonggaoTiaoManager final : public SinglePanel<GonggaoTiaoManager> {
 public:
  using Line = GameServerMessage::TocTextInfos;

  // Adds a line by its priority in the table. Does nothing before the player is in the game.
  static void Announce(const Line& line);

  void Add(const Line& line);                     // adds a line before those of lower priority
  void CloseServerShow(const std::string& word);  // shows a text next, before all others
  void Show(const std::string& word);             // shows a text after those that are ready

 private:
  using Panel::Show;
  void OnCreate() override;
  void OnFrame(float seconds) override;
  void ResetShow();
  void OnCloseBtnClick();

  Group frame{this, "view"};
  Label showText{this, "view/showText"};
  Button closeBtn{this, "closeBtn", &GonggaoTiaoManager::OnCloseBtnClick};

  std::vector<Line> textInfoList;   // lines that wait
  std::deque<std::string> strList;  // texts that are ready; the first one is running
};
