#pragma once

#include <vector>

/// What the rooms of the game bring along for those below them, who don't know them. Each is an
/// object of a type that derives from this, defined beside the code that it stands for:
///
///   const Occupation shopping{&PopupBase::ShowInShop,
///                             [] { return ShopController::Instance().isOpen(); }};
///
/// They live as long as the program and may be defined in any order.
template <class T>
class Brought {
 public:
  static const std::vector<const T*>& All() { return List(); }

 protected:
  Brought() { List().push_back(static_cast<const T*>(this)); }
  Brought(const Brought&) = delete;
  ~Brought() = default;

 private:
  static std::vector<const T*>& List() {
    static std::vector<const T*> all;
    return all;
  }
};
