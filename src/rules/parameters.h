#pragma once

// The parameters of the game that the code knows, by their ids in the table gameparam.
namespace Parameter {
enum : int {
  SpeedUpsADay = 1,
  PaidTribulations = 7,
  HelpsADay = 10,
  DrawsADay = 11,
  AppraisalsADay = 12
};
}
