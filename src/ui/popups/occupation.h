#pragma once

#include "core/brought.h"
#include "ui/popups/popup_base.h"

/// What keeps the player busy: a game, the shop, the tutorial. Popups wait until it is over, but
/// for those whose templates let them come meanwhile. The room in which he is busy brings it along:
///
///   const Occupation shopping{&PopupBase::ShowInShop,
///                             [] { return ShopController::Instance().isOpen(); }};
struct Occupation : Brought<Occupation> {
  Occupation(bool PopupBase::* allowed, bool (*isOn)(), void (*goBack)() = nullptr)
      : allowed(allowed), isOn(isOn), goBack(goBack) {}

  /// Whether he is busy with something of that kind: &PopupBase::ShowInPoker is any game.
  static bool IsOn(bool PopupBase::* kind);

  bool PopupBase::* const allowed;
  bool (*const isOn)();
  void (*const goBack)();  // the back key in the middle of it; none: as elsewhere
};
