#pragma once

#include <string>

#include "engine/Component.h"

enum class ADSDKMODE { None, ADTessal };

// The object that the start begins with. It outlives the scenes, with the components on it
// (Zelph::SingletonMono).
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
  // The file server: whether there is anything new, and the resources.
  static inline std::string hfsCheckUrl, hfsUrl;

  // --- Of this run ---
  static inline std::string resVersion = "1.0.0";  // of the resources
  static inline bool skipShenHe = false;           // no update of the resources
  static inline bool bZelphuChangeAccount = false, bZelphuZhuXiao = false;

  // Tells the publisher's backend, in the publisher's build: "nick", "id", "level", "jj_level",
  // "vip". Its body stands in src/sdk.
  static void SetZelphuPlayerInfo(const std::string& key, const std::string& value);

  void StartCheckRES();  // unpacks the shipped resources, then goes on to the login

  // The height of the screen's notch, for a screen 640 wide. The first one counts.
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
