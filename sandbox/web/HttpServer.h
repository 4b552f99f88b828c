#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

struct MHD_Daemon;

// Answers HTTP requests on loopback. It has no thread of its own: its owner calls Step again and
// again.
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
  // "http://127.0.0.1:4002/" and so on.
  std::string Address() const;
  void Step();

  // What goes wrong with a path, for tests.
  enum class Fault {
    Missing,  // not found
    Silent,   // heard, but never answered
    Stalls,   // half of the answer, then nothing more
    Cut,      // the connection ends instead of an answer
  };
  std::map<std::string, Fault> faults;
  // How often each path was asked for.
  std::map<std::string, int> asked;

 private:
  struct Upload;

  Handler handler;
  MHD_Daemon* daemon = nullptr;
  int port = 0;
};
