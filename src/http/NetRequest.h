#pragma once

#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <string>

#include "config/NetManager.h"

class HttpTransfer;

// How forms and answers travel: JSON text, compressed, then scrambled with the cache key.
std::string PackForm(const PostForm& form);
std::string PackBody(std::string text);
std::string UnpackBody(std::string body);   // throws when it is damaged
nlohmann::json ReadBody(std::string body);  // throws when it is damaged, too

// One form on its way to the account service, and what came back.
class NetRequest {
 public:
  NetRequest(std::string url, PostForm postForm, NetManager::Answered callback);
  ~NetRequest();

  void PostAsync();
  void Advance(float seconds);  // in every frame until IsDone
  void Callback() const { callback(Error, *RespData); }

  bool IsDone = false;
  std::string Error;  // empty when the answer arrived
  std::unique_ptr<nlohmann::json> RespData;

 private:
  void Read(std::string body);

  std::string url;
  PostForm postForm;
  NetManager::Answered callback;
  std::unique_ptr<HttpTransfer> transfer;
  float waited = 0;
};

// Returns the path of a route, or an empty one when the service has none. Mode 1 is for the test
// servers.
struct UrlEnum {
  static const char* GetUrl(ProtoType logic, int mode);
};

struct UrlUtil {
  // Joins two parts of an address with one "/" between them.
  static std::string Combine(std::string url1, std::string_view url2);
};
