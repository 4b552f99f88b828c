#pragma once

#include <string>

#include "config/NetManager.h"

// Has codes sent by SMS, has them checked, and has real names checked. It has no widgets.
class SMSSendPanel {
 public:
  // errCall is called when no code was sent.
  static void OnSendBtnClick(const std::string& cellularphone, AccoutHandleType type,
                             Callback<> errCall);
  static void OnSureBtnClick(const std::string& code, const std::string& mobile,
                             AccoutHandleType type);
  // Asks for the real-name check.
  static void OnSendBtnClick(const std::string& IdentityName, std::string IdentityID);
  // Leads back to the form that asked for the code.
  static void ShowType(AccoutHandleType type);
};
