#pragma once

// Ids of rows in the table gameparam. For example, the row DrawsADay says how often a player can
// draw in the lottery each day.
namespace Parameter {
enum : int {
  SpeedUpsADay = 1,
  PaidTribulations = 7,
  HelpsADay = 10,
  DrawsADay = 11,
  AppraisalsADay = 12,
  SeedShops = 13
};
}
