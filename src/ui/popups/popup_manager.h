#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/scene/manager.h"

class PopupBase;

/// The name of a popup, as PopupManager takes it: that of its template, or this one of its class.
///
///   class FriendsMenu;
///   PopupManager::Instance().AddToQueue(popupOf<FriendsMenu>);
template <class Popup>
inline const std::string popupOf = "<" + std::string(TypeName<Popup>()) + ">";

/// The templates of a folder: "popups" are made below the top bar, on the level of the menus,
/// "notices" lie above everything and are there before the login.
std::vector<std::string> PopupsIn(const std::string& folder);
/// Makes a hidden copy of every template below the holder, on its layer, and gives their popups to
/// PopupManager, under the names of their files.
void HostPopups(const std::vector<std::string>& templates, Object& holder);

/// Decides which popup is shown when. Code asks for a popup by name, with one argument. An instant
/// request is shown at once, on top of what is open. The others wait until nothing is open and the
/// popup's rules allow it; then the highest priority comes first.
class PopupManager : public Manager<PopupManager> {
 public:
  static bool IsPlaying();  // poker or blackjack

  void Init();                                              // until then everything waits
  void AddPopups(const std::vector<Ref<Object>>& objects);  // those that are popups

  void AddToQueue(const std::string& popupName, const Value& argument = {},
                  bool instantShow = false, const std::string& tagName = "default");
  /// Shows it at once, on top of what is open.
  void Open(const std::string& popupName, const Value& argument = {}) {
    AddToQueue(popupName, argument, true);
  }
  void AddToQueue(Object& popup, const Value& argument = {}, bool instantShow = false,
                  const std::string& tagName = "default");
  /// Takes back what waits for popups that were last asked for with this tag.
  void RemoveFromQByTag(const std::string& tagName);
  /// Shows the next one, if its turn has come.
  void CheckForPopup();
  /// Tells a popup something, whether it is open or not.
  void TriggerAction(const std::string& popupName, const Value& argument = {});

  void ClosePopup(PopupBase& popup);
  void ClosePopup(const std::string& popupName);
  void CloseLatestPopup();  // as the back key does: the next one does not come by itself
  void CloseAllPopups();
  void ClosedPopup(PopupBase& popup);  // popups tell it

  bool IsWaiting(const PopupBase& popup) const;  // for its turn
  bool CheckForPopupOpen() const;
  bool CheckIfPopupOpen(const std::string& popupName) const;

 private:
  struct Request {
    int key;
    Ref<PopupBase> popup;
    Value argument;
  };

  void CloseByBlocker();
  PopupBase* FindPopup(const std::string& popupName) const;
  void Queue(PopupBase& popup, const Value& argument, bool instantShow, const std::string& tagName);
  void ForgetHidden();
  std::optional<int> Next();  // the key of the one whose turn it is
  void Show(int key);

  std::vector<Ref<PopupBase>> availablePopups_;
  std::vector<Request> queue_;
  std::vector<Ref<PopupBase>> currentOpenPopups_;  // in the order in which they were shown
  int lastKey_ = 0;
  bool inited_ = false;
  bool popupOpen_ = false;  // one was shown and has not told yet that it closed
  Ref<Object> mBlocker;
};
