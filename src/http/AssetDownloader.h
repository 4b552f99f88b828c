#pragma once

#include <functional>
#include <memory>
#include <string>

class HttpTransfer;

enum class AssetDownloaderState { Idle, Work, Succeed, Error, Timeout, LossData };

// Downloads one file at a time, and gives up when nothing arrives for five seconds.
class AssetDownloader {
 public:
  AssetDownloader();
  ~AssetDownloader();

  void DoWork(const std::string& url, const std::string& hash, int64_t mostSize);
  void OnFrame(float seconds);  // call it in each frame while State is Work
  void Wait(int milliseconds);  // returns earlier when something arrives
  void Free();

  AssetDownloaderState State = AssetDownloaderState::Idle;
  std::string Url, Hash, Data, Error;
  std::function<void(int64_t)> OnProgress;  // receives the number of bytes so far

 private:
  void Finish();

  std::unique_ptr<HttpTransfer> transfer;
  int64_t received = 0, mostSize = 0;
  float stalled = 0;
};
