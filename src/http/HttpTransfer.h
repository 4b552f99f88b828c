#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

// One HTTP request on its way. Nothing waits for it: look at IsDone once a frame. Destroying it
// gives it up. An answer that grows beyond its largest size ends there, as an error.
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
  void Wait(int milliseconds);       // or until something arrives
  const std::string& Error() const;  // empty when the answer arrived whole
  int Status() const;                // 200 and the like, 0 when nothing answered
  std::string TakeBody();

  int64_t Received() const;
  float Progress() const;  // of 1, and 0 while nobody knows how much there is

 private:
  struct Line;
  std::unique_ptr<Line> line;
};
