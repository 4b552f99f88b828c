#include "sdk/GmInf.h"

namespace Zelph {

void GmInf::doQdLogin() {}
void GmInf::doUserAge() {}
void GmInf::onYWEnterGame(const std::string&, const std::string&) {}
void GmInf::openWebviewUrl(const std::string&) {}
void GmInf::onExit() {}
bool GmInf::showJoinQQ() {
  return false;
}
void GmInf::joinQQ() {}
int GmInf::getBulletinFlag() {
  return 1;
}
std::string GmInf::getBulletinContent() {
  return "";
}
int GmInf::getServerBulletinFlag() {
  return 1;
}
std::string GmInf::getServerBulletinTitle() {
  return "";
}
std::string GmInf::getServerBulletinContent() {
  return "";
}

}  // namespace Zelph
