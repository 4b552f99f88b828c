#pragma once

#include <string>

// The age group of the account's owner: below 8, 16 or 18, or adult. No means that his age isn't
// known.
enum class PlayerYearState { No, No8, No16, No18, OK };

// The data of the account that is logged in. It stays when the player changes his role.
struct PlayerAccount {
  std::string acc, pwd;     // as returned by the login server; never written to a file
  std::string mtKey, sKey;  // the keys of this session
  int platMainID = 0;       // the user id at the account service
  int userID = 0;           // the user id at the game server
  bool bShiMing = false;    // the real name is verified
  bool reShiMing = false;   // the real name has to be verified again
  PlayerYearState ZhenShiYear = PlayerYearState::No;
  int playerYear = 0;       // the holder's age
  int PlayerDayTime = 0;    // seconds played today, for the play-time limit of minors
  std::string iphone;       // the phone bound to the account
  bool bFirstShow = false;  // a notice was shown since this account logged in
};
