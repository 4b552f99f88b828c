#pragma once

// The interface of panels that show the reply to a request. CatchUp must send the request again,
// because the data may have changed. Panel::UpdateAll calls it at the beginning of a new day and
// after a reconnect, if the panel is shown:
//
//   class ShenMiShopPanel final : public BaseUI, public CatchesUp {
//     void CatchUp() override { Model().CTosGetShenMiShopData(); }
class CatchesUp {
 public:
  virtual void CatchUp() = 0;

 protected:
  ~CatchesUp() = default;
};
