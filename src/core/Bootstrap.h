#pragma once

#include <string>

#include "engine/Component.h"

enum class ADSDKMODE { None, ADTessal };

// The object that the start-up scene begins with. It outlives the scenes until the player logs out,
// and carries the components that must do so too (Zelph::SingletonMono).
class Bootstrap final : public Component {
 public:
  static inline Ref<Bootstrap> _instance;

  // --- Set for each build ---
  static inline std::string keys;           // scrambles caches and the bodies of account requests
  static inline bool bLocalTest = false;    // server 301 is this machine
  static inline bool bQuDaoBaiBao = false;  // under review by a store
  static inline bool bZelphu = false;       // the publisher's build
  static inline bool isIphone = false;
  static inline ADSDKMODE admode = ADSDKMODE::None;
  static inline std::string checkUpdateKey = "no-update01";
  static inline std::string hfsCheckUrl,
      hfsUrl;  // the file server: the review check, the resources

  // --- Of this run ---
  static inline std::string resVersion = "1.0.0";  // of the resources
  static inline bool skipShenHe = false;           // no update of the resources
  static inline bool bZelphuChangeAccount = false, bZelphuZhuXiao = false;

  // What the publisher wants to know of the player.
  static constexpr const char *PLAYER_NICK = "nick", *PLAYER_ID = "id", *PLAYER_LEVEL = "level",
                              *PLAYER_JJ_LEVEL = "jj_level", *PLAYER_VIP_LEVEL = "vip";
  void SetZelphuPlayerInfo(const std::string& key, const std::string& value);

  void StartCheckRES();  // unpacks the shipped resources, then goes on to the login
  void LoginOut();       // the start-up scene, loaded next, brings a new one

  bool GetIsGoServer() const { return true; }

  // The height of the screen's notch, for a screen 640 wide. The first one counts.
  static void SetTempScreenHeight(float value);
  // Moves an object clear of the notch. mid: 1 hangs from the top, -1 stands at the bottom, any
  // other value fills the height.
  static void SetWindowHeight(SceneObject& rect, int mid);

 protected:
  void BeforeCreate() override { _instance = this; }
  void OnCreate() override;
  void OnFirstFrame() override;

 private:
  static inline bool bSetScreenHeight = false;
  static inline float tempScreenHeight = 0;
};
