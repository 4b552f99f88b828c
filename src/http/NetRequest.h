#pragma once

#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <string>

#include "config/NetManager.h"

class HttpTransfer;

// Pack and unpack forms and replies: JSON text that is compressed and then scrambled.
std::string PackForm(const PostForm& form);
std::string PackBody(std::string text);
std::string UnpackBody(std::string body);   // throws if the data is damaged
nlohmann::json ReadBody(std::string body);  // throws if the data is damaged

// A form that is sent to the account service, and the reply to it.
class NetRequest {
 public:
  NetRequest(std::string url, PostForm postForm, NetManager::Answered callback);
  ~NetRequest();

  void PostAsync();
  void Advance(float seconds);  // call it in each frame until IsDone
  void Callback() const { callback(Error, *RespData); }

  bool IsDone = false;
  std::string Error;  // empty when the reply has arrived
  std::unique_ptr<nlohmann::json> RespData;

 private:
  void Read(std::string body);

  std::string url;
  PostForm postForm;
  NetManager::Answered callback;
  std::unique_ptr<HttpTransfer> transfer;
  float waited = 0;
};

// GetUrl returns the path for a type of request to the account service, such as account/login, or
// "" if it has none. `mode` is 1 for the test servers, which have other paths, and otherwise 0.
struct UrlEnum {
  static const char* GetUrl(ProtoType logic, int mode);
};

struct UrlUtil {
  static std::string AddressOf(SeverPlatForm area);  // of the account service for these servers
  // Joins two parts of an address with one "/" between them.
  static std::string Combine(std::string url1, std::string_view url2);
};
