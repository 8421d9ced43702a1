#include "poker/lobby/table_dialogue.h"

#include "engine/scene/class_table.h"
#include "poker/table/poker_event_handler.h"

template class ClassTable<TableDialogue>;

PokerEvents& TableDialogue::Events() {
  if (!events_) events_ = *PokerEventHandler::Instance().GetPokerEvents(object().Root().id());
  return *events_;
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
