#include "poker/view/chat_dialog_component.h"

#include <utility>

#include "core/asset_cache_loader.h"
#include "core/localization_controller.h"
#include "engine/base/text.h"
#include "engine/drawing/skeleton.h"
#include "engine/scene/class_table.h"
#include "engine/text/label.h"

template class ClassTable<
    ChatDialogComponent, Field<&ChatDialogComponent::text>, Field<&ChatDialogComponent::textLook>,
    Field<&ChatDialogComponent::emoticonLook>, Field<&ChatDialogComponent::isMoving>,
    Tap<&ChatDialogComponent::MessagePressed>>;
template class ClassTable<ChatBalloon>;

namespace {
constexpr size_t lettersInLine = 20;  // of a typed text; a longer one wraps
constexpr float wrappedWidth = 362, emoticonWidth = 110, textMargins = 35;
}  // namespace

void ChatDialogComponent::Init(ChatMessageData data) {
  data_ = std::move(data);
  object().name = data_.orderPrefix + data_.chatId;
  if (emoticon_) emoticon_->Destroy();
  const bool isEmoticon = data_.type == ChatMessageData::ChatType::EMOTICON;
  textLook->SetActive(!isEmoticon);
  emoticonLook->SetActive(isEmoticon);
  if (isEmoticon) {
    const TemplateRef picture = AssetCacheLoader::Instance().GetEmoticonObject(data_.chatId);
    if (!picture) return LogError("there is no emoticon " + data_.chatId);
    emoticon_ = AddChild(picture, *emoticonLook);
    if (isMoving) emoticon_->Require<Skeleton>().SetAnimation("emoticon", true);
  } else if (data_.type == ChatMessageData::ChatType::FREE_TXT) {
    const bool wraps = Letters(data_.chatText).size() > lettersInLine;
    text->SetOverflow(wraps ? Overflow::Grow : Overflow::Free);
    if (wraps) text->SetWidth(wrappedWidth);
    text->SetText(data_.chatText);
  } else {
    text->SetText(LocalizationController::Localize(*text, data_.chatText));
  }
}
float ChatDialogComponent::publicWidth() const {
  return emoticonLook->activeSelf() ? emoticonWidth : text->printedWidth() + textMargins;
}

void ChatBalloon::Hide() { object().SetActive(false); }
void ChatBalloon::Say(ChatMessageData data) {
  text->SetOverflow(Overflow::Free);
  Init(std::move(data));
  object().SetActive(true);
  CancelCalls("hide");
  CallLater("hide", 3, [this] { Hide(); });
}
