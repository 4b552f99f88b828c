#pragma once

#include <string>

// The ads of the app store's SDK, for which the player gets a reward.
class AdHelper {
 public:
  static constexpr int AD_TYPE_STONE = 1, AD_TYPE_VIP = 2, AD_TYPE_GOLD = 3;

  static bool adEnable;               // whether the store has such ads
  static bool clientAutoLoginEnable;  // whether the login screen may log in by itself

  static bool IsStoneAdReady();
  static bool IsVipAdReady();
  static bool IsGoldAdReady();
  static void ShowStoneAd();
  static void ShowVipAd();
  static void ShowGoldAd();
  static void OnAdCompleted(const std::string& blockId);
};
