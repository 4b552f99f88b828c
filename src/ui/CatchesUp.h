#pragma once

// A panel that shows data which it has requested. CatchUp must send the request again. It is called
// when a new day begins and after a reconnect, because the data may have changed. Panel::UpdateAll
// calls it, but only while the panel is shown.
//
//   class ShenMiShopPanel final : public BaseUI, public CatchesUp {
//     void CatchUp() override { Model().CTosGetShenMiShopData(); }
class CatchesUp {
 public:
  virtual void CatchUp() = 0;

 protected:
  ~CatchesUp() = default;
};
