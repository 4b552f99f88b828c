#pragma once

#include <string>

#include "config/NetManager.h"

// Requests to the account service about SMS codes and real names.
class SMSSendPanel {
 public:
  static void OnSendBtnClick(const std::string& cellularphone, AccoutHandleType type,
                             Callback<> errCall);
  static void OnSureBtnClick(const std::string& code, const std::string& mobile,
                             AccoutHandleType type);
  static void OnSendBtnClick(const std::string& IdentityName, std::string IdentityID);
  // Call this when the player closes the panel for the SMS code. If he was changing his phone
  // number (ChangedBind), it opens the previous panel again. Otherwise it does nothing.
  static void ShowType(AccoutHandleType type);
};
