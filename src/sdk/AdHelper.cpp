#include "sdk/AdHelper.h"

#include <charconv>

#include "core/ChannelSDK.h"
#include "net/LogicModel.h"

// On phones only some stores have ads, and only some let the game log in by itself.
bool AdHelper::adEnable = false;
bool AdHelper::clientAutoLoginEnable = true;

bool AdHelper::IsStoneAdReady() {
  return ChannelSDK::CallBool("isAdReady", "1");
}

void AdHelper::ShowStoneAd() {
  ChannelSDK::CallBool("showAd", "1");
}

void AdHelper::OnAdCompleted(const std::string& blockId) {
  int type = 0;
  std::from_chars(blockId.data(), blockId.data() + blockId.size(), type);
  if (type == AD_TYPE_STONE && LogicModel::Instance)
    LogicModel::Instance->CTosRewardViewMediaTimes();
}
