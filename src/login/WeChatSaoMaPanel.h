#pragma once

#include "ui/SinglePanel.h"

// Logs in with a QR code, which the player scans with his phone.
class WeChatSaoMaPanel final : public SinglePanel<WeChatSaoMaPanel> {
 public:
  void ShowErWeiMaImage(const std::string& value);  // a picture in Base64
  void SetSaoMa();                                  // the code was scanned
  void SetSaoMaAgree(const std::string& value);  // the player has confirmed the login on his phone

 private:
  Label Text_TitleText{this, "#TitleText"};
  Image Image_Image{this, "#Image"};
};
