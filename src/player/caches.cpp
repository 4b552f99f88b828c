#include <fmt/format.h>

#include <nlohmann/json.hpp>

#include "config/columns.h"
#include "config/csvmanager.h"
#include "config/encrypter.h"
#include "config/item.h"
#include "core/Main.h"
#include "core/Notifier.h"
#include "core/digests.h"
#include "engine/Files.h"
#include "engine/Schedule.h"
#include "engine/Stage.h"
#include "net/GlobleIPConfig.h"
#include "player/LocalCacheData.h"
#include "player/PlayerChange.h"
#include "player/PlayerInfoForSocket.h"
#include "protocol/bag.h"

using nlohmann::json;
using nlohmann::ordered_json;  // keeps the order of entries

NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(PrivateTalk, actorID, sendActorID, recvActorID,
                                                content, sendActorName, shizhuangID, sexID,
                                                menpaiID, bIsNpc, sendTime)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(PrivateTalkPhotoInfo, sendActorID, sendActorName,
                                                shizhuangID, sexID, menpaiID, bIsNpc, lastSendTime,
                                                bRead, bClosed, bChosen)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(WuXingLianDanLocalInfo, InventoryName, count)

namespace {

// Saves one type of list, such as the private chats, in a file for each account and server.
class Cache {
 public:
  explicit Cache(const char* name) : name(name) {}

  // Returns whether the file of the account that is logged in has been read already, as after a
  // reconnect. If another client on this device has used the account since, its file is newer.
  bool IsRead() const { return path == PathOfAccount() && !Main::m_bIsOtherLogin; }

  // Passes the decrypted file of the account that is logged in to `parse`. Save uses this file from
  // now on. If it is damaged, sets it aside and returns false.
  template <class Parse>
  bool Read(Parse parse) {
    path = PathOfAccount();
    std::optional<std::string> content = Files::Read(path);
    if (!content) return true;  // nothing has been saved yet
    try {
      Encrypter::EncodeXor(*content);  // decrypts it, because XOR undoes itself
      parse(GZipUtil::Uncompression(*std::move(content)));
      return true;
    } catch (const std::exception& error) {
      Files::SetAside(path, error.what());
      return false;
    }
  }

  // Compresses the text, encrypts it and writes the file. Returns false only if writing fails.
  bool Save(const std::string& text) const {
    const bool hasAccount = !path.empty();
    // If another client on this device has taken over the account, its lists are newer.
    if (!hasAccount || Main::m_bIsOtherLogin) return true;
    std::string content = GZipUtil::Compression(text);
    Encrypter::EncodeXor(content);
    return Files::Write(path, content);
  }
  bool Save(const ordered_json& value) const {
    return Save(value.dump(-1, ' ', false, ordered_json::error_handler_t::replace));
  }

 private:
  std::string PathOfAccount() const {
    return fmt::format("{}{}_{}{}.txt", Files::DataFolder(),
                       Varne::GlobleIPConfig::currentServerData.id,
                       PlayerInfoForSocket::_instance->platMainID, name);
  }

  const char* name;
  std::string path;
};

Cache chats("chatCache"), elixirs("danyao"), diary("dongfu"), shoppingList("lingpushop");

// The files on the device store each list as a string of JSON, not as a JSON array.
template <class Record>
std::string ListText(const std::vector<Record>& list) {
  return json(list).dump(-1, ' ', false, json::error_handler_t::replace);
}

template <class Record>
ordered_json ListsToJson(const Dictionary<int, std::vector<Record>>& lists) {
  ordered_json object = ordered_json::object();
  for (const auto& [key, list] : lists) object[std::to_string(key)] = ListText(list);
  return object;
}

// Reads lists that are the values of an object. Each is a text that contains JSON itself.
template <class Record>
Dictionary<int, std::vector<Record>> ListsFromJson(const ordered_json& object) {
  Dictionary<int, std::vector<Record>> lists;
  for (const auto& [key, text] : object.items())
    lists[std::stoi(key)] =
        json::parse(text.template get<std::string>()).template get<std::vector<Record>>();
  return lists;
}

}  // namespace

void LocalCacheData::SaveSoon(bool (*save)()) {
  static std::map<bool (*)(), Delay> waiting;
  Delay& delay = waiting[save];
  if (!delay.IsWaiting()) delay = After(2, {&Stage::Get().Root(), [save] { save(); }});
}

// --- Private chats ---

// Reads the private talks of the account that is logged in. Returns false if the file is damaged.
bool LocalCacheData::ReadChatCache() {
  if (chats.IsRead()) return true;
  SaveChatCache();  // if the player has changed accounts, memory still has the former one's data
  privateTalks.clear();
  privateTalkPhotoList.clear();
  return chats.Read([](const std::string& text) {
    const auto cache = ordered_json::parse(text);
    auto talks = ListsFromJson<PrivateTalk>(cache.at("privateTalks"));
    // In the file, this list is a text that contains JSON itself.
    const auto partners = json::parse(cache.at("privateTalkPhotoList").get<std::string>())
                              .get<std::vector<PrivateTalkPhotoInfo>>();
    privateTalks = std::move(talks);
    for (const PrivateTalkPhotoInfo& partner : partners)
      privateTalkPhotoList.push_back(std::make_shared<PrivateTalkPhotoInfo>(partner));
  });
}

