#include "poker/view/chat_info_manager.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "core/application_manager.h"
#include "engine/scene/class_table.h"
#include "poker/view/chat_dialog_component.h"
#include "poker/view/poker_positions.h"

template class ClassTable<ChatInfoManager, Field<&ChatInfoManager::ChatInfo>>;

namespace {
// In units of the world.
constexpr float screenEdge = 5.3f;          // from the middle
constexpr glm::vec2 boxReach{0.83f, 0.2f};  // a box from its middle to where its texts end
}  // namespace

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
  const bool isText = message.type != ChatType::EMOTICON;
  balloon->Say(std::move(message));
  if (isText) balloon->MoveText(AsideFor(place, balloon->textSize()));
}
float ChatInfoManager::AsideFor(glm::vec2 place, glm::vec2 size) {
  const glm::vec2 reach = size / 2.0f;
  float left = -screenEdge + reach.x, right = screenEdge - reach.x;
  for (int seat = 0; seat < table_.layout().numPlayers(); ++seat) {
    const glm::vec2 box = table_.layout().GetInfoBoxPosition(seat);
    if (std::abs(box.y - place.y) >= boxReach.y + reach.y) continue;
    if (box.x < place.x) left = std::max(left, box.x + boxReach.x + reach.x);
    else right = std::min(right, box.x - boxReach.x - reach.x);
  }
  return (left < right ? std::clamp(place.x, left, right) : (left + right) / 2) - place.x;
}
