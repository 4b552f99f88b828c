/*
 * Turns server replies about unwatched fights into text and shows one report at a time; those that
 * come meanwhile wait for Hide.
 */
#pragma once

#include <deque>
#include <string>

#include "ui/SinglePanel.h"

namespace GameServerMessage {
struct TocFightSaoDangFuBen;
struct TocLeaveReward;
struct TocQuickFight;
}  // namespace GameServerMessage

// Shows the rewards of fights that the player hasn't watched, for example while offline.
class LixianPanel final : public SinglePanel<LixianPanel> {
 public:
  using SinglePanel::Show;
  // Drops the reply, rather than queueing it, while CanvasYinDao is shown.
  void Show(const GameServerMessage::TocLeaveReward& reply);
  void Show(const GameServerMessage::TocQuickFight& reply);
  void SaodangShow(const GameServerMessage::TocFightSaoDangFuBen& reply);
  static std::string GetQuickFightStr(const GameServerMessage::TocQuickFight& reply);
  static std::string GetSweepStr(const GameServerMessage::TocFightSaoDangFuBen& reply);
  // Closes the panel before it shows the oldest waiting report, because Show would only queue that
  // again while the panel is open.
  void Hide() override;

 private:
  struct Report {
    std::string title, text;
  };
  void Show(Report report);

  Label titleName{this, "title"};
  Group scrollView{this, "view"};
  Label outPut{this, "view/text"};
  Button sureBtn{this, "sureBtn", [this] { Hide(); }, "确定"};

  std::deque<Report> unreadReports;
};
