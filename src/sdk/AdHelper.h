#pragma once

#include <string>

// Rewarded ads of the store's SDK, and what depends on the store.
class AdHelper {
 public:
  static constexpr int AD_TYPE_STONE = 1, AD_TYPE_VIP = 2, AD_TYPE_GOLD = 3;

  static bool adEnable;               // such ads are offered
  static bool clientAutoLoginEnable;  // the login screen logs in by itself

  static bool IsStoneAdReady();
  static bool IsVipAdReady();
  static bool IsGoldAdReady();
  static void ShowStoneAd();
  static void ShowVipAd();
  static void ShowGoldAd();
  static void OnAdCompleted(const std::string& blockId);
};
