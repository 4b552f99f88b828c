#include "sandbox/web/PublisherBackend.h"

#include <fmt/core.h>

#include <nlohmann/json.hpp>

#include "core/digests.h"
#include "sdk/NetUtils.h"

using nlohmann::json;
using Zelph::NetUtils;

namespace {

// Returns the fields of a form such as "name=a%20b&age=3". Throws if a code like %20 is invalid.
std::map<std::string, std::string> FieldsOf(std::string_view form) {
  std::map<std::string, std::string> fields;
  std::string name, text;
  for (size_t i = 0; i <= form.size(); ++i)
    if (i == form.size() || form[i] == '&') {
      fields[std::exchange(name, "")] = std::exchange(text, "");
    } else if (form[i] == '=' && name.empty()) {  // any other '=' belongs to the value
      name = std::exchange(text, "");
    } else if (form[i] == '%') {
      text += char(std::stoi(std::string(form.substr(i + 1, 2)), nullptr, 16));
      i += 2;  // the two digits of the code
    } else {
      text += form[i];
    }
  return fields;
}

}  // namespace

PublisherBackend::PublisherBackend()
    : answers{{"1000", R"({"heart_beat":"1","qq_key":"","bulletin":""})"},
              {"1100", R"({"title":"开服公告","content":"今日起，云海之上又开新域。"})"},
              {"2000", R"({"userData":"","loginDay":1,"serverTime":1700000000})"},
              {"8000", R"({"goods":"LANXIJI666"})"}} {}

// Answers an enciphered request (x1), if it fits its signature (x2).
HttpServer::Answer PublisherBackend::Answer(const std::string& body) {
  const auto form = FieldsOf(body);
  const std::string& x1 = form.at("x1");
  const std::string signedText = fmt::format("{},{},{}", NetUtils::keyMD5, form.at("nonce"), x1);
  const auto text = Zelph::XXTEA(NetUtils::keyXXTEA).Decrypt(x1);
  if (!text || form.at("x2") != Varne::CMd5::HashString(signedText)) return {403, ""};
  const auto call = json::parse(*text).get<std::map<std::string, std::string>>();
  if (call.at("nonce") != form.at("nonce")) return {403, ""};
  const std::string& type = call.at("pid");  // a number such as "2000", which stands for a login
  heard[type].push_back(call);               // so that tests can check what the client has sent
  return AnswerTo(type);
}

// Returns the reply to a type of request. Tests can let it fail, or choose its form.
HttpServer::Answer PublisherBackend::AnswerTo(const std::string& type) const {
  if (status != 200) return {status, ""};
  if (saysNothing) return {200, ""};
  const auto known = answers.find(type);
  const std::string answer = known == answers.end() ? "{}" : known->second;
  if (way == Way::Plain) return {200, answer};
  const std::string enciphered = Zelph::XXTEA(NetUtils::keyXXTEA).Encrypt(answer);
  // The client also has to understand replies with one character too many in front.
  return {200, way == Way::Stray ? "x" + enciphered : enciphered};
}
