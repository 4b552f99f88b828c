#include "sdk/AdHelper.h"

#include "core/ChannelSDK.h"
#include "core/typed.h"
#include "net/LogicModel.h"

// The values for the desktop. On a phone both depend on the app store.
bool AdHelper::adEnable = false;
bool AdHelper::clientAutoLoginEnable = true;

bool AdHelper::IsStoneAdReady() {
  return ChannelSDK::CallBool("isAdReady", "1");
}

void AdHelper::ShowStoneAd() {
  ChannelSDK::CallBool("showAd", "1");
}

void AdHelper::OnAdCompleted(const std::string& blockId) {
  if (ReadWhole(blockId) == AD_TYPE_STONE && LogicModel::Instance)
    LogicModel::Instance->CTosRewardViewMediaTimes();
}
