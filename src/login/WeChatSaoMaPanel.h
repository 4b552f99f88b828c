#pragma once

#include "ui/SinglePanel.h"

// Logs in by a code that the player's phone scans.
class WeChatSaoMaPanel final : public SinglePanel<WeChatSaoMaPanel> {
 public:
  void ShowErWeiMaImage(const std::string& value);  // a picture in Base64
  void SetSaoMa();                                  // scanned
  void SetSaoMaAgree(const std::string& value);     // confirmed on the phone

 private:
  Label Text_TitleText{this, "#TitleText"};
  Image Image_Image{this, "#Image"};
};
