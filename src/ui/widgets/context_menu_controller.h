#pragma once

#include <optional>
#include <string>

#include "engine/scene/manager.h"
#include "ui/widgets/context_menu_option.h"
#include "ui/widgets/context_menu_script.h"

/// The one context menu, which opens at the last touch. Clear(), AddItem() for each line, Show();
/// then OnOptionClicked tells the choice, and "Close" when the menu goes.
class ContextMenuController : public Manager<ContextMenuController> {
 public:
  Event<int, ContextMenuOption> OnOptionClicked;  // with the id given to Show()

  void Init(Object& parent);
  void AddItem(ContextMenuOption option);
  /// Without a colour, or with an all-zero one, the background has the menu's own.
  void Show(int menuId, const std::string& backgroundSprite,
            std::optional<Color> backgroundColor = {});
  void SetTextColor(Color color);  // of the next Show()
  void SetTextSelectionColor(Color color);
  int openMenu() const;  // the id given to Show(); 0: none is open
  void Clear();
  void CloseSelf();

 private:
  Ref<ContextMenuScript> contextMenu_;
};
