#include "poker/lobby/table_dialogue.h"

#include "engine/drawing/widget.h"
#include "engine/scene/class_table.h"
#include "engine/scene/tween.h"
#include "poker/table/poker_event_handler.h"

template class ClassTable<TableDialogue>;

PokerEvents& TableDialogue::Events() {
  if (!events_) events_ = *PokerEventHandler::Instance().GetPokerEvents(object().Root().id());
  return *events_;
}
void TableDialogue::OnEnable() {
  const auto frame = object().Find("Frame");
  Object& moving = frame ? *frame : object();
  moving.pose.scale = {0.92f, 0.92f};
  TweenScale(moving, {1, 1}, 0.25).Ease(Easing::OutBack).Name("pop in");
  Panel& panel = object().Require<Panel>();
  panel.alpha = 0;
  TweenAlpha(panel, 1, 0.25).Name("fade in");
}
void TableDialogue::Show() {
  object().EnsureCreated();
  object().SetActive(true);
}
void TableDialogue::Close() { object().SetActive(false); }
void TableDialogue::LeaveTable() {
  Close();
  Events().LeaveRoom();
}
