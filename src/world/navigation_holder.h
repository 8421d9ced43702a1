#pragma once

#include "engine/scene/rows.h"

class Widget;

/// One of a row of page dots.
class NavigationDot : public Component {
 public:
  void SetActive() { Show(true); }
  void SetInactive() { Show(false); }

 private:
  void Show(bool current);

  Ref<Widget> off, on;
};

/// A row of dots, one for each page; that of the current one is lit.
class NavigationHolder : public Component {
 public:
  void SetNavigation(int pages);
  void SetPage(int page);

 private:
  Rows<NavigationDot> dot;
  int DOT_WIDTH = 60;
};
