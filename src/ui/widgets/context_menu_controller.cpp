#include "ui/widgets/context_menu_controller.h"

#include <utility>

#include "engine/drawing/widget.h"
#include "engine/input/input.h"
#include "engine/scene/class_table.h"
#include "engine/scene/template.h"

template class ClassTable<ContextMenuController>;

void ContextMenuController::Init(Object& parent) {
  Object& menu = AddChild("Object - Context Menu", parent, Start::Hidden);
  menu.SetLayer(Layer::Over);
  menu.Require<Panel>().depth = 1000;
  contextMenu_ = menu.Require<ContextMenuScript>();
}

void ContextMenuController::AddItem(ContextMenuOption option) {
  contextMenu_->AddItem(std::move(option));
}
void ContextMenuController::Show(int menuId, const std::string& backgroundSprite,
                                 std::optional<Color> backgroundColor) {
  contextMenu_->MenuId = menuId;
  contextMenu_->object().SetWorldPosition({Input::Instance().lastTouch(), 0});
  contextMenu_->Show(backgroundSprite, backgroundColor.value_or(Color{0, 0, 0, 0}));
}
void ContextMenuController::SetTextColor(Color color) { contextMenu_->SetTextColor(color); }
void ContextMenuController::SetTextSelectionColor(Color color) {
  contextMenu_->SetTextSelectionColor(color);
}
int ContextMenuController::openMenu() const {
  return contextMenu_ && contextMenu_->object().Active() ? contextMenu_->MenuId : 0;
}
void ContextMenuController::Clear() { contextMenu_->Clear(); }
void ContextMenuController::CloseSelf() { contextMenu_->CloseSelf(); }
