#include "poker/view/chat_info_manager.h"

#include <utility>

#include "core/application_manager.h"
#include "engine/scene/class_table.h"
#include "poker/view/chat_dialog_component.h"
#include "poker/view/poker_positions.h"

template class ClassTable<ChatInfoManager, Field<&ChatInfoManager::ChatInfo>>;

void ChatInfoManager::ShowMessage(int playerIndex, ChatMessageData message) {
  if (ApplicationManager::Instance().disableChat()) return;
  const PokerPositions& layout = table_.layout();
  using ChatType = ChatMessageData::ChatType;
  const glm::vec3 place =
      message.type == ChatType::EMOTICON     ? layout.GetEmoticonPosition(playerIndex)
      : message.type == ChatType::SHORT_TEXT ? layout.GetShortTextPosition(playerIndex)
                                             : layout.GetLongTextPosition(playerIndex);
  Ref<ChatBalloon>& balloon = balloons_[playerIndex];
  if (!balloon) balloon = ChatInfo.Next();
  balloon->object().SetWorldPosition(place);
  balloon->Say(std::move(message));
}
