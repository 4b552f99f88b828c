#include "spare/localdb/PlayerInfoManager.h"

#include "config/NetManager.h"
#include "config/character.h"
#include "config/cultivationrows.h"
#include "config/vip.h"
#include "core/GameUpdate.h"
#include "core/MessageManger.h"
#include "core/ToolManager.h"
#include "engine/Assets.h"
#include "engine/Log.h"
#include "engine/SceneObject.h"
#include "player/CharacterData.h"
#include "player/records/dress.h"
#include "spare/localdb/localplaces.h"
#include "spare/localdb/saved.h"

namespace {

// Completes a character who was read from the saved game.
void Complete(CharacterData& character) {
  character.job = OfflineGame().characterLocalInfo[character.id].job;
  character.InitLevelData();
  character.AddExp(character.exp, /*isTotal=*/true);  // may bring a level
  character.InitEquipedSkill();
}

// The points for the next realm can't be negative. The saved game has a second count of them,
// jingjieXiuwei, which nothing uses. Above the first realm, it is 0 when they are.
void CorrectRealmPoints(PlayerInfoManager& game) {
  const bool hasNone = game.jingjieLevel > 1 && game.jingjieCurrentXiuwei == 0;
  if (hasNone && game.jingjieXiuwei > 0) game.jingjieXiuwei = 0;
  if (game.jingjieCurrentXiuwei < 0) game.jingjieCurrentXiuwei = 0;
}

}  // namespace

PlayerInfoManager& PlayerInfoManager::Instance() {
  NetManager& service = *NetManager::_instance;
  if (_instance && _instance->account == service._id) return *_instance;
  if (_instance) _instance->Object().Destroy();
  return service.Object().Make("PlayerInfoManager").Add<PlayerInfoManager>();
}

// Runs one step of loading a saved game. Only logs its errors, so that the next steps still run.
void PlayerInfoManager::Try(const char* what, const std::function<void()>& step) const {
  try {
    step();
  } catch (const std::exception& fault) {
    Log::Error("offline game, {}: {}", what, fault.what());
  }
}

void PlayerInfoManager::Tell(const std::string& text) const {
  if (isMaking)
    Log::Info("offline game: {}", text);
  else
    MessageManger::Show(text);
}

// Loads the tables and the saved game. The steps without `Try` handle damaged parts themselves.
void PlayerInfoManager::OnCreate() {
  _instance = this;
  account = NetManager::_instance->_id;
  Try("the time of the last visit",
      [this] { ReadLinshiDataInfoForGameRead("linshiDataInfoForGameRead"); });
  LoadTables();

  const std::shared_ptr<const Json> file =
      NetManager::_instance->ReadAllDataLocal("allDataLocalInfo");
  const Json* record = file && file->contains("data") ? &file->at("data") : nullptr;
  ReadPlayer(record);
  isVolumnOpen = true;  // unless the settings say otherwise
  Try("the settings", [this] { ReadServerData("localSettings"); });
  ReadProgress(record);
  ReadItems(record);

  InitData();
  Try("the privileges", [this] { SetVipData(); });
  // Some sects invite new characters by chance. Those that haven't yet can do it at a later start.
  constexpr int newCharacter = 101;  // an occasion in menpaiCheckData
  Try("the sects", [this] { CheckMenpaiMeet(newCharacter, /*param=*/0); });
  Try("the tower", [this] { SetHpTianji(/*containChar=*/true); });
  InitTianjiCharcterShangzhen();
  for (const auto& [hero, character] : characterData) character->SetStartGameJustEquipOnFinished();
  isMaking = false;
}

void PlayerInfoManager::OnFirstFrame() {
  OnPlayerInfoChanged.Fire(InfoType::All);
  GCManager::GC(true);
}

// Completes the characters of the saved game, puts them into the party, and computes their stats.
void PlayerInfoManager::InitData() {
  Shared<ChenghaoItem> wornTitle;
  for (const auto& [id, title] : chenghaoItem)
    if (title->isDressd && !wornTitle) wornTitle = title;

  for (const auto& [hero, character] : characterData) {
    Try("a character", [&character = *character] { Complete(character); });
    if (!character->config) continue;  // a hero without a table row can't be in the party
    if (character->pos == 1) character01 = character;
    if (character->pos == 2) character02 = character;
    if (character->pos == 3) character03 = character;
    if (character->IsMainCharacter()) character->chenghaoItem = wornTitle;
    Try("a character", [&character = *character] { character.UpdateCharacterPro(); });
  }
  if (!character01) Log::Error("offline game: the party has no leader");
  CorrectRealmPoints(*this);
}

// Sets the limits and times that depend on the player's VIP level.
void PlayerInfoManager::SetVipData() {
  // How many pieces of red equipment the player can find in a day. The month card adds one.
  redEquipMaxNum = isTodayGetYueka == 1 ? 6 : 5;
  for (int levelWithOneMore : {5, 7, 8})
    if (vipLv >= levelWithOneMore) ++redEquipMaxNum;
  const VipData& row = vipData[vipLv];
  if (character01) character01->UpdateCharacterPro();  // VIP levels also strengthen him
  combatSpeed = row.combatSpeed;
  leaveTime = row.leaveTime;
  waitTime = row.waitTime;
  fubenTimesLimit = row.fubenTimes;
  saodangTimesLimit = row.saodangTimes;
}

bool PlayerInfoManager::CheckServerVersion() const {
  Log::Info("serverVersion:{}------> version:{}", serverVersion, NetManager::version);
  return ToolManager::CompareVersions(NetManager::version, serverVersion) < 0;
}

std::string PlayerInfoManager::ReadLocalStr(const std::string& fileName, bool panduanPlatform) {
  const bool isIphone = panduanPlatform && NetManager::severPlatForm == SeverPlatForm::Iphone;
  const std::string path = (isIphone ? "Data/iosData/" : "Data/") + fileName;
  if (auto text = Assets::Read(path + ".txt")) return *text;
  throw std::runtime_error("there is no text " + path);
}
