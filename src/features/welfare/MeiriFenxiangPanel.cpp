#include <nlohmann/json.hpp>

#include "config/itemnames.h"
#include "config/menpai.h"
#include "core/ChannelSDK.h"
#include "core/MessageManger.h"
#include "engine/Device.h"
#include "features/welfare/chests.h"
#include "features/welfare/welfare.h"
#include "net/AppConst.h"
#include "player/terms.h"
#include "protocol/arts.h"
#include "protocol/friends.h"
#include "rules/sharing.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

namespace {

// The game's address in the app store. It has to be set for each build.
const std::string storePage = "http://127.0.0.1:4002/game";

// The panel where the player shares a text about his character with friends.
class MeiriFenxiangPanel final : public SinglePanel<MeiriFenxiangPanel> {
 public:
  void UpdateShow() override {
    title.SetText(GetFenxiangTitle());
    content.SetText(GetFenxiangContent());
    hint.SetText("每日首次分享可得{}", GiftText(forSharing));
  }

 private:
  static std::string GetFenxiangTitle() {
    return fmt::format("我已经修真{}年了", YearsOfCultivation());
  }
  static std::string GetFenxiangContent();
  static void Share(int sdkType, int shareType);

  Label title{this, "card/title"};
  Label content{this, "card/content"};
  Label hint{this, "hint"};
  Button weichatBtn{this, "GameObject/weichatBtn",
                    [] { Share(AppConst::SDK_TYPE_WX, AppConst::SHARE_TYPE_USER); }, "微信好友"};
  Button qqBtn{this, "GameObject/qqBtn",
               [] { Share(AppConst::SDK_TYPE_QQ, AppConst::SHARE_TYPE_USER); }, "QQ好友"};
  Button pengyouquanBtn{this, "GameObject/pengyouquanBtn",
                        [] { Share(AppConst::SDK_TYPE_WX, AppConst::SHARE_TYPE_ZONE); }, "朋友圈"};
  Button qzoneBtn{this, "GameObject/qzoneBtn",
                  [] { Share(AppConst::SDK_TYPE_QQ, AppConst::SHARE_TYPE_ZONE); }, "QQ空间"};
};

std::string MeiriFenxiangPanel::GetFenxiangContent() {
  const MenpaiData* sect =
      Player().menpaiId > 0 ? Tables().menpaiData.Find(Player().menpaiId) : nullptr;
  return fmt::format(
      "\n我是{}，{}修士。\n{}", Player().playerName, ToolManager::RealmName(Player().jingjieLevel),
      sect ? "我来自" + sect->name + "。" : "我是一个散修，漂泊四方，我在澜汐纪里寂静无声。");
}

// Opens another app to recommend the game there. The numbers select the app and the place in it.
void MeiriFenxiangPanel::Share(int sdkType, int shareType) {
  // In an app that doesn't take the text, the player can paste it.
  Device::CopyText(GetFenxiangTitle() + GetFenxiangContent() + "\n" + storePage);
  const nlohmann::json post{{"sdkType", sdkType},
                            {"shareType", shareType},
                            {"title", GetFenxiangTitle()},
                            {"summary", GetFenxiangContent()},
                            {"targetUrl", storePage}};
  ChannelSDK::Share(post.dump());
}

}  // namespace

void LogicModel::STocRewardShare(const TocRewardShare& reply) {
  for (const auto& item : reply.items) MessageManger::Show(ItemName(item.id, item.count));
  MessageManger::Show("获得每日分享奖励！");
}

void LogicModel::STocRewardViewMedia(const TocRewardViewMedia& reply) {
  if (reply.bSuccess) MessageManger::Show("观看视频成功，奖励已发送到邮箱！");
}

void RegisterShare() {
  MyLauncher::Add<MeiriFenxiangPanel>("MeiriFenxiangPanel", "每日分享");
}
