/*
 * Converts accounts to and from JSON, and answers requests to an app store's SDK without having
 * one. Init and Logout report success, while Login, Exit and Share report that they are
 * unrealized. These answers arrive inside the call itself, and are lost if no listener is set
 * beforehand.
 */
#include "core/ChannelSDK.h"

#include <nlohmann/json.hpp>

std::string SDKUser::ToJson() const {
  // Ordered, so the fields are written in this order instead of being sorted by name.
  const nlohmann::ordered_json user{
      {"userName", userName},   {"password", password}, {"gender", gender}, {"uid", uid},
      {"token", token},         {"extras", extras},     {"midUid", midUid}, {"midToken", midToken},
      {"midExtras", midExtras}, {"sdkType", sdkType}};
  // Invalid UTF-8 in a field becomes a replacement character, where the default would throw.
  return user.dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
}

// Reads an account from a JSON text. Values that are missing there stay empty or 0.
SDKUser SDKUser::FromJson(std::string_view text) {
  const auto user = nlohmann::json::parse(text);
  // The default covers only a missing key: a value of another type, even null, throws.
  const auto read = [&](const char* name) { return user.value(name, std::string()); };
  return {.userName = read("userName"),
          .password = read("password"),
          .gender = user.value("gender", 0),
          .uid = read("uid"),
          .token = read("token"),
          .extras = read("extras"),
          .midUid = read("midUid"),
          .midToken = read("midToken"),
          .midExtras = read("midExtras"),
          .sdkType = user.value("sdkType", 0)};
}

namespace ChannelSDK {

void Init() {
  if (listener) listener->OnSDKInitSuccess();
}

void Login(int) {
  if (listener) listener->OnSDKLoginUnrealized();
}

void Logout() {
  if (listener) listener->OnSDKLogoutSuccess();
}

void Exit() {
  if (listener) listener->OnSDKExitUnrealized();
}

void Share(const std::string&) {
  if (listener) listener->OnSDKShareUnrealized();
}

void ShowWxQrCode(const std::string&, const std::string&, const std::string&, const std::string&) {
  // The 1 means not supported, and the key tells which request this answers.
  if (listener) listener->OnCustomCallback(1, "onGetWxQrCode", "");
}

void SubmitRole(const SDKRole&, int) {}

void ConfirmPermissions() {}

bool JoinGroup(const std::string&, const std::string&) {
  return false;
}

bool CallBool(std::string_view, std::string_view) {
  return false;
}

int CallInt(std::string_view, std::string_view) {
  return 0;
}

}  // namespace ChannelSDK
