#pragma once

#include "engine/scene/pool.h"
#include "poker/table/chat_message_data.h"
#include "poker/view/table_context.h"

class ChatBalloon;

/// What the players of a table say, in balloons at their seats. Seats are those of the view.
class ChatInfoManager : public Component {
 public:
  /// Nothing while the player has switched the chat off. A new balloon replaces that of the seat.
  void ShowMessage(int playerIndex, ChatMessageData message);

 private:
  Pool<ChatBalloon> ChatInfo;
  TableContext table_{*this};
};
