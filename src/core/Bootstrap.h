#pragma once

#include <string>

#include "engine/Component.h"

enum class ADSDKMODE { None, ADTessal };

// The first object that the start-up scene makes. It outlives the scenes, and so do the other
// components on it (Zelph::SingletonMono).
class Bootstrap final : public Component {
 public:
  static inline Ref<Bootstrap> _instance;

  // --- Set for each build ---
  static inline bool bLocalTest = false;    // server 301 is this machine
  static inline bool bQuDaoBaiBao = false;  // under review by a store
  static inline bool bZelphu = false;       // the publisher's build
  static inline bool isIphone = false;
  static inline ADSDKMODE admode = ADSDKMODE::None;
  static inline std::string checkUpdateKey = "no-update01";
  // Addresses on the file server: what says whether there is an update, and the folder of the
  // resources.
  static inline std::string hfsCheckUrl, hfsUrl;

  // --- Of this run ---
  static inline std::string resVersion = "1.0.0";  // of the resources
  static inline bool skipShenHe = false;           // no update of the resources
  static inline bool bZelphuChangeAccount = false, bZelphuZhuXiao = false;

  // Tells the publisher's backend about the player, in the publisher's build. The keys are "nick",
  // "id", "level", "jj_level" and "vip". The body is in src/sdk.
  static void SetZelphuPlayerInfo(const std::string& key, const std::string& value);

  void StartCheckRES();  // unpacks the shipped resources, then goes on to the login

  // Sets the height of the screen's notch, in units of a screen that is 640 wide. Only the first
  // call counts.
  static void SetTempScreenHeight(float value);
  // Moves an object clear of the notch. mid: 1 hangs from the top, -1 stands at the bottom, any
  // other value fills the height.
  static void SetWindowHeight(SceneObject& rect, int mid);

 protected:
  void BeforeCreate() override { _instance = this; }
  void OnDestroyed() override {
    bSetScreenHeight = false;
    tempScreenHeight = 0;
  }

 private:
  static inline bool bSetScreenHeight = false;
  static inline float tempScreenHeight = 0;
};
