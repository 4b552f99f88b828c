#pragma once

#include <nlohmann/json.hpp>
#include <string>

// A reply of the account service. Text(), Number() and At() throw if the reply lacks the value.
class AccountReply {
 public:
  explicit AccountReply(const nlohmann::json& reply)
      : ret(TextOf(In(reply).at("ret"))), data(In(reply)), time(reply.value("_t", json())) {}

  const std::string ret;  // "0" is success
  bool IsOk() const { return ret == "0"; }

  bool Has(const char* name) const { return data.contains(name); }
  std::string Text(const char* name) const { return TextOf(data.at(name)); }
  int Number(const char* name) const { return std::stoi(Text(name)); }
  const nlohmann::json& At(const char* name) const { return data.at(name); }
  std::string Time() const { return TextOf(time); }  // the time on the service's clock, in seconds

  static std::string TextOf(const nlohmann::json& object, std::string_view name) {
    const auto member = object.find(name);
    return member == object.end() ? "" : TextOf(*member);
  }
  static std::string TextOf(const nlohmann::json& value) {
    return value.is_null() ? "" : value.is_string() ? value.get<std::string>() : value.dump();
  }

 private:
  using json = nlohmann::json;
  static const json& In(const json& reply) { return reply.contains("_d") ? reply["_d"] : reply; }

  const json& data;
  const json time;
};