// Players can't write to themselves. If this one has a talk with himself all the same, deletes it.
static void DeleteTalkWithSelf() {
  const int self = PlayerInfoForSocket::_instance->actorID;
  if (LocalCacheData::privateTalks.erase(self) == 0) return;
  auto& partners = LocalCacheData::privateTalkPhotoList;
  const auto partner = std::ranges::find(partners, self, &PrivateTalkPhotoInfo::sendActorID);
  if (partner != partners.end()) partners.erase(partner);
}

bool LocalCacheData::SaveChatCache() {
  DeleteTalkWithSelf();
  std::vector<PrivateTalkPhotoInfo> partners;
  for (const auto& partner : privateTalkPhotoList) partners.push_back(*partner);
  return chats.Save(ordered_json{{"privateTalkPhotoList", ListText(partners)},
                                 {"privateTalks", ListsToJson(privateTalks)}});
}

void LocalCacheData::SetPrivateTalkPhotoListChosen() {
  for (const auto& partner : privateTalkPhotoList) partner->bChosen = false;
}

bool LocalCacheData::HasUnreadTalk() {
  const auto& blocked = PlayerInfoForSocket::_instance->heiMingDanInfoDic;
  return std::ranges::any_of(privateTalkPhotoList, [&](const auto& partner) {
    return !partner->bRead && !partner->bClosed && !blocked.contains(partner->sendActorID);
  });
}

void LocalCacheData::CheckChatTipsOpen() {
  Notifier::Notify(PlayerChange::Tips);
}

// --- The herbs of the elixirs that the player has refined ---

// Reads the elixirs of the account that is logged in. Returns false if the file is damaged.
bool LocalCacheData::ReadDanYao() {
  if (elixirs.IsRead()) return true;
  SaveDanYao();  // if the player has changed accounts, memory still has the former one's data
  dic_WuXingLianDanLocalInfo.clear();
  return elixirs.Read([](const std::string& text) {
    dic_WuXingLianDanLocalInfo = ListsFromJson<WuXingLianDanLocalInfo>(
        ordered_json::parse(text).at("dic_WuXingLianDanLocalInfo"));
  });
}

bool LocalCacheData::SaveDanYao() {
  return elixirs.Save(
      ordered_json{{"dic_WuXingLianDanLocalInfo", ListsToJson(dic_WuXingLianDanLocalInfo)}});
}

// Remembers the herbs from which the player has made an elixir, so that he can look them up.
void LocalCacheData::LocalAddDanYao(const std::vector<GameServerMessage::PackageItemInfo>& items,
                                    int id) {
  if (dic_WuXingLianDanLocalInfo.contains(id)) return;  // each elixir keeps its first recipe
  std::vector<WuXingLianDanLocalInfo> taken;
  for (const auto& item : items)
    taken.push_back({CsvManager::_instance->inventory[item.configID].name, uint32_t(item.count)});
  dic_WuXingLianDanLocalInfo[id] = std::move(taken);
  SaveSoon(SaveDanYao);
}

// --- The diary of the cave ---

// Reads the diary of the player's retreat. Semicolons separate its lines.
bool LocalCacheData::ReadDongFu() {
  if (diary.IsRead()) return true;
  SaveDongFu();  // if the player has changed accounts, memory still has the former one's data
  dongfuStrList.clear();
  return diary.Read([](std::string_view text) {
    if (text.empty()) return;
    // An empty last line is kept, because the diary shows it as a gap.
    for (const std::string_view line : config::Split(text, ';')) dongfuStrList.emplace_back(line);
  });
}

bool LocalCacheData::SaveDongFu() {
  return diary.Save(fmt::format("{}", fmt::join(dongfuStrList, ";")));
}

// --- The offers that the spirit servant buys ---

// Reads which offers the player has ticked for his servant. Returns false if the file is damaged.
bool LocalCacheData::ReadLingPuShop() {
  if (shoppingList.IsRead()) return true;
  SaveLingPuShop();  // if the player has changed accounts, memory still has the former one's data
  lingpuShop.clear();
  return shoppingList.Read([](const std::string& text) {
    Dictionary<int, Dictionary<int, bool>> shops;
    const auto cache = ordered_json::parse(text);
    for (const auto& [kind, offers] : cache.at("dic_LingPuShop").items())
      for (const auto& [offer, flag] : offers.items())
        shops[std::stoi(kind)][std::stoi(offer)] = flag == "1";
    lingpuShop = std::move(shops);
  });
}

// Saves which offers the player has ticked for his servant. The file has "1" for a ticked one.
bool LocalCacheData::SaveLingPuShop() {
  ordered_json shops = ordered_json::object();
  for (const auto& [kind, offers] : lingpuShop) {
    ordered_json& flags = shops[std::to_string(kind)] = ordered_json::object();
    for (const auto& [offer, isTicked] : offers)
      flags[std::to_string(offer)] = isTicked ? "1" : "0";
  }
  return shoppingList.Save(ordered_json{{"dic_LingPuShop", shops}});
}

// --- The stories of the sects ---

void LocalCacheData::PanduanMenpaiLogExist(const std::string& menpaiLog) {
  static std::map<std::string, std::string> stories;
  auto& story = stories[menpaiLog];
  if (story.empty()) story = CsvManager::_instance->ReadLocalStr("MenpaiLog/" + menpaiLog);
  menpaiLogText = story;
}
