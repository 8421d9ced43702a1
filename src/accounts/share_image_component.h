#pragma once

#include <string>

#include "engine/drawing/picture.h"
#include "ui/popups/popup_base.h"

class TextField;
class Texture;

/// Posts a picture of the table on Facebook, with a message. Its argument is the list [picture,
/// message].
class ShareImageComponent : public PopupBase {
 public:
  bool CustomCheck(const Value&) override;
  void CustomStart(const Value& argument) override;
  void Closed() override;

 private:
  void SharePressed();
  void ShareImage();
  void PublishRightsGranted();
  void PublishRightsFailed(std::string);
  void StopListening();

  Ref<Texture> imageTextureHolder;
  Ref<TextField> MessageInput;
};
