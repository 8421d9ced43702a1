#include "ui/widgets/context_menu_script.h"

#include <algorithm>
#include <cmath>

#include "engine/drawing/widget.h"
#include "engine/input/input.h"
#include "engine/scene/camera.h"
#include "engine/scene/class_table.h"
#include "engine/scene/layout.h"
#include "ui/widgets/context_menu_controller.h"
#include "ui/widgets/context_menu_option_script.h"

template class ClassTable<
    ContextMenuScript, Field<&ContextMenuScript::table>, Field<&ContextMenuScript::OptionObject>,
    Optional<&ContextMenuScript::DividerObject>, Field<&ContextMenuScript::BackgroundSpriteAtlas1>,
    Field<&ContextMenuScript::BackgroundSpriteAtlas2>, Field<&ContextMenuScript::OffSet>>;

namespace {
/// A hidden row of those that were made, or a new one; shown, and the last of its table.
Object& NextRow(const Object& original, Object& parent, std::vector<Ref<Object>>& rows) {
  const auto free =
      std::ranges::find_if(rows, [](const Ref<Object>& row) { return !row->activeSelf(); });
  Object& row = free == rows.end() ? *rows.emplace_back(Copy(original, parent)) : **free;
  row.SetPlaceInParent(parent.children().size() - 1);
  row.SetActive(true);
  return row;
}
int CountShown(const std::vector<Ref<Object>>& rows) {
  return int(std::ranges::count_if(rows, [](const Ref<Object>& row) { return row->activeSelf(); }));
}
}  // namespace

void ContextMenuScript::OnCreate() {
  OptionObject->SetActive(false);
  if (DividerObject) DividerObject->SetActive(false);
}

void ContextMenuScript::Show(const std::string& backgroundSprite, Color backgroundColor) {
  object().SetActive(true);
  IsOpen = true;  // a tap closes it, whatever goes wrong with its rows
  SetBackground(backgroundSprite, backgroundColor);
  object().pose.position += glm::vec3(OffSet, 0);
  AddRows();
  textColor_ = BLACK_COLOR;
  textSelectionColor_ = SELECTION_BLACK_COLOR;
  Fit();

  // Below a touch in the upper half of the screen, above it in the lower half, and never cut off.
  const Bounds menu = WorldBounds(object());
  const Bounds view = CameraThatDraws(object())->View();
  const float half = menu.Size().y / 2;
  glm::vec3 place = object().WorldPosition();
  place.x += std::max(view.low.x - menu.low.x, 0.0f) + std::min(view.high.x - menu.high.x, 0.0f);
  place.y += Input::Instance().lastTouch().y > 0 ? -(half + 0.2f) : half - 0.05f;
  object().SetWorldPosition(place);
}

void ContextMenuScript::SetBackground(const std::string& name, Color color) {
  if (color == Color{0, 0, 0, 0}) color = DEFAULT_COLOR;
  BackgroundSpriteAtlas1->object().SetActive(name == SQUARE_BACKGROUND);
  BackgroundSpriteAtlas2->object().SetActive(name == DEFAULT_BACKGROUND);
  BackgroundSpriteAtlas1->color = BackgroundSpriteAtlas2->color = color;
  if (name == SQUARE_BACKGROUND) padding_ = {.top = 16, .bottom = 20};
  if (name == DEFAULT_BACKGROUND) padding_ = {.top = 23, .bottom = 47, .left = 110, .right = 110};
}

void ContextMenuScript::AddRows() {
  Object& rows = table->object();
  for (size_t i = 0; i < optionsList_.size(); ++i) {
    Object& row = NextRow(*OptionObject, rows, options_);
    row.Require<ContextMenuOptionScript>().SetInfo(optionsList_[i], *this, textColor_,
                                                   textSelectionColor_);
    if (i + 1 < optionsList_.size() && DividerObject) NextRow(*DividerObject, rows, dividers_);
  }
}

void ContextMenuScript::Fit() {
  table->Layout();
  const auto& [top, bottom, left, right] = padding_;
  float height = float(top + bottom);
  for (const Ref<Object>& row : options_)
    if (row->activeSelf()) height += row->size().y;
  if (DividerObject) height += DividerObject->size().y * float(CountShown(dividers_));
  const float width = std::round(OptionObject->size().x) + float(left + right);
  for (const Ref<Sprite>& background : {BackgroundSpriteAtlas1, BackgroundSpriteAtlas2}) {
    background->object().SetSize({width, height});
    background->object().pose.position = {right / 2 - left / 2, top / 2 - bottom / 2, 0};
  }
}

void ContextMenuScript::Clear() {
  for (const auto* rows : {&options_, &dividers_})
    for (const Ref<Object>& row : *rows) row->SetActive(false);
  optionsList_.clear();
  object().SetActive(false);
}
void ContextMenuScript::CloseSelf() {
  IsOpen = false;
  ContextMenuController::Instance().OnOptionClicked(MenuId, {.optionName = "Close"});
  Clear();
}
void ContextMenuScript::OnContextMenuOptionClicked(const ContextMenuOption& option) {
  ContextMenuController::Instance().OnOptionClicked(MenuId, option);
}
int ContextMenuScript::getActiveOptionCount() const { return CountShown(options_); }

/// Any release closes it. That of the tap which opened it came before its first frame.
void ContextMenuScript::OnFrame() {
  if (IsOpen && Input::Instance().released()) CloseSelf();
}
