#include "features/realm/DuJieEffects.h"

#include <array>

#include "core/ToolManager.h"
#include "engine/Stage.h"
#include "features/cultivation/Portrait.h"

namespace {

constexpr float secondsPerCloud = 0.7f;  // until the next one comes

float RandomTenths(int from, int below) {
  return float(ToolManager::RandomRange(from, below)) * 0.1f;
}

bool Chance(int perThousand) {
  return ToolManager::CheckRate(perThousand, 1000);
}

}  // namespace

// Lets lightning strike the player once. The object removes itself afterwards.
void AttackLeiDianItemUI::Show() {
  Sequence course(this);
  // The bolt comes down from the cloud: its segments appear one after the other.
  for (SceneObject* part : Object().Children()) {
    if (!part->Name().starts_with("segment")) continue;
    part->SetAlpha(0);
    course.Append(FadeTo(*part, 1, 0.1f)).Append(FadeTo(*part, 0, 0.4f)).Wait(0.1f);
  }
  if (SceneObject* light = Object().Find("light")) course.Insert(0.1f, FadeTo(*light, 0, 0.3f));
  if (SceneObject* cloud = Object().Find("yun"))
    course.Append(FadeTo(*cloud, 0, 0.1f)).Call({this, &AttackLeiDianItemUI::OnHuiMie});
}

// Collects the images of the thunderstorm, and hides them until they are needed.
void DuJieEffects::OnCreate() {
  const auto imagesOf = [](const Group& group) {
    const auto children = group.Object().Children();
    return Images(children.begin(), children.end());
  };
  leiyunAnims = imagesOf(clouds);
  leiJieEffectlist = imagesOf(cloudFlashes);
  leidianList = imagesOf(bolts);
  touguoShanDianList = imagesOf(strikes);
  for (const Images* list : {&leiJieEffectlist, &leidianList, &touguoShanDianList})
    for (const auto& image : *list) image->SetAlpha(0);
  for (const Image* image : {&shandianMask, &gust, &swords, &ren02, &xinmo})
    image->Object().SetAlpha(0);
  xinmo.Object().SetScale(0);
  xinmoMask.SetActive(false);
  prefabLei.SetActive(false);
  ResetClouds();
  ShowFighter();
}

void DuJieEffects::ResetClouds() {
  bShowLeiYun = true;
  leiyunIndex = 0;
  for (const auto& cloud : leiyunAnims) cloud->SetActive(false);
  calmSky.Object().SetAlpha(1);
  FadeTo(calmSky, 0, secondsPerCloud * float(leiyunAnims.size())).SetEase(Ease::InQuad);
}

// Lets clouds gather and lightning flash, with pauses of random length.
void DuJieEffects::OnFrame(float seconds) {
  PrepareNextImage();
  if (bShowLeiYun) AddClouds(seconds);
  constexpr float quicker = 0.6f;  // all pauses between flashes are shortened by this
  const float pause = nextRate * quicker;
  timer_shandian += seconds;
  if (timer_shandian < pause) return;
  timer_shandian -= pause;
  nextRate = RandomTenths(2, 20);
  ShowShanDian();
  ShowJieYunEffect();
  if (gust.Object().Alpha() == 0) Blow();
}

// Lets the clouds gather, one after the other, until all are there.
void DuJieEffects::AddClouds(float seconds) {
  timer_leiyun += seconds;
  if (timer_leiyun < secondsPerCloud) return;
  timer_leiyun -= secondsPerCloud;
  bShowLeiYun = leiyunIndex < std::ssize(leiyunAnims);
  if (!bShowLeiYun) return;
  SceneObject& cloud = *leiyunAnims[size_t(leiyunIndex++)];
  cloud.SetActive(true);
  cloud.SetAlpha(0);
  cloud.SetScale(1.5f);
  FadeTo(cloud, 1, 1.2f);
  ScaleTo(cloud, 1, 1.6f);
}

// Lets an image appear for a moment. `rise` and `fall` are in seconds.
void DuJieEffects::Flash(SceneObject& image, float rise, float fall, float brightest) {
  Sequence(this).Append(FadeTo(image, brightest, rise)).Append(FadeTo(image, 0, fall));
}

