#pragma once

#include <memory>

#include "http/HttpTransfer.h"
#include "ui/SinglePanel.h"

// The first screen: it asks for consent to the privacy policy and checks for updates.
class QidongPanel final : public SinglePanel<QidongPanel> {
 public:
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
