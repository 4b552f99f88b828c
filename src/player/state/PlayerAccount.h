#pragma once

#include <string>

// The age of the account's holder, from the real-name check.
enum class PlayerYearState { No, No8, No16, No18, OK };

// What the account's login gave. It outlives a change of the role.
struct PlayerAccount {
  std::string acc, pwd;     // as the login server repeats them; never written to a file
  std::string mtKey, sKey;  // the keys of this session
  int platMainID = 0;       // the user id at the account service
  int userID = 0;           // and at the game server
  bool bShiMing = false;    // the real name is verified
  bool reShiMing = false;   // and has to be verified again
  PlayerYearState ZhenShiYear = PlayerYearState::No;
  int playerYear = 0;       // the holder's age
  int PlayerDayTime = 0;    // seconds played today, for the play-time limit of minors
  std::string iphone;       // the phone bound to the account
  bool bFirstShow = false;  // the notice of the login was shown in this run
};
