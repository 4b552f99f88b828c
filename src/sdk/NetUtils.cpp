#include "sdk/NetUtils.h"

#include <cstring>
#include <nlohmann/json.hpp>

#include "core/ToolManager.h"
#include "core/digests.h"
#include "core/xxtea.h"
#include "engine/Log.h"
#include "http/HttpTransfer.h"

namespace Zelph {

namespace {

constexpr size_t word = 4;

XxteaKey KeyOf(const std::string& text) {
  XxteaKey key{};
  std::memcpy(key.data(), text.data(), std::min(text.size(), sizeof key));
  return key;
}

std::string UrlEncoded(std::string_view text) {
  std::string encoded;
  for (const unsigned char letter : text)
    encoded += std::isalnum(letter) ? std::string(1, char(letter)) : fmt::format("%{:02X}", letter);
  return encoded;
}

enum NetStatus { Done = 0, Failed = 1, OtherStatus = 2 };  // values of NetData::status

// Returns how a request has ended. `Done` is the HTTP status 200. `Failed` means that no complete
// reply has arrived in time, or an HTTP status from 400 on.
NetStatus StatusOf(HttpTransfer& transfer) {
  if (!transfer.IsDone()) return Failed;
  const int code = transfer.Status();
  // HttpTransfer calls this an error as well, because it doesn't follow redirects.
  const bool isRedirect = code >= 300 && code < 400;
  if (isRedirect) return OtherStatus;
  if (!transfer.Error().empty()) return Failed;
  return code == 200 ? Done : OtherStatus;
}

}  // namespace

std::string NetUtils::server = PUBLISHER_HOST;
std::string NetUtils::keyXXTEA = PUBLISHER_KEY;
std::string NetUtils::keyMD5 = PUBLISHER_SALT;

// The algorithm needs whole words, so the text is filled up with zeros. Its real length follows it.
std::string XXTEA::Encrypt(std::string_view s) const {
  if (s.empty()) return "";
  std::string words(s);
  words.resize((s.size() + word - 1) / word * word);
  const auto length = uint32_t(s.size());
  words.append(reinterpret_cast<const char*>(&length), word);
  Xxtea(words, KeyOf(Key), /*encipher=*/true);
  return ToolManager::ToBase64(words);
}

// Returns nothing if the text is damaged. The last word is the length of the original text.
std::optional<std::string> XXTEA::Decrypt(std::string_view s) const {
  std::string words;
  try {
    words = ToolManager::FromBase64(s);
  } catch (const std::invalid_argument&) {
    return {};
  }
  if (words.size() < 2 * word || words.size() % word != 0) return {};
  Xxtea(words, KeyOf(Key), /*encipher=*/false);
  uint32_t length = 0;
  std::memcpy(&length, words.data() + words.size() - word, word);
  if (length > words.size() - word) return {};
  words.resize(length);
  return words;
}

NetUtils::NetUtils() = default;
NetUtils::~NetUtils() = default;

// Encrypts the fields of a request (x1), and signs them with a hash (x2).
NetUtils::Fields NetUtils::encData(Fields dic) {
  const std::string nonce = std::to_string(ToolManager::RandomRange(0, 100'000'000));
  dic.emplace_back("nonce", nonce);
  nlohmann::ordered_json all = nlohmann::ordered_json::object();
  for (const auto& [name, value] : dic) all[name] = value;
  // Without this, damaged characters (invalid UTF-8) would cause an exception.
  constexpr auto replaceDamaged = nlohmann::ordered_json::error_handler_t::replace;
  const std::string x1 = XXTEA(keyXXTEA).Encrypt(all.dump(-1, ' ', false, replaceDamaged));
  return {{"nonce", nonce},
          {"x1", x1},
          {"x2", Varne::CMd5::HashString(fmt::format("{},{},{}", keyMD5, nonce, x1))}};
}

std::optional<std::string> NetUtils::decData(std::string_view data) {
  if (data.starts_with("{\"")) return std::string(data);
  if (data.size() % word != 0) data.remove_prefix(1);
  return XXTEA(keyXXTEA).Decrypt(data);
}

// Sends a request to the publisher's server. `pid` says what it is about.
void NetUtils::sendHTTPRequest(const std::string& pid, Fields dic, Answered callBack) {
  const bool hasVersion = std::ranges::count(dic, "clientVer", &Fields::value_type::first) > 0;
  dic.insert(dic.end(), {{"pid", pid},
                         {"uid", NATIVE_CONFIG::uid},
                         {"sid", NATIVE_CONFIG::sid},
                         {"qd", NATIVE_CONFIG::qd}});  // the app store of this build
  if (!hasVersion) dic.emplace_back("clientVer", NATIVE_CONFIG::clientVer);
  std::string form;
  for (const auto& [name, value] : encData(std::move(dic)))
    form += (form.empty() ? "" : "&") + name + "=" + UrlEncoded(value);
  calls.push_back(
      {pid,
       std::make_unique<HttpTransfer>(fmt::format("http://{}/server/p.php", server),
                                      std::move(form), "application/x-www-form-urlencoded"),
       std::move(callBack)});
}

void NetUtils::GiveUp() {
  calls.clear();
  answered.clear();
}

// Ends the calls that were answered or take too long, and runs their callbacks.
void NetUtils::OnFrame(float seconds) {
  for (auto at = calls.begin(); at != calls.end();) {
    constexpr float longestWait = 10;
    const auto call = at++;
    call->waited += seconds;
    if (call->transfer->IsDone() || call->waited >= longestWait)
      answered.splice(answered.end(), calls, call);
  }
  // Takes one reply at a time, because a callback may empty this list.
  while (!answered.empty()) {
    const Call call = std::move(answered.front());
    answered.pop_front();
    Log::Guard(*this, "an answer", [&] { Take(call); });
  }
}

// Passes the result of a call to its callback.
void NetUtils::Take(const Call& call) {
  NetData data;
  data.status = StatusOf(*call.transfer);
  if (data.status == Done) {
    data.data = call.transfer->TakeBody();
    data.text = decData(data.data);
  }
  // The reply's text contains the account's keys, so it mustn't be logged.
  Log::Info("publisher's call {}: status {}, {} bytes", call.pid, data.status, data.data.size());
  if (call.callBack) call.callBack(data);
}

}  // namespace Zelph
