#include "theme/Theme.h"

#include <fmt/format.h>

#include "engine/Log.h"
#include "theme/Backdrop.h"
#include "theme/Banners.h"
#include "theme/Battlefield.h"
#include "theme/BossPortrait.h"
#include "theme/Brush.h"
#include "theme/Buttons.h"
#include "theme/CastShadow.h"
#include "theme/Drawing.h"
#include "theme/FadingBody.h"
#include "theme/Festivals.h"
#include "theme/FightPictures.h"
#include "theme/FighterLight.h"
#include "theme/FighterPictures.h"
#include "theme/FighterPlates.h"
#include "theme/Foes.h"
#include "theme/Furnishings.h"
#include "theme/GuidePictures.h"
#include "theme/Heavens.h"
#include "theme/Items.h"
#include "theme/Lands.h"
#include "theme/Layer.h"
#include "theme/PalaceGrounds.h"
#include "theme/Palette.h"
#include "theme/Papers.h"
#include "theme/People.h"
#include "theme/PictureFile.h"
#include "theme/RoadsOnLand.h"
#include "theme/Roundels.h"
#include "theme/RuinTiles.h"
#include "theme/SkillIcons.h"
#include "theme/Spells.h"
#include "theme/Strokes.h"
#include "theme/Togetherness.h"
#include "theme/Vignettes.h"
#include "theme/Wash.h"
#include "theme/WidgetParts.h"
#include "theme/Words.h"

