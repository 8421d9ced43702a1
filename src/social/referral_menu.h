#pragma once

#include <string>
#include <vector>

#include "core/q_config.h"
#include "ui/popups/popup_base.h"

class Label;

/// A way to hand on the player's code, for the kinds of builds that have it.
class ReferralOption : public Component {
 public:
  bool IsOffered() const;

 private:
  std::vector<Platform> platforms;
};

/// The player's own code, and the ways to hand it on.
class ReferralMenu : public PopupBase {
 public:
  void CustomStart(const Value& argument) override;

 private:
  void CopyCode();
  void ShareGeneric();
  void SendMail();
  void ShareOnFacebook();
  void ShareApp();
  void OpenReferralMenu();
  /// A text with the code and the link in it.
  std::string Invitation(const char* key) const;

  Ref<Label> CodeLabel;
  std::vector<Ref<ReferralOption>> Options;
  // Addresses: to the game with a code, its page, its picture, its page in the store.
  std::string oneLink, gamePage, sharePicture, appLink;
};
