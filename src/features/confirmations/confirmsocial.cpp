// What the player agrees to about fights and his palace.

#include "features/confirmations/confirmations.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// Takes no handler for a refusal, so these keys register only what follows when the player agrees.
constexpr auto On = [](const char* methodName, auto sure) {
  SureDialoguePanel::AddAction(methodName, std::move(sure));
};

void AddFights() {
  On("巡查三界", [](const Question& about) { Model().CtosXunTianJingOP(0, 1, {about.parama}); });
  On("YiQiShiJie", [](const Question& about) { Model().CtosXunTianJingOP(about.parama, 4, {}); });
}

void AddHome() {
  On("FangQiQiYu", [](const Question& about) {
    // The two values change places: args {7, 3} send 3 as the second argument and {1, 7} as the
    // list. Without exactly two values nothing is sent.
    if (about.args.size() == 2) Model().CtosBuildingOP(5, about.args[1], 0, {1, about.args[0]});
  });
  On("PanTaoQiYu", [](const Question& about) { Model().CtosBuildingOP(5, about.parama, 0, {0}); });
}

}  // namespace

void AddSocialConfirmations() {
  AddFights();
  AddHome();
}
