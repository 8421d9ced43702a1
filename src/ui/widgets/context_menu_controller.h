#pragma once

#include <optional>
#include <string>

#include "engine/scene/manager.h"
#include "ui/widgets/context_menu_option.h"
#include "ui/widgets/context_menu_script.h"

/// The context menu, which opens at the last touch. Call Clear(), AddItem() for each row, then
/// Show(). OnOptionClicked reports the choice, and "Close" when the menu closes.
class ContextMenuController : public Manager<ContextMenuController> {
 public:
  Event<int, ContextMenuOption> OnOptionClicked;  // the id given to Show(), and the chosen row

  void Init(Object& parent);
  void AddItem(ContextMenuOption option);
  /// Opens the menu. Without a colour, or with an all-zero one, it has its default background.
  void Show(int menuId, const std::string& backgroundSprite,
            std::optional<Color> backgroundColor = {});
  void SetTextColor(Color color);  // for the next Show()
  void SetTextSelectionColor(Color color);
  int openMenu() const;  // the id given to Show(); 0: no menu is open
  void Clear();
  void CloseSelf();

 private:
  Ref<ContextMenuScript> contextMenu_;
};
