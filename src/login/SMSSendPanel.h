#pragma once

#include <string>

#include "config/NetManager.h"

// Has codes sent by SMS and checks them, and checks who somebody is. It has no widgets.
class SMSSendPanel {
 public:
  // errCall hears that no code was sent.
  static void OnSendBtnClick(const std::string& cellularphone, AccoutHandleType type,
                             Callback<> errCall);
  static void OnSureBtnClick(const std::string& code, const std::string& mobile,
                             AccoutHandleType type);
  // The real-name check.
  static void OnSendBtnClick(const std::string& IdentityName, std::string IdentityID);
  // Back to the form that asked for the code.
  static void ShowType(AccoutHandleType type);
};
