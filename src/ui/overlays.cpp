/*
 * Writes message texts and single item gains to the log, while calls for an item list, for
 * WaitServerDataRet or for MaskBgPanel return at once and change nothing, so nothing is drawn.
 */
#include "core/MessageManger.h"
#include "core/WaitServerDataRet.h"
#include "engine/Log.h"

void MessageManger::Show(std::string_view text) {
  Log::Info("{}", text);
}
void MessageManger::ShowRed(std::string_view text) {
  Log::Info("{}", text);
}
void MessageManger::ShowAddItem(int id, int64_t count, std::string_view title) {
  Log::Info("{}获得{}x{}", title, id, count);
}
void MessageManger::ShowInventory(const std::vector<GameServerMessage::ItemInfo>&,
                                  std::string_view) {}

void WaitServerDataRet::Show(bool) {}
void WaitServerDataRet::Hide() {}
void WaitServerDataRet::ForceHide() {}

void MaskBgPanel::Show() {}
void MaskBgPanel::Hide() {}
