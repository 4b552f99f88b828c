#pragma once

#include <memory>

#include "ui/SinglePanel.h"

class HttpTransfer;

// The first screen. It waits for the player's consent to the privacy policy, asks the server
// whether the data must be updated, and starts the store's SDK.
class QidongPanel final : public SinglePanel<QidongPanel> {
 public:
  QidongPanel();
  ~QidongPanel() override;
  void playerStart();

 private:
  void OnCreate() override;
  void OnFirstFrame() override;
  void OnFrame(float seconds) override;
  void OnCheckVersion();

  Group mask01{this, "mask01"};  // not in the publisher's build
  Group mask02{this, "mask02"};

  std::unique_ptr<HttpTransfer> request;
  float timer = 0;
  bool isQiDong = false;
};
