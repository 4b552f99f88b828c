#include "http/NetRequest.h"

#include <nlohmann/json.hpp>
#include <set>

#include "config/encrypter.h"
#include "core/digests.h"
#include "engine/Log.h"
#include "http/HttpTransfer.h"

using nlohmann::json;

namespace {

// Seconds until a request is given up. Until then, all later requests have to wait.
constexpr float longestWait = 12;

// Replaces passwords and personal data by "***", so that they don't get into the log.
json Masked(json value) {
  // daymonyeay is the birthday, tips the account's name, and extras what the app store has sent.
  static const std::set<std::string, std::less<>> secrets = {
      "skey",  "mtkey",    "token", "ticket", "extras",   "password",   "realName", "cardNo",
      "phone", "iosqqkey", "qqkey", "name",   "midToken", "daymonyeay", "tips"};
  if (value.is_structured())
    for (const auto& [name, member] : value.items())
      member = secrets.contains(name) ? json("***") : Masked(std::move(member));
  return value;
}

}  // namespace

std::string PackBody(std::string text) {
  std::string body = GZipUtil::Compression(std::move(text));
  Encrypter::EncodeXor(body);
  return body;
}

std::string UnpackBody(std::string body) {
  Encrypter::EncodeXor(body);
  return GZipUtil::Uncompression(std::move(body));
}

json ReadBody(std::string body) {
  // A reply with too many nested levels would overflow the stack.
  return json::parse(UnpackBody(std::move(body)), [](int depth, json::parse_event_t, json&) {
    if (depth > 100) throw std::runtime_error("an answer that is nested too deeply");
    return true;
  });
}

std::string PackForm(const PostForm& form) {
  nlohmann::ordered_json fields = nlohmann::ordered_json::object();
  for (const auto& [name, value] : form)
    std::visit([&, &name = name](const auto& held) { fields[name] = held; }, value);
  return PackBody(fields.dump(-1, ' ', false, json::error_handler_t::replace));
}

NetRequest::NetRequest(std::string url, PostForm postForm, NetManager::Answered callback)
    : RespData(std::make_unique<json>()),
      url(std::move(url)),
      postForm(std::move(postForm)),
      callback(std::move(callback)) {}

NetRequest::~NetRequest() = default;

void NetRequest::PostAsync() {
  transfer =
      std::make_unique<HttpTransfer>(url, PackForm(postForm), "application/x-www-form-urlencoded");
}

// Ends the request when the reply has arrived, or after the longest time that it may take.
void NetRequest::Advance(float seconds) {
  waited += seconds;
  if (!transfer->IsDone() && waited < longestWait) return;
  IsDone = true;
  if (transfer->IsDone()) {
    Error = transfer->Error();
    if (Error.empty()) Read(transfer->TakeBody());
  } else {
    Error = "the service does not answer";
  }
  transfer.reset();
}

void NetRequest::Read(std::string body) try {
  *RespData = ReadBody(std::move(body));
  Log::Info("{}", Masked(*RespData).dump());
} catch (const std::exception& fault) {
  Error = fault.what();
}

const char* UrlEnum::GetUrl(ProtoType logic, int mode) {
  struct Paths {
    const char *test, *other;
  };
  static constexpr Paths paths[] = {
      {"Account/Login", "account/login"},
      {"Account/Register", "account/create"},
      {"Game/Datasync", "player/datasync"},
      {"Mail/Get", "mail/get"},
      {"Mail/Reward", "mail/reward"},
      {"Notice/Get", "notice/get"},
      {"Game/Delete", "player/del"},
      {"RedeemCode/RewardNew", "redeemCode/rewardNew"},
      {"Rank/Get", "rank/get"},
      {"Rank/Set", ""},
      {"", ""},
      {"", ""},
      {"Game/CreateRole", ""},
      {"", ""},
      {"", ""},
      {"", ""},
      {"", "pboss/create"},
      {"", "pboss/get"},
      {"", "pboss/attack"},
      {"", "pboss/getArr"},
  };
  const auto index = static_cast<size_t>(logic);
  if (index >= std::size(paths)) return "";
  return mode == 1 ? paths[index].test : paths[index].other;
}

// Returns the address of the service for this group of servers.
std::string UrlUtil::AddressOf(SeverPlatForm area) {
  const std::string& host = NetManager::host;
  switch (area) {
    case SeverPlatForm::Iphone:
      return host + "tavrin/m/";
    case SeverPlatForm::Android:
      return host + "dios/m/";
    case SeverPlatForm::Android02:
      return host + "d2/m/";
    case SeverPlatForm::Android03:
      return host + "d3/m/";
    case SeverPlatForm::Android04:
      return host + "d4/m/";
    default:
      return host;
  }
}

std::string UrlUtil::Combine(std::string url1, std::string_view url2) {
  if (!url1.ends_with('/')) url1 += '/';
  if (url2.starts_with('/')) url2.remove_prefix(1);
  return url1.append(url2);
}
