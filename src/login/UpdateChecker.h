#pragma once

#include "engine/Callback.h"
#include "engine/Component.h"

enum class AssetDownloadCode;

// Downloads the newest resources, then loads the tables and prepares the login.
class UpdateChecker final : public Component {
 public:
  static inline Ref<UpdateChecker> _instance;

  void StartLoading();  // without a download if Bootstrap::skipShenHe is set

 private:
  void StartUpdate();
  void BeforeCreate() override;
  void OnUpdateDataProgress(const std::string& name, int64_t cur, int64_t max);
  void OnUpdateDataFinish();
  void OnAssetDownloadFault(AssetDownloadCode code, Callback<> retry);
  void LoadTables();
};
