#pragma once

#include <deque>
#include <string>

#include "battle/CombatInfo.h"
#include "protocol/dungeon.h"
#include "ui/Rows.h"

enum class WaitShowMode { None = -1, WaitTime, ConnectServer };

// The last lines of the adventure's story.
class CombatInfoTextShow final : public Component {
 public:
  static inline Ref<CombatInfoTextShow> _instance;

  // Does nothing while there is no log.
  static void Add(std::string text);
  // Writes a line that the next one of its kind replaces, as long as no other line comes between.
  static void WaitShow(std::string text, WaitShowMode mode);

 private:
  void BeforeCreate() override { _instance = this; }
  void Write(std::string text);

  static constexpr size_t maxChatNums = 20;

  Rows<Text> rows{this, ""};
  std::deque<std::string> lines;
  WaitShowMode waiting = WaitShowMode::None;
};

// Writes a line to the log and to the status bar.
void Tell(const std::string& text);
void TellWaiting(const std::string& text, WaitShowMode mode);
// Tells that the party sets out for something else, in the middle of a fight or while it looks for
// one. The status bar may use other words. TellInterrupted is for what the server began.
void TellBegin(bool isSearching, const std::string& text, const std::string& title);
void TellInterrupted(bool isSearching, const std::string& text = {});

// The line for a step of a fight; empty when there is nothing to tell.
std::string GetOutPut(const RoundInfo& info);
std::string GetCombatCharNameColor(const RoundCharData& fighter, bool showState);
// Names the winner of a fight between others.
std::string WhoWon(const CombatInfo& fight);
// The whole story of a fight that the server computed, with all that it gave.
std::deque<std::string> GetRecord(const CombatInfo& fight,
                                  const Maybe<GameServerMessage::TocFightReward>& reward,
                                  const Maybe<GameServerMessage::TocFightReward>& paramReward);
