#pragma once

#include <functional>
#include <string>

#include "player/InventoryItem.h"
#include "player/OwnedPiece.h"
#include "player/state/PlayerBags.h"
#include "ui/BaseUI.h"
#include "ui/ItemIcon.h"

// Shows a piece with its name, or the prompt to choose one.
class PieceCard final : public Component {
 public:
  void Show(const InventoryItem* piece, const std::string& prompt, const std::string& note = {});
  void Show(const Inventory* soul, const std::string& prompt);

 private:
  ItemIcon icon{this, "icon"};
  Label nameText{this, "words/name"};
  Label factText{this, "words/fact"};
};

// A page on which one piece of gear is changed. Some benches are opened from the sheet of the
// piece, which comes back when the player closes them. On the others he lays a piece of his bag:
//
//   class JieFengPanel final : public Bench {
//    public:
//     JieFengPanel() : Bench("装备解封", "请选择要解封的装备") {}
//    private:
//     void OnSlotClick() override { Pick("解封", IsSealed); }
//     void Draw() override;
//
// The piece may be sold or put on meanwhile, so it is looked up before each drawing.
class Bench : public BaseUI {
 public:
  using BaseUI::Show;
  void Show(const OwnedPiece& piece);  // from its sheet
  void Lay(const Shared<InventoryItem>& piece);

 protected:
  // The prompt asks for a piece while none lies there, and the note below it says which pieces will
  // do. A bench without a prompt is opened from the sheet of a piece.
  explicit Bench(std::string title, std::string prompt = {}, std::string note = {});

  void OnCreate() override;
  void OnShow(Any param1, Any param2, Args args) final;
  void OnUpdateShow(Any param1, Args args) final;

  virtual void OnOpen(Any /*param1*/, Any /*param2*/) {}  // before the first drawing
  virtual void Draw() = 0;                                // all but the piece itself
  void Redraw() { UpdateShow(); }                         // for handlers
  virtual void OnSlotClick() {}
  void SetTexts(const std::string& newTitle, const std::string& newPrompt,
                const std::string& newNote);
  virtual void GoBack(const OwnedPiece& from) const;  // to where it was opened

  // Why a button of the bench can do nothing now: the text `none` while no piece lies there, else
  // the obstacle.
  Hindrance Unless(Hindrance obstacle, std::string none = "请选择装备") const {
    return [=, this] { return it ? obstacle() : none; };
  }
  template <class Page>
  Hindrance Unless(std::string (Page::*obstacle)() const, std::string none = "请选择装备") const {
    return Unless([=, this] { return (static_cast<const Page*>(this)->*obstacle)(); }, none);
  }

  // Lets the player pick one of the pieces that fit, from that bag or the one for gear.
  using Fits = std::function<bool(const InventoryItem&)>;
  void Pick(const std::string& title, const Fits& fits, const PlayerBags::Bag* bag = nullptr);

  Shared<InventoryItem> it;  // none when nothing lies there
  int CharIndex() const { return piece.WearerIndex(); }
  const OwnedPiece& Piece() const { return piece; }
  Nested<PieceCard> card{this, "slot"};
  bool keepsPiece = false;  // it still lies there when the bench is opened again

 private:
  void OnCloseBtnClick();

  std::string title, prompt, note;
  OwnedPiece piece;

  Label titleText{this, "title"};
  Image rule{this, "rule"};
  Button slot{this, "slot", &Bench::OnSlotClick};
  Button closeBtn{this, "closeBtn", &Bench::OnCloseBtnClick};
};

// Prepares a page on which a piece is changed: the status bar shows its title, empty groups of the
// template are hidden, and a tap on an item of the price opens the sheet of that item.
void FitOutBench(SceneObject& page, const std::string& title);

// Sends the request to change a piece. Gear has one message for that, treasures and their parts
// have another.
void AskWork(const OwnedPiece& piece, GameServerMessage::CmdEquipOpType equip,
             GameServerMessage::CmdMagicWeaponOpType part, std::vector<int> args);

// How many of an item the player has, in the bag of its kind.
int CountOf(int itemID);
// 淬炼石x2（当前拥有：7）
std::string Priced(int itemID, int64_t amount);
