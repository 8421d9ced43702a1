#include "ui/widgets/context_menu_option_script.h"

#include "core/localization_controller.h"
#include "engine/base/enum.h"
#include "engine/input/touch.h"
#include "engine/scene/class_table.h"
#include "engine/text/label.h"
#include "teams/sfs_player_room_data.h"
#include "ui/widgets/context_menu_script.h"
#include "world/location.h"
#include "world/player_navigation_controller.h"

template class ClassTable<ContextMenuOptionScript, Field<&ContextMenuOptionScript::Background>,
                          Field<&ContextMenuOptionScript::TitleLabel>,
                          Field<&ContextMenuOptionScript::oneLineHeight>,
                          Tap<&ContextMenuOptionScript::OnClickHandler>,
                          Tap<&ContextMenuOptionScript::OnHoverOverHandler>,
                          Tap<&ContextMenuOptionScript::OnHoverOutHandler>>;

namespace {
/// "Join [gametype] in [saloonname]", for the table at which a friend sits; "" when there is none.
std::string TextOfTable(const ContextMenuOption& option) {
  const auto room = option.data.As<Shared<SFSPlayerRoomData>>();
  const Ref<Location> location = PlayerNavigationController::Instance().GetLocationBySaloonId(
      room ? room->saloonId : SFSPlayerRoomData().saloonId);
  if (!location) return "";
  std::string text = Translate(option.languageKey);
  const auto put = [&](std::string_view mark, const std::string& key) {
    if (const size_t at = text.find(mark); at != text.npos)
      text.replace(at, mark.size(), Translate(key));
  };
  put("[gametype]", EnumName(location->type()));
  put("[saloonname]", location->languageKeyName());
  return text;
}
bool IsZero(Color color) { return color == Color{0, 0, 0, 0}; }
}  // namespace

void ContextMenuOptionScript::SetInfo(const ContextMenuOption& option,
                                      ContextMenuScript& contextMenuParent, Color textColor,
                                      Color selectionColor) {
  contextMenuscript_ = contextMenuParent;
  contextMenuOption_ = option;
  object().name = option.optionName;
  Background->object().SetActive(false);
  Background->color =
      IsZero(selectionColor) ? ContextMenuScript::SELECTION_BLACK_COLOR : selectionColor;
  TitleLabel->color = IsZero(textColor) ? ContextMenuScript::BLACK_COLOR : textColor;

  const bool table = option.optionName == "JoinPoker" || option.optionName == "RequestPokerAccess";
  std::string text = table ? TextOfTable(option) : option.languageKey;
  if (!table && !text.empty()) text = Translate(text);
  TitleLabel->SetHeight(0);  // of one line, or of as many as it takes
  TitleLabel->SetOverflow(table ? Overflow::Grow : Overflow::Shrink);
  TitleLabel->SetText(text.empty() ? option.optionName : text);

  const float height = TitleLabel->printedHeight();
  object().SetSize({object().size().x, height});
  object().Require<TouchArea>().size.y = height + float(oneLineHeight);
}

void ContextMenuOptionScript::OnClickHandler() {
  contextMenuscript_->OnContextMenuOptionClicked(contextMenuOption_);
}
void ContextMenuOptionScript::OnHoverOverHandler() { Background->object().SetActive(true); }
void ContextMenuOptionScript::OnHoverOutHandler() { Background->object().SetActive(false); }
