#pragma once

// A panel that shows what it has asked for asks again when a day has begun, or a lost connection is
// back: the server may have done what nobody heard of. Panel::UpdateAll calls it while it is shown.
//
//   class ShenMiShopPanel final : public BaseUI, public CatchesUp {
//     void CatchUp() override { Model().CTosGetShenMiShopData(); }
class CatchesUp {
 public:
  virtual void CatchUp() = 0;

 protected:
  ~CatchesUp() = default;
};
