#include "sandbox/web/WebServer.h"

#include "config/columns.h"
#include "core/digests.h"
#include "engine/Assets.h"
#include "http/AssetCfg.h"
#include "sandbox/GameServer.h"

WebServer::WebServer(std::string folder, int gamePort, int port)
    : accounts(std::move(folder), gamePort),
      http([this](const std::string& path, const std::string& body) { return Answer(path, body); },
           port) {}

namespace {

constexpr std::pair<const char*, const char*> helpPages[] = {
    {"/guide/", "cb/HelpText/youxigonglve.txt"},
    {"/guide/fuwutiaokuan/", "cb/HelpText/brennicxukexieyi.txt"},
    {"/guide/yinsitiaokuan/", "cb/HelpText/brennicyinsixieyi.txt"}};

std::string PageOf(std::string_view text) {
  std::string page = "<html><body><p>";
  for (const char letter : text)
    page += letter == '#' || letter == '\n' ? "<br>" : std::string(1, letter);
  return page + "</p></body></html>";
}

// Reads the items in a mail of the account service, such as "25+5;4011001+1" (id+count).
std::vector<GameServerMessage::ItemInfo> ItemsOf(std::string_view goods) {
  std::vector<GameServerMessage::ItemInfo> items;
  for (const std::string_view item : config::Split(goods, ';')) {
    const auto parts = config::FirstInts(item, 2, '+');
    items.push_back({.id = parts[0], .count = parts[1]});
  }
  return items;
}

}  // namespace

// Returns the list of the client's files. Those from a test (`resources`) replace shipped ones.
std::string WebServer::ResourceList() const {
  const std::string shipped = Assets::Read("raw/files").value_or("1.0.0\n");
  if (resources.empty()) return shipped;
  AssetList list = AssetList::Read(shipped);
  list.version = "1.0.1";  // so the login screen shows whether the client has updated its files
  for (const auto& [key, content] : resources) {
    std::erase_if(list.files, [&key = key](const AssetCfg& file) { return file.key == key; });
    list.files.push_back({key, Hasher::CalcHash(content), uint32_t(content.size())});
  }
  return list.Text();
}

// Connects the game server with the account service, which checks logins and payments.
void WebServer::Join(GameServer& game) {
  accounts.now = [&game] { return game.now(); };
  game.hasKeys = [this](int userID, const std::string& mtKey, const std::string& sKey) {
    return accounts.HasKeys(userID, mtKey, sKey);
  };
  game.takeOrder = [this](int userID, const std::string& order) {
    return accounts.TakeOrder(userID, order);
  };
  game.openOrders = [this](int userID) { return accounts.OpenOrders(userID); };
  accounts.onGift = [&](int userID, const std::string& goods) {
    game.WithPlayer(userID, [&](Visit& visit) { visit.Give(ItemsOf(goods)); });
  };
}

// Replies with the file or page at this path. All unknown paths belong to the account service.
HttpServer::Answer WebServer::Answer(const std::string& path, const std::string& body) {
  constexpr std::string_view resourceFolder = "/res/";
  if (path.starts_with(resourceFolder)) return Resource(path.substr(resourceFolder.size()));
  if (path == "/server/p.php") return publisher.Answer(body);
  if (path == "/update.txt") return {200, updateSwitch};
  for (const auto& [page, text] : helpPages)
    if (path == page) return {200, PageOf(Assets::Read(text).value_or(""))};
  for (const char* page : {"/buluo/", "/tieba/", "/taptap/", "/android/", "/ios/"})
    if (path == page) return {200, PageOf("澜汐纪\n本地试玩没有外部网站，这里只是占位页面。")};
  return {200, accounts.Answer(path, body)};
}

// Replies with one of the files that the client should have, or with their list.
HttpServer::Answer WebServer::Resource(const std::string& key) const {
  if (key == damagedResource) return {200, "?"};  // tests check that the client notices the damage
  const std::string listText = ResourceList();
  if (key == "hash") return {200, Hasher::CalcHash(listText)};
  if (key == "files") return {200, listText};
  if (const auto changed = resources.find(key); changed != resources.end())
    return {200, changed->second};
  // Sends only files from the list, so that no path can lead to others.
  const AssetList list = AssetList::Read(listText);
  const bool isListed = std::ranges::count(list.files, key, &AssetCfg::key) > 0;
  const auto file = isListed ? Assets::Read("raw/" + key) : std::nullopt;
  return file ? HttpServer::Answer{200, *file} : HttpServer::Answer{404, ""};
}
