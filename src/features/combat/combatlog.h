#pragma once

#include <deque>
#include <string>

#include "battle/CombatInfo.h"
#include "protocol/dungeon.h"
#include "ui/Rows.h"

enum class WaitShowMode { None = -1, WaitTime, ConnectServer };

// The log of the party's fights, below the picture of the fight. It shows the last 20 lines.
class CombatInfoTextShow final : public Component {
 public:
  static inline Ref<CombatInfoTextShow> _instance;

  // Adds a line to the log. Does nothing if there is no log, for example before the game begins.
  static void Add(std::string text);
  // Adds a line that will change, such as a countdown. If the next line is added with the same
  // mode, it replaces this one.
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
// These functions write that the party stops what it is doing for something else. The text depends
// on whether it was looking for monsters (isSearching) or in the middle of a fight. `title` is for
// the status bar, if it needs another text. Use TellInterrupted for a fight that the server has
// started by itself.
void TellBegin(bool isSearching, const std::string& text, const std::string& title);
void TellInterrupted(bool isSearching, const std::string& text = {});

// Returns the log line for one step of a fight, or an empty text if the step isn't told in the log.
std::string GetOutPut(const RoundInfo& info);
std::string GetCombatCharNameColor(const RoundCharData& fighter, bool showState);
// Returns a line that names the winner of a fight between other players.
std::string WhoWon(const CombatInfo& fight);
// Returns the whole log of a fight that the server has simulated, with its rewards.
std::deque<std::string> GetRecord(const CombatInfo& fight,
                                  const Maybe<GameServerMessage::TocFightReward>& reward,
                                  const Maybe<GameServerMessage::TocFightReward>& paramReward);
