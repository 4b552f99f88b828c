#pragma once

#include <deque>
#include <string>

#include "battle/CombatInfo.h"
#include "protocol/dungeon.h"
#include "ui/Rows.h"

enum class WaitShowMode { None = -1, WaitTime, ConnectServer };

// The log of the party's fights, with the newest 20 lines.
class CombatInfoTextShow final : public Component {
 public:
  static inline Ref<CombatInfoTextShow> _instance;

  static void Add(std::string text);
  // Writes a line when an attack has reached its target, or earlier if there is another line.
  static void AddAtImpact(std::string text);
  // Adds a line, such as a countdown, that replaces the previous line of the same mode.
  static void WaitShow(std::string text, WaitShowMode mode);

 private:
  void BeforeCreate() override { _instance = this; }
  void OnCreate() override;
  void OnFrame(float seconds) override;
  void OnDisable() override { WriteLate(); }
  void WriteLate();
  void Write(std::string text);

  static constexpr size_t maxChatNums = 20;

  Rows<Text> rows{this, ""};
  std::deque<std::string> lines;
  std::deque<std::string> lateLines;  // lines that wait for the impact of an attack
  float secondsUntilImpact = 0;
  WaitShowMode modeOfLastLine = WaitShowMode::None;  // A new line of this mode replaces it.
};

// Writes a line to the log and to the status bar.
void Tell(const std::string& text);
void TellWaiting(const std::string& text, WaitShowMode mode);
// Call TellBegin when the player starts a new fight, and TellInterrupted when the server starts
// one. breaksOffFight is false if the party was only looking for monsters until then.
void TellBegin(bool breaksOffFight, const std::string& text, const std::string& title);
void TellInterrupted(bool breaksOffFight, const std::string& text = {});

std::string GetOutPut(const RoundInfo& info);
std::string GetCombatCharNameColor(const RoundCharData& fighter, bool showState);
std::string WhoWon(const CombatInfo& fight);
// Returns the whole log of a fight that the server has simulated, with its rewards.
std::deque<std::string> GetRecord(const CombatInfo& fight,
                                  const Maybe<GameServerMessage::TocFightReward>& reward,
                                  const Maybe<GameServerMessage::TocFightReward>& paramReward);
