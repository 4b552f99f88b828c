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
  // Returns from InputCodePanel to the panel before, if the player was changing his phone number.
  static void ShowType(AccoutHandleType type);
};
