#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

// An HTTP request that runs in the background: look at IsDone once a frame. Destroying it cancels
// the request. An answer that is larger than allowed ends as an error.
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
  const std::string& Error() const;  // empty when the answer arrived whole
  int Status() const;                // 200 and the like, 0 when nothing answered
  std::string TakeBody();

  int64_t Received() const;
  float Progress() const;  // from 0 to 1; 0 while the size is unknown

 private:
  struct Line;
  std::unique_ptr<Line> line;
};
