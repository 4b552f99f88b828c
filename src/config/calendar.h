#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "core/DateTime.h"

// Rows of tables about activities that are open at certain times.

namespace config {
struct RowType;
}

// Which page opens for an activity or, from LianQi on, for a task.
enum class UITransformType : int32_t {
  HeDeng,   // river lanterns
  YueGong,  // the moon palace
  XinKe,    // the daily quiz
  TianGou,  // the heavenly dogs
  LiBao,    // packs for the activity
  GouNian,  // the monthly exchange
  RenWu,    // tasks of the festival
  HongBao,  // red envelopes
  MoBai,    // worship

  LianQi,       // smelting equipment
  DanRenFuBen,  // dungeons for one player
  TiaoZhan,     // towers
  KuaiSu,       // quick fights
  QianDao,      // signing in
  DaZao,        // forging equipment
  CuiLian,      // enhancing equipment
  None
};

// An event or activity in the game's calendar.
struct HuoDongData {
  int32_t id{};
  bool bShow{};  // whether the list of activities contains it
  std::string name;
  int32_t startTime{}, endTime{};  // Unix time, or days of the month
  int32_t bOpen{};                 // 1 between two dates, 2 on some days of each month, 3 always
  UITransformType type{};
  std::string desc;
  std::vector<std::string> strParams;
  static const config::RowType rowType;
};

// One battle-pass season.
struct ZhanLingData {
  // The two shops (shopData) have the rewards of all levels: free ones, and those to pay for.
  int32_t id{}, startTime{}, endTime{}, rewardShopID01{}, rewardShopID02{};
  std::vector<int32_t> taskIDs01, taskIDs02;  // tasks for each day, and for the week
  static const config::RowType rowType;
};

// A puzzle of the temple fair: the player lights all lanterns of a grid. `stages` holds its numbers
// of rows and columns, `emptys` the places without a lantern, counted row by row from 1.
struct HuaDengData {
  int32_t id{};
  std::string name;
  std::vector<int32_t> stages, emptys;
  static const config::RowType rowType;
};

// One lantern riddle.
struct DengMiData {
  int32_t id{}, quality{};
  std::string title;
  std::array<std::string, 4> answer;
  std::vector<int32_t> items, nums;
  static const config::RowType rowType;
};

// Tells when an activity is open, in Chinese time:
//
//   if (Period(festival).IsOpen()) …
//   text.SetText("活动时间：{}", Period(*row).Days());
struct Period {
  explicit Period(int activityID);  // an activity without a row is never open
  explicit Period(const HuoDongData& activity);
  Period(const HuoDongData& activity, int unixTime);

  bool IsOpen() const { return state == State::Open; }
  int64_t SecondsLeft() const { return end.Seconds() - now.Seconds(); }
  // Both return 永久开放 (always open) for an activity without an end.
  std::string Days(std::string_view between = "到") const;  // 2026年1月5日到2026年1月10日
  std::string Hours() const;  // 2026年1月5日06:00:00-2026年1月10日05:59:59

  enum class State { Before, Open, Over } state = State::Before;
  bool hasEnd = false;  // if false, start and end aren't set
  DateTime start, end, now;
};
