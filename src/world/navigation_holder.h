#pragma once

#include "engine/scene/rows.h"

class Widget;

/// One dot of a NavigationHolder.
class NavigationDot : public Component {
 public:
  void SetActive() { Show(true); }
  void SetInactive() { Show(false); }

 private:
  void Show(bool current);

  Ref<Widget> off, on;
};

/// A page indicator: a row of dots, one for each page, with the current one lit.
class NavigationHolder : public Component {
 public:
  void SetNavigation(int pages);
  void SetPage(int page);

 private:
  Rows<NavigationDot> dot;
  int DOT_WIDTH = 60;
};
