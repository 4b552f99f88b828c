#pragma once

#include <functional>
#include <string>

#include "player/InventoryItem.h"
#include "player/OwnedPiece.h"
#include "player/state/PlayerBags.h"
#include "ui/BaseUI.h"
#include "ui/ItemIcon.h"

// A piece with its name, or the prompt for one.
class PieceCard final : public Component {
 public:
  void Show(const InventoryItem* piece, const std::string& prompt, const std::string& note = {});
  void Show(const Inventory* soul, const std::string& prompt);

 private:
  ItemIcon icon{this, "icon"};
  Label nameText{this, "words/name"};
  Label factText{this, "words/fact"};
};

// A place where one piece is changed. Some are opened from the sheet of the piece, which comes back
// when the player closes them; on the others he lays a piece of his bag:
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
  // The prompt stands where the piece will lie, over a note of which ones will do. Without a prompt
  // the bench needs a sheet to come from.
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

  // For a key of the bench: what hinders it, or that no piece lies here.
  Hindrance Unless(Hindrance obstacle, std::string none = "请选择装备") const {
    return [=, this] { return it ? obstacle() : none; };
  }
  template <class Page>
  Hindrance Unless(std::string (Page::*obstacle)() const, std::string none = "请选择装备") const {
    return Unless([=, this] { return (static_cast<const Page*>(this)->*obstacle)(); }, none);
  }

  // Lets the player pick one of those that fit.
  using Fits = std::function<bool(const InventoryItem&)>;
  void Pick(const std::string& title, const Fits& fits, const PlayerBags::Bag* bag = nullptr);

  Shared<InventoryItem> it;  // none when nothing lies there
  int CharIndex() const { return piece.WearerIndex(); }
  const OwnedPiece& Piece() const { return piece; }
  Nested<PieceCard> card{this, "slot"};
  bool keepsPiece = false;  // until the bench is opened again, and longer

 private:
  void OnCloseBtnClick();

  std::string title, prompt, note;
  OwnedPiece piece;

  Label titleText{this, "title"};
  Image rule{this, "rule"};
  Button slot{this, "slot", &Bench::OnSlotClick};
  Button closeBtn{this, "closeBtn", &Bench::OnCloseBtnClick};
};

// What all pages that work on a piece begin with: the status bar calls the page by its title,
// groups of the template that nothing stands in are hidden, and the price leads to the sheets of
// its items.
void FitOutBench(SceneObject& page, const std::string& title);

// Asks for work on a piece. Treasures and their parts have requests of their own.
void AskWork(const OwnedPiece& piece, GameServerMessage::CmdEquipOpType equip,
             GameServerMessage::CmdMagicWeaponOpType part, std::vector<int> args);

// What is there of an item, in the bag of its kind.
int CountOf(int itemID);
// 淬炼石x2（当前拥有：7）
std::string Priced(int itemID, int64_t amount);