namespace {

using namespace Palette;

// Paints an artist's red seal with 修真, one character above the other.
void PaintSignature(Brush& brush) {
  brush.Fill(Rough(Box(brush.WithinMargin(2), /*radius=*/4), 1.1f), sealRed);
  DrawFrame(brush, /*inset=*/5, /*width=*/1, WithOpacity(lightPaper, 0.8f));
  brush.WriteDownwards("修真", brush.WithinMargin(7), lightPaper);
}

// Paints the print of a square seal with a large character.
void PaintSeal(Brush& brush, std::string_view character) {
  const Vec2 size = brush.Size();
  PaintDrawing(brush, "widgets/seal", brush.Whole());
  brush.WriteLarge(character, 0.63f * std::min(size.x, size.y), size * 0.5f, lightPaper);
}

void PaintLarge(Brush& brush, std::string_view character, Color color) {
  const Vec2 size = brush.Size();
  brush.WriteLarge(character, std::min(size.x, size.y) * 0.9f, size * 0.5f, color);
}

// Paints a large character that somebody is still writing. "80 小" has ink on 80% of its width. The
// ink is wet at its end, where it gets weaker.
void PaintUnfinished(Brush& brush, std::string_view name) {
  const auto [percent, character] = SplitAtSpace(name);
  Layer whole(brush);
  Brush onLayer = whole.Painter();
  PaintLarge(onLayer, character, Rgb(0x1d1816));
  const float width = brush.Size().x, end = width * NumberIn(percent) / 100;
  const float wet = 0.3f * width;
  brush.Fill(Everywhere(), [&](float x, float y) {
    const float uneven = 0.05f * width * Noise(x / 12, y / 12);
    return WithOpacityTimes(whole.At({x, y}), SmoothStep((end + uneven - x) / wet + 0.5f));
  });
}

// Paints the cover of a book. Its title stands on a narrow slip of paper.
void PaintBook(Brush& brush, std::string_view title) {
  const bool hasOwnCover = PaintDrawingFromList(brush, "books", title, brush.Whole());
  if (!hasOwnCover) PaintDrawing(brush, "books/bound", brush.Whole());
  constexpr Rect slip{{0.14f, 0.1f}, {0.165f, 0.6f}};  // as parts of the cover
  const Vec2 size = brush.Size();
  brush.WriteDownwards(title, {slip.min * size, slip.size * size}, Rgb(0x1d1816));
}

// Paints a bronze wheel with the eight trigrams, in which one of them is lit, such as "乾". Its
// name stands in the middle.
void PaintTrigramWheel(Brush& brush, std::string_view trigram) {
  const Vec2 size = brush.Size();
  PaintDrawing(brush, "places/trigram-wheel", brush.Whole(), {{std::string(trigram), switchedOn}});
  constexpr float partForName = 0.29f;
  brush.Write(trigram, Face::Heading, partForName * std::min(size.x, size.y), size * 0.5f,
              Rgb(0x1d1816));
}

// Backgrounds in assets/backdrops.
constexpr std::string_view backdrops[] = {
    "hills",           "festival",        "view",          "valley",       "cavern",
    "heaven",          "storm",           "starry",        "stars",        "lake",
    "night-river",     "snowfield",       "sect-mountain", "moon-palace",  "library",
    "beacons",         "pharmacy",        "mine",          "home",         "home-festival",
    "home-heaven",     "moonless-cavern", "log-hills",     "moon-terrace", "heaven-terrace",
    "immortal-worlds", "night-veil",      "lit-storm",     "golden-storm", "abode",
    "chamber",         "study",           "smithy",        "herb-garden",  "peak-in-storm"};

// Drawings in assets/drawings that pages call by shorter names.
constexpr std::pair<std::string_view, std::string_view> drawings[] = {
    {"crag", "places/crag"},
    {"shield", "spells/trigram-shield"},
    {"socket", "items/socket"},
    {"next-place", "skills/next-place"},
    {"heart-demon", "places/heart-demon"},
    {"wheel", "places/element-wheel"},
    {"soil", "places/soil"},
    {"wilds", "places/wilds"},
    {"folding-screen", "places/folding-screen"},
    {"star", "places/four-pointed-star"},
    {"baby", "people/baby"},
    {"lake ripple", "places/ripple"},
    {"race-track", "places/race-track"},
    {"red-envelope", "places/red-envelope"},
    {"copy-square", "places/copy-square"},
    {"sealed-gate", "places/sealed-door"},
    {"star-disc", "places/star-disc"},
    {"four-beasts", "places/four-beasts"},
    {"stage", "places/stage"},
    {"shade", "places/shade"},
    {"finger", "widgets/finger"},
    {"stone", "widgets/gem"},
    {"coin", "widgets/coin"},
    {"knob", "widgets/knob"},
    {"check", "widgets/check"},
    {"ribbon", "widgets/ribbon"},
    {"close", "widgets/close"},
    {"plus", "widgets/plus"},
    {"stillness", "widgets/stillness"},
    {"drum", "places/lottery-drum"},
    {"glow", "effects/glow"},
    {"hit-light", "effects/hit-light"},
    {"dust-ring", "effects/dust-ring"},
};

// The drawing of an attack, and its colour.
struct Attack {
  std::string_view drawing;
  Color color;
};
constexpr std::pair<std::string_view, Attack> attacks[] = {
    {"slash", {"effects/slash", Rgb(0x17a99c)}},
    {"red-slash", {"effects/slash", Rgb(0xe8413a)}},
    {"red-burst", {"effects/burst", Rgb(0xf0642a)}}};

// Paints a framed card with a room, whose drawing has this size. It is made so large that it covers
// the card. What lies beyond the card's edges is cut off.
void PaintRoom(Brush& brush, std::string_view drawing, Vec2 sizeInFile) {
  const Vec2 card = brush.Size();
  const Vec2 size = sizeInFile * std::max(card.x / sizeInFile.x, card.y / sizeInFile.y);
  PaintFramed(brush, [&](Brush& picture) {
    const Rect place = RectAround(/*middle=*/card * 0.5f, size);
    PaintDrawing(picture, drawing, place);
  });
}

constexpr std::pair<std::string_view, void (*)(Brush&)> pictures[] = {
    {"white", [](Brush& brush) { brush.Fill(Everywhere(), Rgb(0xf4efff)); }},
    {"flames", PaintFlames},
    {"meditation", PaintHermit},
    {"page", PaintPage},
    {"bare-page", PaintBarePage},
    {"plain-page", PaintPlainPage},
    {"torn-paper", PaintTornPaper},
    {"card", PaintCard},
    {"golden-card", PaintGoldenCard},
    {"free-card", PaintFreeCard},
    {"empty-card", PaintEmptyCard},
    {"paper-card", PaintPaperCard},
    {"warm-paper-card", PaintWarmPaperCard},
    {"frame", PaintFrame},
    {"chosen-frame", PaintChosenFrame},
    {"warm-rim", PaintWarmRim},
    {"curios",
     [](Brush& brush) {
       PaintRoom(brush, "places/curio-shelf", {580, 706});
     }},
    {"birth-room",
     [](Brush& brush) {
       PaintRoom(brush, "places/birth-room", {600, 600});
     }},
    {"fortune-stall",
     [](Brush& brush) {
       PaintRoom(brush, "places/fortune-stall", {600, 600});
     }},
    {"appraisal-table",
     [](Brush& brush) {
       PaintRoom(brush, "places/appraisal-table", {600, 322});
     }},
    {"auction-hall", PaintAuctionHall},
    {"window", PaintWindow},
    {"sheet", PaintSheet},
    {"notice", PaintNotice},
    {"red-notice", PaintRedNotice},
    {"scroll", [](Brush& brush) { PaintScroll(brush, ""); }},
    {"mask", [](Brush& brush) { brush.Fill(Everywhere(), Rgb(0x191412)); }},
    {"rule", PaintRule},
    {"gold-line",
     [](Brush& brush) {
       brush.Fill(Oval(brush.Size() * 0.5f, brush.Size() * 0.5f), WithOpacity(Rgb(0xd8b468), 0.5f));
     }},
    {"gold-stroke", [](Brush& brush) { PaintUnderline(brush, Rgb(0xe3c06a)); }},
    {"red-stroke", [](Brush& brush) { PaintUnderline(brush, sealRed); }},
    {"signature", PaintSignature},
    {"top-bar", [](Brush& brush) { PaintBar(brush, /*isTop=*/true); }},
    {"bottom-bar", [](Brush& brush) { PaintBar(brush, /*isTop=*/false); }},
    {"button", PaintPaperButton},
    {"red-button", PaintRedButton},
    {"card-button", PaintPaperButton},
    {"medallion", PaintBlackMedallion},
    {"red-medallion", PaintRedMedallion},
    {"quiet-medallion", PaintQuietMedallion},
    {"gold-ring", PaintGoldRing},
    {"tablet", PaintTablet},
    {"red-tag",
     [](Brush& brush) {
       brush.Fill(Rough(Box(brush.WithinMargin(1), /*radius=*/3), 0.5f), sealRed);
     }},
    {"brass-tag",
     [](Brush& brush) {
       const Rect tag = brush.WithinMargin(1);
       brush.Fill(Box(tag, /*radius=*/3), Downwards(tag, Rgb(0xf3d58c), Rgb(0xc8963c)));
     }},
    {"purse", PaintPurse},
    {"inside-of-purse", PaintInsideOfPurse},
    {"golden-purse", PaintGoldenPurse},
    {"track", PaintTrack},
    {"dark-track", PaintDarkTrack},
    {"enamel-jade", [](Brush& brush) { PaintEnamel(brush, jade); }},
    {"enamel-gold", [](Brush& brush) { PaintEnamel(brush, gold); }},
    {"track-edge", PaintProgressEdge},
    {"track-jade", [](Brush& brush) { PaintProgress(brush, jade); }},
    {"track-gold", [](Brush& brush) { PaintProgress(brush, gold); }},
    {"land", [](Brush& brush) { brush.Fill(Everywhere(), Rgb(0xe5ddc3)); }},
    {"road", PaintRoad},
    {"ring-of-light", PaintRingOfLight},
    {"name-slip", PaintNameSlip},
    {"red-name-slip", PaintRedNameSlip},
    {"name-of-here", PaintRedStrokeForName},
    {"track-red", [](Brush& brush) { PaintProgress(brush, sealRed); }},
    {"track-blue", [](Brush& brush) { PaintProgress(brush, Mineral::blue); }},
    {"jade-plate", [](Brush& brush) { PaintPlate(brush, Rgb(0x21594a)); }},
    {"red-plate", [](Brush& brush) { PaintPlate(brush, Rgb(0x80281f)); }},
    {"groove", PaintGroove},
    {"fill-jade", [](Brush& brush) { PaintSlimBar(brush, Rgb(0x2b9160)); }},
    {"fill-red", [](Brush& brush) { PaintSlimBar(brush, Rgb(0xc23a2c)); }},
    {"fill-lost", [](Brush& brush) { PaintSlimBar(brush, Rgb(0x8f6a50)); }},
    {"fill-gold", [](Brush& brush) { PaintSlimBar(brush, Rgb(0xc9a04a)); }},
    {"thin-groove", PaintThinGroove},
    {"thin-blue", [](Brush& brush) { PaintThinBar(brush, Rgb(0x2f8fe0)); }},
    {"thin-gold", [](Brush& brush) { PaintThinBar(brush, Rgb(0xe9a521)); }},
    {"band", [](Brush& brush) { PaintBand(brush, Rgb(0x241e1c), Rgb(0xb08a3c)); }},
    {"golden-band", [](Brush& brush) { PaintBand(brush, Rgb(0x33230f), Rgb(0xf0c766)); }},
    {"ring",
     [](Brush& brush) {
       brush.Fill(Outline(Disc(brush.Size() * 0.5f, brush.Size().x / 2 - 4), /*width=*/3), sealRed,
                  2);
     }},
    {"hint-frame", PaintHintFrame},
    {"kuang_fan", [](Brush& brush) { PaintPortraitFrame(brush, wood, /*hasOrnaments=*/false); }},
    {"kuang_default",
     [](Brush& brush) { PaintPortraitFrame(brush, wood, /*hasOrnaments=*/false); }},
    {"kuang_sanxian", [](Brush& brush) { PaintPortraitFrame(brush, jade, /*hasOrnaments=*/true); }},
    {"kuang_xian", [](Brush& brush) { PaintPortraitFrame(brush, gold, /*hasOrnaments=*/true); }},
    {"spotlight", PaintSpotlight},
    {"flash",
     [](Brush& brush) { brush.Fill(Box(brush.WithinMargin(3), /*radius=*/9), lightPaper, 3); }},
    {"BlackXian", [](Brush& brush) { brush.Fill(Everywhere(), Rgb(0xa79d8c)); }},
    {"LightXian", [](Brush& brush) { brush.Fill(Everywhere(), sealRed); }},
    {"lock", PaintLock},
    {"veil", PaintVeil},
    {"round-veil", PaintRoundVeil},
    {"box", PaintBox},
    {"field", PaintField},
    {"lit", PaintLit},
    {"pearl", PaintPearl},
    {"night", [](Brush& brush) { brush.Fill(Everywhere(), night); }},
    {"bubble", [](Brush& brush) { PaintBubble(brush, lightPaper); }},
    {"own-bubble", [](Brush& brush) { PaintBubble(brush, Rgb(0xdfe9d6)); }},
    {"slot", PaintSlot},
    {"hollow", PaintHollow},
    {"corner-seal", PaintCornerSeal},
    {"count", PaintCount},
    {"corner-tag", PaintCornerTag},
    {"dot", PaintDot},
};

// Returns what a list of pairs has for a name, or nullptr.
const auto* Find(const auto& list, std::string_view name) {
  const auto* found = std::ranges::find(list, name, [](const auto& pair) { return pair.first; });
  return found == std::end(list) ? nullptr : &found->second;
}

// Paints the picture with this name, if one of four lists has it: those of backdrops, of drawings,
// of attacks with their colours, and of functions that paint. Returns whether it has painted.
bool PaintPictureNamed(Brush& brush, std::string_view name) {
  if (std::ranges::count(backdrops, name)) return PaintBackdrop(brush, name);
  if (const auto* drawing = Find(drawings, name))
    return PaintDrawing(brush, *drawing, brush.Whole());
  if (const Attack* attack = Find(attacks, name))
    return PaintDrawing(brush, attack->drawing, brush.Whole(), {{"color", HexOf(attack->color)}});
  const auto* paint = Find(pictures, name);
  if (!paint) return false;
  (*paint)(brush);
  return true;
}

// Paints a landscape whose upper part fades into the page. `name` is that of a picture, such as
// "lake". "dusk 幽谷" is the evening sky over the place 幽谷.
void PaintMisty(Brush& brush, std::string_view name) {
  const auto [kind, place] = SplitAtSpace(name);
  if (kind == "dusk")
    PaintDusk(brush, place);
  else
    PaintPictureNamed(brush, name);
  brush.FadeTop(/*height=*/0.4f * brush.Size().y);
}

// Paints the wall below a terrace, such as "moon-terrace".
void PaintWallBelow(Brush& brush, std::string_view terrace) {
  PaintFile(brush, fmt::format("walls/{}.jpg", terrace), brush.Whole());
}

// Paints a terrace, such as "moon-terrace", in a golden frame. The clouds at its foot are cut off.
void PaintFramedTerrace(Brush& brush, std::string_view name) {
  constexpr float visiblePart = 0.83f;  // of the terrace's height
  const Vec2 frame = brush.Size();
  PaintFramed(brush, [&](Brush& picture) {
    PaintPictureIn(picture, {{0, 0}, {frame.x, frame.y / visiblePart}},
                   [&](Brush& terrace) { PaintBackdrop(terrace, name); });
  });
}

// Paints a card with a place, such as a dungeon, in a golden frame. The drawing of the place is on
// the right. Its land goes on to the left, beyond the drawing's own size, and fills the rest of the
// card.
void PaintScene(Brush& brush, std::string_view place) {
  constexpr Vec2 ownSize{480, 380};  // of all drawings of places, in their own units
  constexpr float landOnLeft = 220;  // how wide the land beyond this size is
  const Vec2 card = brush.Size();
  // The drawing is made just so large that it covers the card together with this land.
  const float scale = std::max(card.x / (landOnLeft + ownSize.x), card.y / ownSize.y);
  const Vec2 size = ownSize * scale;
  const float tooHigh = size.y - card.y;
  const float cutOffAbove = 0.7f * tooHigh;  // mostly sky; the rest is cut off below
  const Vec2 topLeft{card.x - size.x, -cutOffAbove};
  PaintFramed(brush, [&](Brush& picture) {
    PaintDrawingFromList(picture, "places", place, {topLeft, size});
  });
}

// Paints a fighter, such as "foe 狼" or "fighter 青冥子", with the function for his kind. The
// lists of pictures below need functions that take only a brush and a name. So the two functions
// for the kinds are parameters of the template, and ByKind<PaintDodgingFoe, PaintDodger> can stand
// there.
template <void (*paintFoe)(Brush&, std::string_view name),
          void (*paintPerson)(Brush&, std::string_view name)>
void ByKind(Brush& brush, std::string_view fighter) {
  const auto [kind, name] = SplitAtSpace(fighter);
  if (kind == "foe")
    paintFoe(brush, name);
  else
    paintPerson(brush, name);
}

// Paints a fighter, such as "foe 狼", while a blow hits him. Its flash lights him from the side to
// which he looks: monsters look to the left, and people to the right.
void PaintHurt(Brush& brush, std::string_view fighter) {
  ByKind<PaintHurtFoe, PaintHurtPerson>(brush, fighter);
  const bool looksLeft = fighter.starts_with("foe ");
  LightByFlash(brush, PlaceWithRoomAround(brush), /*comesFromLeft=*/looksLeft);
}

// Paints a defeated fighter, who turns into ink. "2 foe 狼" is the second picture of a fallen wolf.
// He still looks as when the last blow hit him.
void PaintFallenFighter(Brush& brush, std::string_view words) {
  const auto [number, fighter] = SplitAtSpace(words);
  Layer body(brush);
  Brush onBody = body.Painter();
  PaintHurt(onBody, fighter);
  PaintFadingBody(brush, body, NumberIn(number), /*looksRight=*/!fighter.starts_with("foe "));
}

// Paints a part of the flash of a blow. `words` are the colour of its light and a drawing in
// effects/, such as "#ffb84e spark".
void PaintInLight(Brush& brush, std::string_view words) {
  const auto [light, drawing] = SplitAtSpace(words);
  PaintDrawing(brush, fmt::format("effects/{}", drawing), brush.Whole(),
               {{"light", std::string(light)}});
}

// Paints a picture of a boss in the shade. `paint` is the function for its usual colours.
template <void (*paint)(Brush& brush, std::string_view words)>
void InShade(Brush& brush, std::string_view words) {
  PaintInShade(brush, words, paint);
}

// Kinds of pictures that have many versions. A word or number decides, for example "foe 狼". Those
// in this list show somebody, or are drawn in as much detail. So they take several milliseconds,
// even if they are small.
constexpr std::pair<std::string_view, void (*)(Brush&, std::string_view word)> slowKinds[] = {
    {"figure", PaintFigure},
    {"meditating", PaintMeditating},
    {"stargazer", PaintStargazer},
    {"pointing-stargazer", PaintPointingStargazer},
    {"lover", PaintLover},
    {"listener", PaintListener},
    {"kneeling", PaintKneeling},
    {"seated", PaintSeated},
    {"spirit-body", PaintSpiritBody},
    {"gold-mine", PaintGoldMine},
    {"head", PaintHead},
    {"beast", PaintBeast},
    {"goods", PaintGoods},
    {"boss-row", PaintBossRow},
    {"shaded-boss-row", InShade<PaintBossRow>},
    {"boss-in-row", PaintBossInRow},
    {"shaded-boss-in-row", InShade<PaintBossInRow>},
    {"island",
     [](Brush& brush, auto number) {
       PaintDrawing(brush, fmt::format("places/island{}", number), brush.Whole());
     }},
    {"scenery",
     [](Brush& brush, auto word) {
       PaintDrawing(brush, fmt::format("scenery/{}", word), brush.Whole());
     }},
    {"bench",
     [](Brush& brush, auto work) { PaintDrawingFromList(brush, "benches", work, brush.Whole()); }},
    {"event", PaintScene},
    {"part-of-storm", [](Brush& brush, auto place) { PaintPartOfStorm(brush, "storm", place); }},
    {"part-of-lit-storm",
     [](Brush& brush, auto place) { PaintPartOfStorm(brush, "lit-storm", place); }},
    {"foe", PaintFoe},
    {"fighter", PaintFighter},
    {"strike", ByKind<PaintStrikingFoe, PaintStriker>},
    {"leap", ByKind<PaintStrikingFoe, PaintLeaper>},
    {"throw", ByKind<PaintStrikingFoe, PaintThrower>},  // Monsters keep their weapons.
    {"cast", ByKind<PaintCastingFoe, PaintCaster>},
    {"dodge", ByKind<PaintDodgingFoe, PaintDodger>},
    {"hurt", PaintHurt},
    {"cheer", PaintCheerer},
    {"fallen", PaintFallenFighter},
    {"shadow",
     [](Brush& brush, auto fighter) { PaintCastShadow(brush, fighter, /*isMirrored=*/false); }},
    {"mirrored-shadow",
     [](Brush& brush, auto fighter) { PaintCastShadow(brush, fighter, /*isMirrored=*/true); }},
};

// All other kinds, for example "scroll 炼器".
constexpr std::pair<std::string_view, void (*)(Brush&, std::string_view word)> kinds[] = {
    // Strokes of ink, for example "ink 3". The number says which shape they have.
    {"ink",
     [](Brush& brush, auto number) { PaintStroke(brush, night, Rgb(0x4c433d), NumberIn(number)); }},
    {"red-ink",
     [](Brush& brush, auto number) {
       PaintStroke(brush, Rgb(0x8e1f1b), Rgb(0xc94a3c), NumberIn(number));
     }},
    {"name-stroke",
     [](Brush& brush, auto number) {
       PaintWordStroke(brush, night, Rgb(0x4c433d), NumberIn(number));
     }},
    {"tab", PaintTab},
    {"open-tab", PaintOpenTab},
    {"strip", PaintStrip},
    {"name-of-wild", PaintPaleStrokeForName},
    {"name-of-danger", PaintInkStrokeForName},
    {"scroll", PaintScroll},
    {"roundel", PaintRoundel},
    {"arena", PaintBattlefield},
    {"cloud-arena", PaintCloudBattlefield},
    {"land", PaintLandCard},
    {"framed-land", PaintFramedLand},
    {"painted-land", PaintLand},
    {"hall", PaintHall},
    {"heart-lock", PaintHeartLock},
    {"outing", PaintOuting},
    {"poem", PaintPoem},
    {"spring", PaintSpring},
    {"nest", PaintNest},
    {"misty", PaintMisty},
    {"backdrop", [](Brush& brush, auto name) { PaintBackdrop(brush, name); }},
    {"framed", PaintFramedTerrace},
    {"wall-below", PaintWallBelow},
    {"large", [](Brush& brush, auto word) { PaintLarge(brush, word, Rgb(0x1d1816)); }},
    {"unfinished", PaintUnfinished},
    {"book", PaintBook},
    {"trigram", PaintTrigramWheel},
    {"seal", PaintSeal},
    {"golden", [](Brush& brush, auto word) { PaintLarge(brush, word, Rgb(0xe3c88c)); }},
    {"verdict", PaintVerdict},
    {"cloud", PaintWhiteCloud},
    {"bolt", PaintBolt},
    {"boss-portrait", PaintBossPortrait},
    {"boss-lair", PaintBossLair},
    {"empty-lair", PaintEmptyLair},
    {"boss", PaintBossMark},
    {"shaded-boss-portrait", InShade<PaintBossPortrait>},
    {"shaded-boss-lair", InShade<PaintBossLair>},
    {"shaded-foe", InShade<PaintFoe>},
    {"gift", PaintGift},
    {"honour", PaintHonour},
    {"office", PaintOffice},
    {"treasure", PaintTreasure},
    {"treasure-with-stars", PaintTreasureWithStars},
    {"missing-treasure", PaintMissingTreasure},
    {"rank", PaintRank},
    {"rank-row", PaintRankRow},
    {"skill", PaintSkill},
    {"skill-card", PaintSkillCard},
    {"thing", PaintWithoutTile},
    {"rider", PaintRider},
    {"spell", PaintSpell},
    {"spell-front", PaintSpellFront},
    {"whole-spell", PaintWholeSpell},
    {"falling",
     [](Brush& brush, auto skill) {
       PaintDrawingFromList(brush, "spells/falling", skill, brush.Whole());
     }},
    {"stuck",
     [](Brush& brush, auto skill) {
       PaintDrawingFromList(brush, "spells/stuck", skill, brush.Whole());
     }},
    {"in-light", PaintInLight},
    {"ink-letter", PaintInkLetter},
    {"mark", PaintMark},
    {"good", [](Brush& brush, auto word) { PaintEffect(brush, word, Rgb(0x23804f)); }},
    {"bad", [](Brush& brush, auto word) { PaintEffect(brush, word, Rgb(0x7d3194)); }},
    {"rest", [](Brush& brush, auto word) { PaintEffect(brush, word, Rgb(0x4b413a)); }},
    {"gather", [](Brush& brush, auto word) { PaintAttentionRing(brush, NumberIn(word) / 29.0f); }},
    {"task", PaintTask},
    {"task-on-card", PaintTaskOnCard},
    {"deed", PaintDeed},
    {"tab-icon", PaintTabIcon},
    {"slot", PaintSlotFor},
    {"unworn", PaintUnwornSlot},
    {"drawing", [](Brush& brush, auto word) { PaintDrawing(brush, word, brush.Whole()); }},
    {"scene", PaintScene},
    {"banner", PaintBanner},
    {"dusk", PaintDusk},
    {"globe", PaintGlobe},
    {"plaque", PaintPlaque},
    {"choice", PaintUnchosenTag},
    {"chosen", PaintChosenTag},
    {"niches", PaintNiches},
    {"later-place", PaintLaterPlace},
    {"light-on-road", PaintLightOnRoadTo},
    {"ware", PaintWare},
    {"exhibit", PaintExhibit},
    {"grey", PaintDisabled},
    {"tile", PaintTile},
    {"lantern", PaintLantern},
    {"floating-lantern", PaintFloatingLantern},
    {"bull", PaintBull},
    {"race-gate", PaintRaceGate},
    {"firework", PaintFirework},
    {"snowman", PaintSnowman},
    {"leaf",
     [](Brush& brush, auto number) {
       PaintDrawing(brush, "places/leaf", brush.Whole(), {{fmt::format("view{}", number), "red"}});
     }},
};

}  // namespace

