#pragma once

#include <string>

// Shows video ads through the app store's SDK and rewards the player for watching.
class AdHelper {
 public:
  static constexpr int AD_TYPE_STONE = 1, AD_TYPE_VIP = 2, AD_TYPE_GOLD = 3;

  static bool adEnable;               // whether the store has such ads
  static bool clientAutoLoginEnable;  // false: the store's SDK chooses the account

  static bool IsStoneAdReady();
  static bool IsVipAdReady();
  static bool IsGoldAdReady();
  static void ShowStoneAd();
  static void ShowVipAd();
  static void ShowGoldAd();
  static void OnAdCompleted(const std::string& blockId);
};
