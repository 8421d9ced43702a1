#include "ui/widgets/context_menu_controller.h"

#include <utility>

#include "engine/drawing/widget.h"
#include "engine/input/input.h"
#include "engine/scene/class_table.h"
#include "engine/scene/template.h"

template class ClassTable<ContextMenuController>;

void ContextMenuController::Init(Object& parent) {
  Object& menu = AddChild("Object - Context Menu", parent, Start::Hidden);
  menu.SetLayer(21);
  menu.Require<Panel>().depth = 1000;
  mContextMenu = menu.Require<ContextMenuScript>();
}

void ContextMenuController::AddItem(const std::string& optionName, const std::string& languageKey,
                                    Value data) {
  mContextMenu->AddItem({optionName, languageKey, std::move(data)});
}
void ContextMenuController::Show(int menuId, const std::string& backgroundSprite,
                                 Color backgroundColor) {
  mContextMenu->MenuId = menuId;
  mContextMenu->object().SetWorldPosition({Input::Instance().lastTouch(), 0});
  mContextMenu->Show(backgroundSprite, backgroundColor);
}
void ContextMenuController::SetTextColor(Color color) { mContextMenu->SetTextColor(color); }
void ContextMenuController::SetTextSelectionColor(Color color) {
  mContextMenu->SetTextSelectionColor(color);
}
void ContextMenuController::Clear() { mContextMenu->Clear(); }
void ContextMenuController::CloseSelf() { mContextMenu->CloseSelf(); }
