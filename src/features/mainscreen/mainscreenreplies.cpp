// What the server answers to the system menu and to the guide.

#include "config/csvmanager.h"
#include "config/guide.h"
#include "config/item.h"
#include "core/MessageManger.h"
#include "core/WaitServerDataRet.h"
#include "engine/Log.h"
#include "engine/Stage.h"
#include "features/guide/YinDaoDramaManagers.h"
#include "features/guide/YinDaoManager.h"
#include "features/mainscreen/MenuPanel.h"
#include "net/LogicModel.h"
#include "player/PlayerInfoForSocket.h"
#include "player/records/MailData.h"
#include "protocol/arts.h"
#include "protocol/bag.h"
#include "protocol/castle.h"
#include "protocol/dungeon.h"
#include "protocol/task.h"
#include "protocol/treasure.h"
#include "protocol/welfare.h"
#include "ui/MyLauncher.h"

namespace GameServerMessage {

void LogicModel::STocExitGame(const TocExitGame& reply) {
  if (reply.errCode == 0) ZhuXiao();
}

// The character is gone; the next start makes another one.
void LogicModel::STocQingHaoChongLai(const TocQingHaoChongLai& reply) {
  if (!reply.bSuccess) return WaitServerDataRet::ForceHide();
  WaitServerDataRet::Show();
  Stage::Get().Quit();
}

// The guide's step is done: what waited for it opens, and the next one begins.
void LogicModel::STocFinishYinDao(const TocFinishYinDao& reply) {
  const auto& done = PlayerInfoForSocket::_instance->stepBtrue();
  const auto state = done.find(reply.id);
  if (state == done.end()) return;
  state->second->bTrue = true;
  ButtonJiHuoManager::DeblockIng(ButtonJiHuoManager::GuideDone, reply.id);
  if (auto& guides = YinDaoDramaManagers::_instance) guides->InitYinDaoClick(reply.id);
}

// --- Mail of the game masters ---

Request LogicModel::CTosGMAddMail(bool bIsAll, const std::string& title, const std::string& content,
                                  std::vector<ItemInfo> itemInfoList,
                                  std::vector<int32_t> listActorIDs, int time) {
  constexpr int tenYears = 10 * 365 * 86400;
  if (time < 0 || time > tenYears) {
    Log::Error("输入的邮件有效期有误 不能大于10年！！！ time:{}", time);
    return Request(nullptr);
  }
  return Send(TosGMAddMail{.IsSendAllOnline = bIsAll,
                           .actorIDs = std::move(listActorIDs),
                           .info = MailInfo{.state = VQMAILSTATETYPE_UNREAD,
                                            .title = title,
                                            .content = content,
                                            .items = std::move(itemInfoList),
                                            .invalidTime = time}});
}

void LogicModel::STocGMAddMail(const TocGMAddMail& reply) {
  MessageManger::Show(reply.issuccess ? "邮件发送成功" : "邮件发送失败");
  WaitServerDataRet::ForceHide();
}

void LogicModel::STocDelServerMail(const TocDelServerMail& reply) {
  if (!reply.bSuccess) return;
  MessageManger::Show("邮件删除成功！");
  CTosGetServerMail();
}

// --- What game masters do ---

void LogicModel::STocGM(const TocGM& reply) {
  switch (reply.opType) {
    case VQGMOPTYPE_TODAYCHONGZHI:
      MessageManger::Show("刷新成功");
      break;
    case VQGMOPTYPE_QUERYONLINE:
      if (!reply.backDatas.empty()) Log::Error("当前在线：{}", reply.backDatas[0]);
      break;
    case VQGMOPTYPE_FORBID:
      MessageManger::Show("操作成功");
      break;
    case VQGMOPTYPE_ZHUANYIPAY:
    case VQGMOPTYPE_MENPAIGONGGAO:
      MessageManger::Show("设置成功");
      break;
    default:
      break;
  }
  for (const ItemInfo& item : reply.items)
    if (const Inventory* row = CsvManager::_instance->inventory.Find(item.id))
      MessageManger::Show(fmt::format("{}+{}", row->name, item.count));
  WaitServerDataRet::ForceHide();
}

}  // namespace GameServerMessage
