#include "poker/view/chat_info_manager.h"

#include <algorithm>
#include <utility>

#include "core/application_manager.h"
#include "engine/scene/class_table.h"
#include "poker/view/chat_dialog_component.h"
#include "poker/view/poker_positions.h"

template class ClassTable<ChatInfoManager, Field<&ChatInfoManager::ChatInfo>>;

namespace {
// From the middle to where balloons end, beside the switch between tables. In units of the world.
constexpr float screenEdge = 4.8f;
}  // namespace

void ChatInfoManager::ShowMessage(int playerIndex, ChatMessageData message) {
  if (ApplicationManager::Instance().disableChat()) return;
  const PokerPositions& layout = table_.layout();
  using ChatType = ChatMessageData::ChatType;
  const glm::vec3 place =
      message.type == ChatType::EMOTICON     ? layout.GetEmoticonPosition(playerIndex)
      : message.type == ChatType::SHORT_TEXT ? layout.GetShortTextPosition(playerIndex)
                                             : layout.GetLongTextPosition(playerIndex);
  for (const Ref<ChatBalloon>& shown : ChatInfo.Shown())
    if (shown->seat == playerIndex) shown->Hide();
  ChatBalloon& balloon = ChatInfo.Next();
  balloon.seat = playerIndex;
  balloon.object().SetWorldPosition(place);
  const bool isText = message.type != ChatType::EMOTICON;
  balloon.Say(std::move(message));
  if (!isText) return;
  // At the top there is no room over the hats: it hangs from the speaker's box.
  const float most = screenEdge - balloon.textSize().x / 2;
  balloon.PlaceText(layout.LooksDown(playerIndex), std::clamp(place.x, -most, most) - place.x);
}
