#pragma once

#include "ui/popups/popup_base.h"

class TeamChat;
class TeamCreate;
class TeamSearch;
class TitleTab;

/// The popup for teams: the page of the player's own team, or a page to found one, and the search.
class TeamMainPopup : public PopupBase {
 public:
  void CustomStart(const Value& argument) override;

 private:
  void OnCreate() override;
  void ChatPressed();
  void SearchPressed();
  void ReloadPressed();  // opens the popup again; this build's template has no button for it
  void ClosePressed() { Close(); }
  void ShowPage(bool search);
  void PrepareCreate();
  void OnTeamEntered();
  void OnTeamChanged();

  Ref<TitleTab> TabChat, TabSearch;
  Ref<TeamChat> Chat;
  Ref<TeamCreate> Create;
  Ref<TeamSearch> Search;
  bool hasTeam_ = false;
};
