#pragma once

#include <functional>
#include <memory>
#include <string>

class HttpTransfer;

enum class AssetDownloaderState { Idle, Work, Succeed, Error, Timeout, LossData };

// Fetches one file after the other. It gives up when nothing arrives for five seconds, and when
// what arrived is not what was announced.
class AssetDownloader {
 public:
  AssetDownloader();
  ~AssetDownloader();

  // The hash is MD5 in large letters; an empty one takes whatever comes, up to that size.
  void DoWork(const std::string& url, const std::string& hash, int64_t mostSize);
  void OnFrame(float seconds);  // while it works
  void Wait(int milliseconds);  // or until something arrives
  void Free();

  AssetDownloaderState State = AssetDownloaderState::Idle;
  std::string Url, Hash, Data, Error;
  std::function<void(int64_t)> OnProgress;  // the bytes so far

 private:
  void Finish();

  std::unique_ptr<HttpTransfer> transfer;
  int64_t received = 0, mostSize = 0;
  float stalled = 0;
};
