#pragma once

#include <span>

#include "engine/Geometry.h"

// How a fighter is seen at one moment.
struct Pose {
  Vec2 place;      // from where he usually stands
  float lean = 0;  // forwards, in degrees
  float scale = 1;
  float heightInAir = 0;  // how high his feet are above the ground
};

// The way of a fighter from one pose to another, and usually back to his place. Without any stops,
// he stands still.
struct FighterMovement {
  // After `time` seconds, he has gone this part of the way, and leans forwards by these degrees.
  struct Stop {
    float time, partOfWay, lean;
  };

  Pose startPose;               // when it begins
  std::span<const Stop> stops;  // of a constant
  Pose farthestPose;            // at the end of the way, but the stops say how he leans there
  float leanFactor = 1;         // by which the lean at all stops is multiplied
  bool isArrival = false;       // He comes to his place from elsewhere.
  bool givesWay = false;        // to somebody else's blow
  float age = 0;                // in seconds

  bool IsOver() const { return stops.empty() || age >= stops.back().time; }
  Pose PoseAt(const Stop& stop) const;
  Pose Now() const;
};
