#include "login/GonggaoPanel.h"

#include "config/columns.h"
#include "core/Bootstrap.h"
#include "features/guide/YinDaoDramaManagers.h"
#include "login/texts.h"
#include "sdk/GmInf.h"
#include "ui/RedDotConfig.h"

// Shows the game's notice, or the publisher's in his own edition (bZelphu). Opens even without a
// notice, because the tutorial starts when the player closes the panel.
void GonggaoPanel::Show(const std::string& text) {
  constexpr int hasNotice = 2;
  if (!Bootstrap::bZelphu) {
    SetNotic(text);
  } else if (Zelph::GmInf::getServerBulletinFlag() == hasNotice) {
    titleText.SetText(Zelph::GmInf::getServerBulletinTitle());
    proText.SetText(Zelph::GmInf::getServerBulletinContent());
  }
  Show();
  view.ScrollToTop();
}

// Closing this panel for the first time starts the tutorial.
void GonggaoPanel::Hide() {
  SinglePanel::Hide();
  RedDotConfig::clear();
  RedDotConfig::Init();
  if (YinDaoDramaManagers::_instance && !std::exchange(hasBegun, true))
    YinDaoDramaManagers::_instance->EnterYinDao();
}

void GonggaoPanel::SetNotic(const std::string& text) {
  if (text.empty()) return;
  const size_t end = std::min(text.find('#'), text.size());
  const std::string head = text.substr(0, end);
  titleText.SetText(head.substr(head.rfind('|') + 1));
  proText.SetText(ForThisEdition(config::Lines(text.substr(std::min(end + 1, text.size())))));
}
