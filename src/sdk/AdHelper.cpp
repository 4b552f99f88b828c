#include "sdk/AdHelper.h"

#include "core/ChannelSDK.h"
#include "core/typed.h"
#include "net/LogicModel.h"

// These are for the desktop. A phone's store decides about both.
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
