/*
 * Registers the component as the receiver of ChannelSDK's events when it is created, and turns
 * them into messages, login steps and rewards.
 */
#pragma once

#include "core/ChannelSDK.h"
#include "engine/Component.h"

// Handles what the app store's SDK reports, such as a successful login.
class GameSDKListener final : public Component, public SDKListener {
 public:
  static inline Ref<GameSDKListener> _instance;

  void OnSDKInitSuccess() override;
  void OnSDKInitFailed(const std::string& error) override;
  void OnSDKLoginSuccess(const SDKUser& user) override;
  void OnSDKLoginFailed(const std::string& error) override;
  void OnSDKExitSuccess() override;
  void OnSDKShareSuccess() override;
  void OnSDKShareFailed(const std::string& error) override;
  void OnSDKShareCancel() override;
  void OnSDKShareUnrealized() override;
  void OnCustomCallback(int ret, const std::string& key, const std::string& value) override;

 protected:
  void BeforeCreate() override;
  // Clears ChannelSDK::listener only if it is still this object, so a listener that has replaced
  // it stays registered.
  void OnDestroyed() override;

 private:
  void OnAuthWxQrCode(int ret, const std::string& value);

  // Set by the first successful start and never reset. A failed start leaves it false, so a retry
  // can still succeed.
  bool isReady = false;
};
