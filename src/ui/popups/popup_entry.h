#pragma once

#include <string>
#include <vector>

#include "core/brought.h"
#include "engine/base/ref.h"
#include "ui/popups/popup_entry.h"

class Object;

/// Who makes a popup: the top bar those on the level of the menus, the UI holder those that lie
/// above everything or are there before the login.
enum class PopupHost { TopBar, Holder };

/// The name of a popup, as PopupManager takes it. Its template is popups/<name>.xml. The popup's
/// class has one:
///
///   static inline const PopupEntry popup{"FriendsMenu"};
class PopupEntry : public Brought<PopupEntry> {
 public:
  PopupEntry(const char* name, PopupHost host = PopupHost::TopBar) : name_(name), host_(host) {}
  operator const std::string&() const { return name_; }
  std::string TemplateName() const { return "popups/" + name_; }

  /// The templates of a host's popups.
  static std::vector<std::string> TemplatesOf(PopupHost host);

 private:
  std::string name_;
  PopupHost host_;
};

/// Makes a hidden copy of every template below the holder, on its layer, and gives their popups to
/// PopupManager, under the names of their files.
void HostPopups(const std::vector<std::string>& templates, Object& holder);
