#pragma once

// The game's parameters that the rules name, by their numbers in the table.
namespace Parameter {
enum : int {
  SpeedUpsADay = 1,
  PaidTribulations = 7,
  HelpsADay = 10,
  DrawsADay = 11,
  AppraisalsADay = 12
};
}
