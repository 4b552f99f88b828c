#include "core/Bootstrap.h"
#include "core/ToolManager.h"
#include "login/login.h"
#include "net/AppConst.h"
#include "net/GlobleIPConfig.h"
#include "player/PlayerInfoForSocket.h"
#include "rules/servers.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"

using Varne::GlobleIPConfig;

namespace {

class ServerBtnItemUI final : public Component {
 public:
  void SetInfo(const ServerConfigData& server, bool isRecentServer);

 private:
  Label name{this, "Text"};
  Label tips{this, "tips"};
  Label zone{this, "serverState/Text"};
  Image state{this, "serverState/Image"};
};

// Returns the colour for how busy a server is. What each state means is up to the account service.
Color LoadColor(int state) {
  constexpr Color green = Rgb(0x4f8a5b), red = Rgb(0xb3312b), grey = Rgb(0x8d8577);
  if (state == 1) return green;
  return state == 2 ? red : grey;
}

// Shows a game server that the player can choose, or the one where he has played last.
void ServerBtnItemUI::SetInfo(const ServerConfigData& server, bool isRecentServer) {
  // The player has chosen the zone of the listed servers, but the recent one can be in any zone.
  const std::string zoneName = ToolManager::GetApplicationName(server.applicationType);
  name.SetText(isRecentServer ? server.serverName + "（" + zoneName + "）" : server.serverName);
  zone.SetText("{}区", server.index);  // the server's number in its zone
  // newServer is the latest server of the newest zone. But for an app store's reviewers, it is the
  // server that is reserved for them. If this belongs to an older zone, it isn't marked as new.
  const bool isNewest = server.id == AppConst::newServer.id && server.applicationType == newestZone;
  tips.SetText(isNewest ? "新" : "");
  state.SetColor(LoadColor(server.state));
}

// The list of the game servers in a zone. Above it stands the server where the player was last.
class ChosenServerPanel final : public SinglePanel<ChosenServerPanel> {
 private:
  void UpdateShow() override;
  void UpdateServerListInfo();
  void Select(int serverID);

  Label wish{this, "wish"};  // for players who haven't entered any server yet
  Button recentServerBtn{this, "recentServerBtn", [this] { Select(AppConst::serverID01); }};
  Nested<ServerBtnItemUI> recentServer{this, "recentServerBtn"};
  Choice tabs{
      this,
      {{"zones/btn01", "电信一区"}, {"zones/btn02", "天劫区"}, {"zones/btn03", "内部技术区"}},
      &ChosenServerPanel::UpdateServerListInfo};
  Rows<ServerBtnItemUI> list{this, "list", [this](int index) { Select(shown.at(index)); }};
  Label none{this, "none"};

  std::vector<int> shown;  // the ids of the rows
};

// Shows the server where the player has played last, and the list of all servers.
void ChosenServerPanel::UpdateShow() {
  const auto recent = AppConst::serverConfigData.find(AppConst::serverID01);
  const bool hasPlayed = recent != AppConst::serverConfigData.end();
  recentServerBtn.SetActive(hasPlayed);
  wish.SetActive(!hasPlayed);  // a text for new players
  if (hasPlayed) recentServer->SetInfo(recent->second, /*isRecentServer=*/true);
  tabs.Choose(0);
  UpdateServerListInfo();
}

// Lists the open servers of the chosen zone. An app store's reviewers also see their own server.
void ChosenServerPanel::UpdateServerListInfo() {
  const int zone = newestZone - tabs.Chosen();  // the first tab shows the newest zone
  const bool isUnderReview =
      Bootstrap::bQuDaoBaiBao || PlayerInfoForSocket::_instance->CheckAppStoreShenhe();
  shown.clear();
  for (const auto& [id, server] : AppConst::serverConfigData) {
    const bool isOpen = server.isShow == 1 || (isUnderReview && id == reviewServer);
    if (server.applicationType == zone && isOpen) shown.push_back(id);
  }
  none.SetActive(shown.empty());
  list.Fill(shown, [](ServerBtnItemUI& row, int id) {
    row.SetInfo(AppConst::serverConfigData.at(id), /*isRecentServer=*/false);
  });
}

void ChosenServerPanel::Select(int serverID) {
  GlobleIPConfig::SelectServer(AppConst::serverConfigData.at(serverID));
  Hide();
}

}  // namespace

void RegisterServerList() {
  MyLauncher::Add<ChosenServerPanel>("ChosenServerPanel").On(Layer::Dialog);
}
