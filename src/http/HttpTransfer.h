#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

// An HTTP request. Call IsDone in each frame until it returns true, or no data will arrive.
class HttpTransfer {
 public:
  static constexpr int64_t largestAnswer = 16 << 20;
  explicit HttpTransfer(const std::string& url, int64_t mostSize = largestAnswer);
  using Headers = std::vector<std::pair<std::string, std::string>>;
  HttpTransfer(const std::string& url, std::string form, const Headers& headers);
  HttpTransfer(const std::string& url, std::string form, const std::string& contentType)
      : HttpTransfer(url, std::move(form), Headers{{"Content-Type", contentType}}) {}
  ~HttpTransfer();
  HttpTransfer(const HttpTransfer&) = delete;

  bool IsDone();
  void Wait(int milliseconds);       // returns earlier when something arrives
  const std::string& Error() const;  // empty when the whole reply has arrived
  int Status() const;                // the HTTP status, such as 200, or 0 without a reply
  std::string TakeBody();
  int64_t Received() const;

 private:
  struct Line;
  std::unique_ptr<Line> line;
};
