/*
 * Extends the item window with selling, dismantling and improvement. The base's UpdateShow
 * refreshes `it` before it calls Describe and ShowButtons, so both use it without a null check.
 * The improvement buttons all go through OpenBench.
 */
#pragma once

#include "features/equipment/PieceSheet.h"

// The details window of a piece of equipment, with buttons to sell or improve it.
class EquipInofo final : public SinglePanel<EquipInofo, PieceSheet> {
 private:
  struct Bench;

  Texts Describe() const override;
  void ShowButtons() override;
  void Lock() override;
  // The confirmation callback keeps a reference to `bench`, so pass one of the static benches, not
  // a temporary.
  void OpenBench(const Bench& bench);
  std::string AgainstRefining() const;
  std::string AgainstSelling() const;
  // With 98 of 100 places taken and 3 weapons to return, 98 + 3 > 100 refuses.
  std::string AgainstFenJie() const;
  void OnSellBtnClick();
  void OnFenjieBtnClick();

  static const Bench strong, qianming, xilian, chuancheng, xianlian;

  Button strongBtn{this, "btnList/strongBtn", [this] { OpenBench(strong); }, "锻造"};
  Button qianmingBtn{this, "btnList/qianmingBtn", [this] { OpenBench(qianming); }, "签名"};
  Button xilianBtn{this, "btnList/xilianBtn", [this] { OpenBench(xilian); }, "镶嵌"};
  Button chuanchengBtn{this, "btnList/chuanchengBtn", [this] { OpenBench(chuancheng); }, "传承"};
  Button xianlianBtn{this, "btnList/xianlianBtn", [this] { OpenBench(xianlian); }, "仙炼",
                     &EquipInofo::AgainstRefining};
  Button fenjieBtn{this, "btnList/fenjieBtn", &EquipInofo::OnFenjieBtnClick, "分解",
                   &EquipInofo::AgainstFenJie};
  Button selloutBtn{this, "btnList/selloutBtn", &EquipInofo::OnSellBtnClick, "出售",
                    &EquipInofo::AgainstSelling};
};
