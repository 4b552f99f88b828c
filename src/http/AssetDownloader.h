#pragma once

#include <functional>
#include <memory>
#include <string>

class HttpTransfer;

enum class AssetDownloaderState { Idle, Work, Succeed, Error, Timeout, LossData };

// Downloads one file after the other. It gives up when nothing arrives for five seconds, and when
// what has arrived isn't what was announced.
class AssetDownloader {
 public:
  AssetDownloader();
  ~AssetDownloader();

  // Begins a download. The hash is MD5 in large letters. When it is empty, anything up to that size
  // is accepted.
  void DoWork(const std::string& url, const std::string& hash, int64_t mostSize);
  void OnFrame(float seconds);  // to be called in each frame while State is Work
  void Wait(int milliseconds);  // returns earlier when something arrives
  void Free();

  AssetDownloaderState State = AssetDownloaderState::Idle;
  std::string Url, Hash, Data, Error;
  std::function<void(int64_t)> OnProgress;  // gets the bytes so far

 private:
  void Finish();

  std::unique_ptr<HttpTransfer> transfer;
  int64_t received = 0, mostSize = 0;
  float stalled = 0;
};
