#pragma once

#include <string>

#include "engine/Component.h"

enum class ADSDKMODE { None, ADTessal };

// The first component of the game, which the start-up scene creates. Its scene object stays when
// the scene changes. So components that must exist in every scene are added to the same object (see
// SingletonMono).
class Bootstrap final : public Component {
 public:
  static inline Ref<Bootstrap> _instance;

  // --- Set for each build ---
  static inline bool bLocalTest = false;    // server 301 is this computer
  static inline bool bQuDaoBaiBao = false;  // the build that an app store reviews
  static inline bool bZelphu = false;       // the publisher's build
  static inline bool isIphone = false;
  static inline ADSDKMODE admode = ADSDKMODE::None;
  static inline std::string checkUpdateKey = "no-update01";
  // Addresses on the file server: the file that tells whether there is an update, and the folder
  // with the resources.
  static inline std::string hfsCheckUrl, hfsUrl;

  // --- Set while the program runs ---
  static inline std::string resVersion = "1.0.0";  // the version of the resources
  static inline bool skipShenHe = false;           // the file server says that there is no update
  static inline bool bZelphuChangeAccount = false, bZelphuZhuXiao = false;

  // In the publisher's build, sends a value of the player to the publisher's backend. The keys are
  // "nick", "id", "level", "jj_level" and "vip". The function is defined in src/sdk.
  static void SetZelphuPlayerInfo(const std::string& key, const std::string& value);

  void StartCheckRES();  // unpacks the shipped resources, then opens the login

  // Sets the height of the screen's notch, in pixels of a screen that is 640 wide. Only the first
  // call has an effect.
  static void SetTempScreenHeight(float value);
  // Moves an object so that the notch doesn't cover it. mid is 1 for an object at the top of the
  // screen, -1 for one at the bottom, and any other value for one that fills the height.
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
