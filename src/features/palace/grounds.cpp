/*
 * Picks between the player's own palace and the visited one: AreVisited() decides, and without a
 * JianZaoPanel instance the answer is the player's own. HaveName() doesn't depend on it.
 */
#include "features/palace/grounds.h"

#include "features/palace/JianZaoPanel.h"
#include "player/records/palacerecords.h"
#include "player/state/Find.h"
#include "ui/screen.h"

bool Grounds::AreVisited() {
  return JianZaoPanel::_instance && JianZaoPanel::_instance->IsVisit();
}

const PalaceInfo& Grounds::Shown() {
  return AreVisited() ? *Player().visitedPalace : *Player().palace;
}

Shared<JianZaoInfo> Grounds::Find(int id) {
  // The leading :: is needed, because a plain Find here would mean this function.
  return ::Find(Shown().JianZaoInfos, id);
}

int Grounds::MinedSince() {
  return AreVisited() ? Player().visitedPalace->JKTime : Player().JKTime;
}

std::string Grounds::AsGuest() {
  return AreVisited() ? "权限不足" : "";
}

bool Grounds::HaveName() {
  return !Player().daochangName.empty() && Player().daochangName != namelessPalace;
}
