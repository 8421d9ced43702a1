#pragma once

#include "engine/scene/pool.h"
#include "poker/table/chat_message_data.h"
#include "poker/view/table_context.h"

class ChatBalloon;

/// Shows the players' chat messages in balloons at their seats. Seats have the view's numbers.
class ChatInfoManager : public Component {
 public:
  /// Replaces the seat's earlier balloon. Does nothing while the player has switched the chat off.
  void ShowMessage(int playerIndex, ChatMessageData message);

 private:
  Pool<ChatBalloon> ChatInfo;
  TableContext table_{*this};
};
