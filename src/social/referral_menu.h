#pragma once

#include <string>
#include <vector>

#include "core/q_config.h"
#include "ui/popups/popup_base.h"

class Label;

/// A way to share the player's code, offered only on certain platforms.
class ReferralOption : public Component {
 public:
  bool IsOffered() const;

 private:
  std::vector<Platform> platforms;
};

/// The popup with the player's own code and the ways to share it.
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
  /// Returns a text with the code and the link filled in.
  std::string Invitation(const char* key) const;

  Ref<Label> CodeLabel;
  std::vector<Ref<ReferralOption>> Options;
  // Addresses: the link for invitations, the game's page, its picture and its page in the store.
  std::string oneLink, gamePage, sharePicture, appLink;
};
