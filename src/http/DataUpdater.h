#pragma once

#include <deque>

#include "engine/Callback.h"
#include "engine/Component.h"
#include "http/AssetCfg.h"
#include "http/AssetDownloader.h"

// What went wrong with a download. It is an event of Notifier, together with the callback that
// tries again.
enum class AssetDownloadCode { Error, Timeout, LossData, NoSpace };

// Brings the resource folder up to date: fetches the digest of the list, then the list, then each
// file that differs from it, one at a time. At last it writes the list into the folder. After a
// fault it waits for the player.
class DataUpdater final : public Component {
 public:
  using Progress = Callback<const std::string& /*key*/, int64_t /*done*/, int64_t /*in all*/>;
  // Does nothing when it is at work already.
  static void Start(SceneObject& go, Progress onProgress, Callback<> onFinish);

 private:
  enum class Step { HashmapHash, Hashmap, Check, Update, Patch, Finish };

  void OnCreate() override;
  void OnFrame(float seconds) override;

  void Advance(float seconds);
  void Fetch();
  void Take(std::string data);
  void ReadList(std::string data);
  void CheckNext();
  void Fail(AssetDownloadCode code, const std::string& error);
  void Retry();
  void Finish();

  static inline Ref<DataUpdater> _inst;

  Progress onProgress;
  Callback<> onFinish;
  Step step = Step::HashmapHash;
  bool mPause = false;  // a fault waits for the player
  AssetDownloader mDownloader;
  std::string ours, mServerFiles;  // the lists
  AssetList list;
  size_t checked = 0;                 // how many of its files were compared
  std::deque<AssetCfg> mUpdateQueue;  // the first one is being fetched
  int64_t mUpdatedSize = 0, mTotalUpdateSize = 0;
};
