#pragma once

#include <string>

#include "config/NetManager.h"

// Sends requests for a code by SMS, for checking the code, and for checking a real name.
class SMSSendPanel {
 public:
  // Requests a code for this phone. errCall is called if no code was sent.
  static void OnSendBtnClick(const std::string& cellularphone, AccoutHandleType type,
                             Callback<> errCall);
  static void OnSureBtnClick(const std::string& code, const std::string& mobile,
                             AccoutHandleType type);
  // Sends the player's real name and his identity number to be checked.
  static void OnSendBtnClick(const std::string& IdentityName, std::string IdentityID);
  // Opens the form again that has requested the SMS code.
  static void ShowType(AccoutHandleType type);
};
