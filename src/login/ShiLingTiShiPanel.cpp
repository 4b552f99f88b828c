/*
 * Shows the age rating text in a dialog that scrolls, and hides it at the tap of a button.
 * RegisterAgeNotice adds the panel to the dialog layer.
 */
#include "login/login.h"
#include "login/texts.h"
#include "player/PlayerInfoForSocket.h"
#include "ui/SinglePanel.h"

namespace {

// Explains the age rating of the game.
class ShiLingTiShiPanel final : public SinglePanel<ShiLingTiShiPanel> {
  void UpdateShow() override;

  Group view{this, "Scroll View"};
  Label proText{this, "Scroll View/Viewport/proText"};
  Button sureBtn{this, "sureBtn", [this] { Hide(); }, "知道了"};
};

void ShiLingTiShiPanel::UpdateShow() {
  PlayerInfoForSocket::_instance->bFirstShow = true;
  proText.SetText(ForThisEdition(HelpText("shilingtishi")));
  // Starts at the top again, even if the player had scrolled down before.
  view.ScrollToTop();
}

}  // namespace

void RegisterAgeNotice() {
  MyLauncher::Add<ShiLingTiShiPanel>("ShiLingTiShiPanel").On(Layer::Dialog);
}
