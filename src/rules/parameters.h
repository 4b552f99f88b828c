#pragma once

// Ids of rows in the table gameparam, such as the number of draws a day.
namespace Parameter {
enum : int {
  SpeedUpsADay = 1,
  PaidTribulations = 7,
  HelpsADay = 10,
  DrawsADay = 11,
  AppraisalsADay = 12
};
}
