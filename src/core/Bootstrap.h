#pragma once

#include <string>

#include "engine/Component.h"

enum class ADSDKMODE { None, ADTessal };

// The settings of this build, and the first steps when the game starts.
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
  // hfsCheckUrl is the file that announces updates, hfsUrl the folder with the resources.
  static inline std::string hfsCheckUrl, hfsUrl;

  // --- Set while the program runs ---
  static inline std::string resVersion = "1.0.0";  // the version of the resources
  static inline bool skipShenHe = false;           // the file server says that there is no update
  static inline bool bZelphuChangeAccount = false, bZelphuZhuXiao = false;

  // Reports the player's "nick", "id", "level", "vip" or "jj_level" (realm) to the publisher.
  static void SetZelphuPlayerInfo(const std::string& key, const std::string& value);

  void StartCheckRES();  // unpacks the shipped resources, then opens the login

  // Sets how much of a tall screen panels leave free. Only the first call has an effect.
  static void SetTempScreenHeight(float value);
  // Keeps an object clear of the notch. `mid`: 1 at the top, -1 at the bottom, 0 over the height.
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
