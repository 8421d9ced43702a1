#pragma once

#include <vector>

#include "engine/scene/pool.h"
#include "poker/table/chat_message_data.h"
#include "poker/view/table_context.h"

class Anchors;
class ChatDialogComponent;

/// The bar with chat suggestions, which is shown for five seconds of real time.
class ChatUIManager : public Component {
 public:
  enum class ChatSuggestionType { NONE, PLAYER_WON, PLAYER_LOST, PLAYER_FOLDED, PLAYER_SHOWDOWN };

  void Show(ChatSuggestionType suggestionType);  // NONE only restarts the five seconds
  void Hide();

 private:
  void OnCreate() override;
  void OnFrame() override;
  void ButtonChatPressed(ChatMessageData data);
  void Fill(const std::vector<ChatMessageData>& items);
  void Slide(float to);
  void OnSlideEnd();

  Pool<ChatDialogComponent> chatMessageComponent;
  Ref<Anchors> bar;
  Ref<Object> chatComponentHolder;

  TableContext table_{*this};
  bool isActive_ = false;
  double timer_ = 0;  // seconds left
};
