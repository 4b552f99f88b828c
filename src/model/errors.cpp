#include <map>

#include "config/csvmanager.h"
#include "config/interface.h"
#include "core/Main.h"
#include "core/MessageManger.h"
#include "core/Notifier.h"
#include "core/WaitServerDataRet.h"
#include "engine/Log.h"
#include "net/LogicModel.h"
#include "net/NetRunTime.h"
#include "player/PlayerInfoForSocket.h"
#include "protocol/bag.h"
#include "ui/SureDialoguePanel.h"
#include "ui/TipsTanKuangPanel.h"
#include "ui/shared.h"

namespace {

constexpr int failed = 1, loginIsInvalid = 5, bagIsFull = 1013, noSuchDungeon = 1066,
              bookIsStudied = 1536, friendIsGone = 1612;

// Ends the connection, because the server would refuse all further requests of an invalid login.
void EndInvalidLogin() {
  Main::_instance->bstarttimer_reconnet = false;
  LogicModel::Instance->SetLoginGameStatus(false);
  Varne::NetRunTime::Inst->StopServerConnect();
  constexpr auto withPlainButton = TipsShowMethod::BanbenHaoGuoDi;  // it only closes the message
  TipsTanKuangPanel::Show(withPlainButton, "登陆失效", "你当前的登陆失效了，请注销后重新登陆！");
  WaitServerDataRet::Hide();
}

// What the client does after certain error codes, besides showing their texts.
std::map<int, std::function<void()>> errorEffects{{loginIsInvalid, EndInvalidLogin},
                                                  {bagIsFull, WaitServerDataRet::Hide},
                                                  {noSuchDungeon, WaitServerDataRet::ForceHide},
                                                  {bookIsStudied, WaitServerDataRet::ForceHide}};

void OfferToRemoveFriend(int id) {
  SureDialoguePanel::Show("解除好友",
                          "该玩家已经清号，且没有创建角色，无法查询他的信息，是否删除该好友？",
                          "JieChuHaoyou", {.parama = id});
}

}  // namespace

void LogicModel::OnErrCode(int code, std::function<void()> effect) {
  errorEffects[code] = std::move(effect);
}

// The server has refused a request. Tells the player why, and lets him use the screen again.
void LogicModel::STocErrCode(const TocErrCode& reply) {
  const int code = reply.errtype;
  Log::Info("错误码:{}", code);
  MaskBgPanel::Hide();
  Notifier::Notify("refused");  // panels that wait for the reply stop waiting
  // The player wanted to see the profile of a friend (deleteHaoYouID) who no longer exists.
  if (code == friendIsGone && deleteHaoYouID)
    return OfferToRemoveFriend(std::exchange(deleteHaoYouID, 0));

  if (const ErrorCodeData* error = CsvManager::_instance->errorCodeData.Find(code)) {
    // The text of `failed` gives no reason, so it only appears if no other toast does.
    const auto show = code == failed ? ShowFailure : MessageManger::Show;
    if (error->isShow) show(error->desc);
    if (const auto effect = errorEffects.find(code); effect != errorEffects.end())
      Log::Guard(*this, "the effect of an error code", effect->second);
  } else {
    MessageManger::Show(fmt::format("未知错误码:{}", code));
  }
  // Some requests show this overlay. During the login, it stays until the game scene appears.
  if (PlayerInfoForSocket::_instance->isEnterGame) WaitServerDataRet::Hide();
}
