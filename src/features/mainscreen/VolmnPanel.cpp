#include "core/AudioSourceManager.h"
#include "core/Notifier.h"
#include "features/combat/CombatPanel.h"
#include "features/mainscreen/mainscreen.h"
#include "net/LogicModel.h"
#include "player/LocalCacheData.h"
#include "player/PlayerInfoForSocket.h"
#include "protocol/partner.h"
#include "rules/quality.h"
#include "ui/SinglePanel.h"

namespace {

// The panel for settings, for example which equipment is sold automatically.
class VolmnPanel final : public SinglePanel<VolmnPanel> {
 public:
  void UpdateShow() override;

 private:
  void OnCreate() override {
    Notifier::Reg("all anew", {this, [this] {
                                 if (!IsShown() && !changed.empty()) SendSales();
                               }});
  }
  void SendSales();
  void OnCloseBtnClick();

  struct Setting {
    Toggle toggle;
    bool* value;  // what the toggle switches on and off
  };
  // Makes an on/off switch for `value`, which is saved on the device. `apply` puts it into effect.
  Setting Switch(
      std::string_view path, bool& value, const char* caption,
      void (*apply)(bool on) = [](bool) {}) {
    const auto change = [&value, apply](bool on) {
      value = on;
      apply(on);
    };
    return {.toggle = {this, path, change, caption}, .value = &value};
  }

  Setting settings[9] = {
      Switch("list/Toggle01/Toggle", LocalCacheData::isBgmOpen, "背景音乐",
             [](bool on) {
               if (const auto& music = AudioSourceManager::_instance) music->SetVolumnActive(on);
             }),
      Switch("list/Toggle02/Toggle", LocalCacheData::isSoundOpen, "角色音效"),
      Switch("list/Toggle03/Toggle", LocalCacheData::isEffectOpen, "战斗特效"),
      Switch("list/Toggle04/Toggle", LocalCacheData::isInvite, "师徒邀请"),
      Switch("list/Toggle05/Toggle", LocalCacheData::isQuanPing, "全屏一（重启生效）"),
      Switch("list/Toggle06/Toggle", LocalCacheData::hideTuiTuReward, "隐藏推图指引",
             [](bool) {
               if (!CombatPanel::_instance) return;
               CombatPanel::_instance->CheckYinDaoGameOb();
               CombatPanel::_instance->UpdateShowXianJieOrRenJianForChange();
             }),
      Switch("list/Toggle07/Toggle", LocalCacheData::isQuanPing02, "全屏二（重启生效）"),
      Switch("list/Toggle08/Toggle", LocalCacheData::quickFightEffect, "快速战斗"),
      // Hides the button that opens the advice for beginners.
      Switch("list/Toggle09/Toggle", LocalCacheData::Is_CloseMengXinBtn, "隐藏新手攻略",
             [](bool on) {
               if (CombatPanel::_instance) CombatPanel::_instance->CloseMengXinBtn(on);
             }),
  };
  // Which equipment is sold automatically, by its quality from 1 (white) to 5 (orange).
  Many<Toggle> equipSell{
      this,
      "equipSellBg/toggle01",
      {"出售白色装备", "出售蓝色装备", "出售绿色装备", "出售紫色装备", "出售橙色装备"},
      [this](int quality) {
        auto& sells = PlayerInfoForSocket::_instance->equipSellSetDataDic;
        changed[quality] = sells[quality] = !sells[quality];
      }};
  // The player's changes to automatic sales, by quality. They are sent when he closes the panel,
  // and again after a lost connection, until the server has confirmed them.
  std::map<int, bool> changed;
  Button closeBtn{this, "closeBtn", &VolmnPanel::OnCloseBtnClick};
};

// Shows the settings, and which qualities of equipment are sold automatically. After a reconnect,
// the server has sent its old settings again, so this repeats the player's changes.
void VolmnPanel::UpdateShow() {
  for (const Setting& setting : settings) setting.toggle.Set(*setting.value);
  auto& sells = PlayerInfoForSocket::_instance->equipSellSetDataDic;
  for (const auto& [quality, isSold] : changed) sells[quality] = isSold;
  for (int quality = Quality::White; quality <= Quality::Orange; ++quality) {
    const auto sell = sells.find(quality);
    equipSell[quality].Set(sell != sells.end() && sell->second);
  }
}

// Tells the server which qualities of equipment are sold automatically.
void VolmnPanel::SendSales() {
  auto& sells = PlayerInfoForSocket::_instance->equipSellSetDataDic;
  for (const auto& [quality, isSold] : changed) sells[quality] = isSold;
  LogicModel::Instance->CTosEquipSellSet().InBackground().Then({this, [this] {
                                                                  if (!IsShown()) changed.clear();
                                                                }});
}

void VolmnPanel::OnCloseBtnClick() {
  SendSales();
  LocalCacheData::SaveAccountInfo();
  Hide();
}

}  // namespace

Request LogicModel::CTosEquipSellSet() {
  GameServerMessage::TosEquipSellSet ask;
  for (const auto& [quality, sells] : PlayerInfoForSocket::_instance->equipSellSetDataDic)
    ask.setInfos.push_back({.quality = quality, .bAuto = sells});
  return Send(ask);
}

void RegisterVolmnPanel() {
  MyLauncher::Add<VolmnPanel>("VolumnPanel", "设置");
}
