#pragma once

// For panels that must request their data again after a reconnect or on a new day:
//
//   class ShenMiShopPanel final : public BaseUI, public CatchesUp {
//     void CatchUp() override { Model().CTosGetShenMiShopData(); }
class CatchesUp {
 public:
  virtual void CatchUp() = 0;

 protected:
  ~CatchesUp() = default;
};
