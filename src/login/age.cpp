#include "login/age.h"

#include "core/Main.h"
#include "player/PlayerInfoForSocket.h"

void SetAge(const std::string& birthday) {
  const int born = std::stoi(birthday);
  const DateTime today = Main::_instance->GetGameServerTimeDateTime();
  // Written as numbers, such as 20260831, two dates differ by 10000 for each year.
  SetAge((today.year * 10000 + today.month * 100 + today.day - born) / 10000);
}

// Remembers the player's age. Minors are limited in what they may pay and when they may play.
void SetAge(int years) {
  PlayerInfoForSocket& player = *PlayerInfoForSocket::_instance;
  player.playerYear = years;
  player.ZhenShiYear = years < 8    ? PlayerYearState::No8
                       : years < 16 ? PlayerYearState::No16
                       : years < 18 ? PlayerYearState::No18
                                    : PlayerYearState::OK;
}