// Shows random lightning in the sky. Large bolts light up the whole sky (shandianMask).
void DuJieEffects::ShowShanDian() {
  struct Bolt {
    size_t firstImage, lastImage;  // in leidianList; all of them flash together
    int perThousand;               // how often it flashes
    bool isLarge;
  };
  constexpr Bolt sky[] = {
      {0, 0, 100, false},   {1, 1, 100, false},   {2, 2, 100, false},   {3, 3, 100, false},
      {4, 4, 100, false},   {5, 7, 100, true},    {8, 10, 100, true},   {11, 14, 200, true},
      {15, 17, 50, true},   {18, 19, 100, false}, {20, 21, 100, false}, {22, 23, 100, false},
      {24, 25, 100, false}, {26, 26, 100, false}, {27, 27, 100, false}, {28, 28, 100, false}};
  bool ShowMask = false;
  for (const Bolt& bolt : sky) {
    if (!Chance(bolt.perThousand)) continue;
    if (bolt.isLarge) ShowMask = true;
    for (size_t i = bolt.firstImage; i <= bolt.lastImage && i < leidianList.size(); ++i)
      Flash(*leidianList[i], /*rise=*/0.1f, /*fall=*/1);
  }
  if (ShowMask) Flash(shandianMask, /*rise=*/0.1f, /*fall=*/0.5f, /*brightest=*/0.5f);
}

// Lets one of the clouds flash from within.
void DuJieEffects::ShowJieYunEffect() {
  if (leiJieEffectlist.empty()) return;
  const int chosen = ToolManager::RandomRange(0, int(leiJieEffectlist.size()));
  Flash(*leiJieEffectlist[size_t(chosen)], 0.1f, 0.2f);
}

// Lets a gust of wind blow past the player, from right to left.
void DuJieEffects::Blow() {
  constexpr float way = 220, seconds = 1.2f;
  const float height = gust.Object().GetPlacement().position.y;
  gust.Object().SetPosition({way, height});
  MoveTo(gust, {-way, height}, seconds).SetEase(Ease::Linear);
  Flash(gust, /*rise=*/0.4f * seconds, /*fall=*/0.6f * seconds, /*brightest=*/0.8f);
}

// Lets a random kind of lightning strike the player.
void DuJieEffects::AddOneItemGo() {
  const auto kinds = prefabLei.Object().Children();
  if (kinds.empty()) return;
  const int chosen = ToolManager::RandomRange(0, int(kinds.size()));
  SceneObject& strike = kinds[size_t(chosen)]->Clone(parentLei);
  strike.SetActive(true);
  strike.GetOrAdd<AttackLeiDianItemUI>().Show();
  Shake(ren, /*strength=*/6, /*seconds=*/0.5f);
}

// Shows at least one random bolt of lightning that gets through the player's shield.
void DuJieEffects::ShowAttackBodyShanDian() {
  bool hasStruck = false;
  for (const auto& bolt : touguoShanDianList) {
    const bool isLastChance = !hasStruck && bolt == touguoShanDianList.back();
    constexpr int thousandths = 150;
    if (!Chance(thousandths) && !isLastChance) continue;
    hasStruck = true;
    Flash(*bolt, /*rise=*/0.1f, /*fall=*/0.5f);
  }
}

// The heart demon rushes towards the viewer: he appears, and then grows and fades.
void DuJieEffects::StrikeOfXinMo() {
  xinmoMask.SetActive(true);
  // Insert says at which second a change begins. The last number of each change is its duration.
  Sequence(this)
      .Append(FadeTo(xinmo, 0.6f, 0.1f))
      .Insert(0, ScaleTo(xinmo, 1, 0.1f))
      .Insert(0.12f, FadeTo(xinmo, 0, 0.3f))
      .Insert(0.1f, ScaleTo(xinmo, 5, 0.3f));
  After(0.45f, {this, [this] {
                  xinmo.Object().SetScale(0);
                  xinmoMask.SetActive(false);
                }});
}

void DuJieEffects::ShowXinMo() {
  StrikeOfXinMo();
  Sequence(this)
      .Wait(0.4f)
      .Append(ScaleTo(xinmo02, 1, 0.3f))
      .Insert(0.42f, FadeTo(xinmo02, 1, 0.3f));
}

void DuJieEffects::ShowXinMoIgnore() {
  StrikeOfXinMo();
}

