#include "sdk/playersgroup.h"

#include "config/NetManager.h"
#include "core/Bootstrap.h"
#include "core/ChannelSDK.h"
#include "core/MessageManger.h"
#include "engine/Device.h"
#include "sdk/GmInf.h"

bool HasPlayersGroup() {
  return !Bootstrap::bZelphu || Zelph::GmInf::showJoinQQ();
}

// Opens the players' QQ group. If the device can't do that, copies the group's number.
void JoinPlayersGroup() {
  // The publisher's own build (bZelphu) has another group, whose number the client doesn't know.
  if (Bootstrap::bZelphu) return Zelph::GmInf::joinQQ();
  const NetManager& service = *NetManager::_instance;
  const std::string& key = Bootstrap::isIphone ? service.iosqqKey : service.qqKey;
  if (ChannelSDK::JoinGroup(key, service.qqUIN)) return MessageManger::Show("加入成功！");
  Device::CopyText(service.qqUIN);
  MessageManger::Show("加入失败，群号" + service.qqUIN + "已复制");
}