// Returns the text style with this name, such as "title": its font, the height of its characters,
// and its colour. Unknown names get the style "body".
TextStyle Theme::TextStyleOf(std::string_view name) {
  static constexpr Color plain = Rgb(0xffffff), faint = Rgb(0x8a8a8a);
  static constexpr std::pair<std::string_view, TextStyle> styles[] = {
      {"heading", {Face::Heading, 40, plain}}, {"title", {Face::Heading, 30, plain}},
      {"button", {Face::Heading, 26, plain}},  {"body", {Face::Body, 22, plain}},
      {"small", {Face::Body, 18, plain}},      {"count", {Face::Heading, 16, plain}},
      {"faint", {Face::Body, 20, faint}}};
  const TextStyle* style = Find(styles, name);
  return style ? *style : *Find(styles, "body");
}

// Paints an item. "item3 剑" is a sword (剑) of quality 3, and "剑" one without a quality.
static void PaintItemNamed(Brush& brush, std::string_view name) {
  constexpr std::string_view start = "item";
  const auto [first, item] = SplitAtSpace(name);
  const bool hasQuality = first.starts_with(start) && !item.empty();
  if (hasQuality) return PaintItem(brush, item, /*quality=*/first.substr(start.size()));
  // Items have Chinese names. So somebody has misspelt the name of another picture.
  if (IsLatin(name)) Log::Error("There is no picture called {}", name);
  PaintItem(brush, name, /*quality=*/"");
}

// Paints the picture that a page calls by this name, such as "page", "scroll 炼器", or an item's
// name. `width` and `height` are in pixels.
Bitmap Theme::Paint(std::string_view name, int width, int height, float pixelsPerUnit) {
  Bitmap bitmap(width, height);
  Brush brush(bitmap, pixelsPerUnit);
  if (PaintPictureNamed(brush, name)) return bitmap;  // has only one version, such as "page"
  // A table of the game calls the pictures of palace buildings by its own names, like
  // "jianzao1001".
  if (PaintPalaceBuilding(brush, name)) return bitmap;
  // Other kinds have many versions. In "scroll 炼器", the word 炼器 says which one it is. Kinds
  // that take several milliseconds have a list of their own.
  const auto [kind, word] = SplitAtSpace(name);
  if (const auto* paintSlowly = Find(slowKinds, kind))
    (*paintSlowly)(brush, word);
  else if (const auto* paint = Find(kinds, kind))
    (*paint)(brush, word);
  else
    PaintItemNamed(brush, name);
  return bitmap;
}

bool Theme::IsSlow(std::string_view name) {
  return Find(slowKinds, SplitAtSpace(name).first);
}