void DuJieEffects::HideXinMo() {
  StopTweens(xinmo02);
  xinmo02.Object().SetAlpha(0);
  xinmo02.Object().SetScale(4);  // he shrinks to his usual size while he appears
}

void DuJieEffects::ShowYeHuo() {
  Flash(ren02, 0.1f, 0.2f);
}

void DuJieEffects::ShowSwords() {
  Flash(swords, 0.1f, 0.6f);
}

// Throws the player back for a moment.
void DuJieEffects::ShowWound() {
  const auto setStruck = [this](bool isStruck) {
    struck.Object().SetAlpha(isStruck ? 1 : 0);
    renFigure.Object().SetAlpha(isStruck ? 0 : 1);
  };
  setStruck(true);
  constexpr float seconds = 0.35f;
  recovery.Stop();
  recovery = After(seconds, {this, [setStruck] { setStruck(false); }});
}

void DuJieEffects::SetKneeling(bool isKneeling) {
  renFigure.SetPicture((isKneeling ? "kneeling " : "fighter ") + Portrait::LooksOfPlayer());
}

// Shows or hides the shield of light around the player.
void DuJieEffects::SetShield(bool isThere) {
  guangzhao01.SetActive(isThere);
  if (!isThere) return;
  Sequence(this)
      .Append(FadeTo(guangzhao01, 0.7f, RandomTenths(3, 10)))
      .Append(FadeTo(guangzhao01, 1, RandomTenths(2, 5)));
}

void DuJieEffects::ShowFailRen() {
  Sequence(this)
      .Append(FadeTo(failRen, 0.4f, RandomTenths(2, 10)))
      .Append(FadeTo(failRen, 1, RandomTenths(2, 5)));
  Shake(failRen, float(ToolManager::RandomRange(2, 11)), 1, 4);
}

// Paints the images that are needed later, or they would be missing for a moment. Each frame has
// time for one of them.
void DuJieEffects::PrepareNextImage() {
  const std::array images{&renFigure, &calmSky, &struck, &renPanel, &failRen};
  if (prepared.size() == images.size()) return;
  Stage& stage = Stage::Get();
  const SceneObject& object = images[prepared.size()]->Object();
  const Vec2 size = object.GetPlacement().size;  // Size() is 0 until the image is visible
  const Vec2 pixels = size * stage.screen.PixelsPerUnit();
  prepared.push_back(stage.pictures.Get(object.Get<Picture>()->Name(), pixels, stage.screen));
}

// Shows the player before the lightning strikes him, without a shield.
void DuJieEffects::ShowFighter() {
  recovery.Stop();
  ren.SetActive(true);
  renFigure.SetActive(true);
  renFigure.Object().SetAlpha(1);
  struck.Object().SetAlpha(0);
  for (const Image* later : {&guangzhao01, &guangzhao02, &goldenSky, &renPanel, &scorch, &failRen})
    later->SetActive(false);
  SetKneeling(false);
  struck.SetPicture("hurt fighter " + Portrait::LooksOfPlayer());
  renPanel.SetPicture(Portrait::OfPlayer());
  failRen.SetPicture("kneeling " + Portrait::LooksOfPlayer());
  prepared.clear();
  HideXinMo();
}

// Lets the golden sky be painted before it is needed, or it would appear all at once.
void DuJieEffects::ExpectVictory() {
  constexpr float invisible = 0.01f;  // with 0, it wouldn't be painted
  goldenSky.SetActive(true);
  goldenSky.Object().SetAlpha(invisible);
}

// Shows the player after the tribulation, in a bright light if he has won.
void DuJieEffects::ShowOutcome(bool hasWon) {
  recovery.Stop();
  ren.SetActive(hasWon);
  renFigure.SetActive(false);
  struck.Object().SetAlpha(0);
  goldenSky.SetActive(hasWon);
  goldenSky.Object().SetAlpha(0);
  FadeTo(goldenSky, 1, 1.5f);
  for (const Image* light : {&guangzhao01, &guangzhao02}) {
    StopTweens(*light);
    light->Object().SetAlpha(1);
    light->SetActive(hasWon);
  }
  renPanel.SetActive(hasWon);
  failRen.SetActive(!hasWon);
  scorch.SetActive(!hasWon);
  HideXinMo();
  failRen.SetPicture("kneeling " + Portrait::LooksOfPlayer());
}
