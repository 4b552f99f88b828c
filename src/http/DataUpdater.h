#pragma once

#include <deque>

#include "engine/Callback.h"
#include "engine/Component.h"
#include "http/AssetCfg.h"
#include "http/AssetDownloader.h"

// Why a download failed. Notifier passes it to UpdateChecker, with a callback that tries again.
enum class AssetDownloadCode { Error, Timeout, LossData, NoSpace };

// Downloads the resource files that differ from those in the server's list.
class DataUpdater final : public Component {
 public:
  using Progress = Callback<const std::string& /*key*/, int64_t /*done*/, int64_t /*in all*/>;
  // Does nothing if such a download is already running.
  static void Start(SceneObject& go, Progress onProgress, Callback<> onFinish);

 private:
  enum class Step { HashmapHash, Hashmap, Check, Update, Patch, Finish };

  void OnCreate() override;
  void OnFrame(float seconds) override;
  void Advance(float seconds);
  void Fetch();
  void Take(std::string data);
  void TakeListHash(const std::string& hash);
  void ReadList(std::string data);
  void CheckNext();
  void TakeFile(const std::string& data);
  void SaveList();
  void Fail(AssetDownloadCode code, const std::string& error);
  void Retry();
  void Finish();

  static inline Ref<DataUpdater> _inst;
  Progress onProgress;
  Callback<> onFinish;
  Step step = Step::HashmapHash;
  bool mPause = false;  // a download failed, and the player hasn't tried again yet
  AssetDownloader mDownloader;
  std::string ours, mServerFiles;  // the device's list of files and the server's, as text
  AssetList list;
  size_t checked = 0;                 // how many files of the list were compared with the device's
  std::deque<AssetCfg> mUpdateQueue;  // the first one is being downloaded
  int64_t mUpdatedSize = 0, mTotalUpdateSize = 0;
};
