#pragma once

#include "ui/OlderPanel.h"

namespace GameServerMessage {
struct TocFightSaoDangFuBen;
struct TocLeaveReward;
struct TocQuickFight;
}  // namespace GameServerMessage

// Tells what fights gave that nobody watched: while the player was away, two hours at once, or a
// dungeon that he swept.
class LixianPanel final : public OlderPanel<LixianPanel> {
 public:
  using OlderPanel::Show;
  void Show(const GameServerMessage::TocLeaveReward& l);
  void Show(const GameServerMessage::TocQuickFight& l);
  void SaodangShow(const GameServerMessage::TocFightSaoDangFuBen& l);
  static std::string GetQuickFightStr(const GameServerMessage::TocQuickFight& l);
  static std::string GetSweepStr(const GameServerMessage::TocFightSaoDangFuBen& l);

 private:
  void Show(const std::string& title, std::string text);

  Label titleName{this, "title"};
  Group scrollView{this, "view"};
  Label outPut{this, "view/text"};
  Button sureBtn{this, "sureBtn", [this] { Hide(); }, "确定"};
};
