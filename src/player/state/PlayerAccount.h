#pragma once

#include <string>

// The account owner's age: unknown (No), below 8, 16 or 18, or adult (OK).
enum class PlayerYearState { No, No8, No16, No18, OK };

// The data of the player's account. It stays the same when he logs in with another character.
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
