#pragma once

#include <deque>
#include <vector>

#include "protocol/welfare.h"
#include "ui/OlderPanel.h"

// What the server announces runs across the status bar, one after the other.
class GonggaoTiaoManager final : public OlderPanel<GonggaoTiaoManager> {
 public:
  using Line = GameServerMessage::TocTextInfos;

  // By its priority in the table. Nothing happens while there is no game to show it in.
  static void Announce(const Line& line);

  void Add(const Line& line);                     // before those of lower priority
  void CloseServerShow(const std::string& word);  // next, whatever waits
  void Show(const std::string& word);             // last

 private:
  using Panel::Show;
  void OnCreate() override;
  void OnFrame(float seconds) override;
  void ResetShow();
  void OnCloseBtnClick();

  Group frame{this, "view"};
  Label showText{this, "view/showText"};
  Button closeBtn{this, "closeBtn", &GonggaoTiaoManager::OnCloseBtnClick};

  std::vector<Line> textInfoList;   // not rendered yet
  std::deque<std::string> strList;  // the first one is on its way
};
