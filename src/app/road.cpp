#include "app/road.h"

#include "engine/Walk.h"

bool GoMainRoad(Walk& walk) {
  return walk.Rest(1) && walk.Save("01-start");
}
