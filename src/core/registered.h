#pragma once

#include <vector>

/// Lets lower rooms use objects that upper rooms define, without knowing those rooms. Each object's
/// type derives from this, and it is defined next to the code that it stands for:
///
///   const Occupation shopping{&PopupBase::ShowInShop,
///                             [] { return ShopController::Instance().isOpen(); }};
///
/// The objects live as long as the program and may be defined in any order.
template <class T>
class Registered {
 public:
  static const std::vector<const T*>& All() { return List(); }

 protected:
  Registered() { List().push_back(static_cast<const T*>(this)); }
  Registered(const Registered&) = delete;
  ~Registered() = default;

 private:
  static std::vector<const T*>& List() {
    static std::vector<const T*> all;
    return all;
  }
};
