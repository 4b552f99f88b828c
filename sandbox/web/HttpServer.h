#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

struct MHD_Daemon;

// An HTTP server that only programs on this machine can reach. Call Step repeatedly, because it
// handles the requests.
class HttpServer {
 public:
  struct Answer {
    int status = 200;
    std::string body;
  };
  using Handler = std::function<Answer(const std::string& path, const std::string& body)>;

  explicit HttpServer(Handler handler, int port = 0);
  ~HttpServer();
  HttpServer(const HttpServer&) = delete;

  int Port() const { return port; }
  // Returns the address with a slash at the end, such as http://127.0.0.1:4002/
  std::string Address() const;
  void Step();

  enum class Fault {
    Missing,  // not found
    Silent,   // received, but gets no reply
    Stalls,   // only half of the reply arrives
    Cut,      // the connection ends without a reply
  };
  std::map<std::string, Fault> faults;
  // How often each path was requested.
  std::map<std::string, int> asked;

 private:
  struct Upload;

  Answer AnswerSafely(const std::string& path, const std::string& body);

  Handler handler;
  MHD_Daemon* daemon = nullptr;
  int port = 0;
};
