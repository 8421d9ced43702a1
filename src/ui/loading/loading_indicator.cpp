#include "ui/loading/loading_indicator.h"

#include <utility>

#include "core/asset_cache_loader.h"
#include "engine/scene/class_table.h"
#include "engine/text/label.h"
#include "net/external_communicator.h"
#include "net/www_request.h"

template class ClassTable<
    LoadingIndicator, Field<&LoadingIndicator::Offset>, Field<&LoadingIndicator::Scale>,
    Optional<&LoadingIndicator::ObjectToEnable>, Field<&LoadingIndicator::TakeObjectPosition>,
    Field<&LoadingIndicator::mTimeOut>>;

void LoadingIndicator::Build() {
  if (mIndicator) return;
  mIndicator = AddChild(AssetCacheLoader::Instance().LoadingIndicator, object(), Start::Hidden);
  mIndicator->pose.scale = Scale;
  mIcon = mIndicator->Find("Sprite - Loader");
  mMessageResult = mIndicator->Find("Label - Message Result")->Get<Label>();
  mMessageLoading = mIndicator->Find("Label - Message Loading")->Get<Label>();
  ExternalCommunicator::Instance().OnCallFailed.Add(this, &LoadingIndicator::OnCallFailed);
}

void LoadingIndicator::StartLoading(int callId) { Begin(callId, {}); }
void LoadingIndicator::StartLoading(int callId, float timeOut, bool revertOnTimeOut) {
  mTimeOut = timeOut;
  Begin(callId, {.revert = revertOnTimeOut});
}
void LoadingIndicator::StartLoading(int callId, std::string message, float delay,
                                    std::string timeOutMessage, std::optional<float> timeOut) {
  mTimeOut = timeOut.value_or(mTimeOut);
  Begin(callId, {std::move(message), delay, std::move(timeOutMessage)});
}

void LoadingIndicator::Begin(int callId, Wait wait) {
  Build();
  PlaceIndicator();
  Rest();
  mCallId = callId;
  wait_ = std::move(wait);
  mTimeoutTimer = 0;
  if (!wait_.message.empty()) {
    mMessageLoading->SetText(wait_.message);
    CallLater("message", wait_.delay, [this] { mMessageLoading->object().SetActive(true); });
  }
  if (ObjectToEnable) ObjectToEnable->SetActive(false);
  mIcon->SetActive(true);
  mIndicator->SetActive(true);
  isLoading_ = true;
}

void LoadingIndicator::PlaceIndicator() {
  if (ObjectToEnable && TakeObjectPosition) {
    mIndicator->SetWorldPosition(ObjectToEnable->WorldPosition());
    if (const auto* widget = ObjectToEnable->Get<Widget>()) {
      for (const Ref<Widget>& part : mIndicator->GetAllBelow<Widget>())
        part->depth = widget->depth + 1;
    } else {
      Log(LogLevel::Warning,
          "The object this indicator should replace has no widget (depth cannot be set).");
    }
  } else {
    // In the middle of its own screen: tables stand one below the other.
    const glm::vec3 middle = object().Root().WorldPosition();
    mIndicator->SetWorldPosition({middle.x, middle.y, 0});
  }
  mIndicator->pose.position += glm::vec3(Offset, 0);
}

void LoadingIndicator::FinishLoading(int callId) {
  if (callId != -1 && callId != mCallId) return;
  Build();
  Rest();
  mIndicator->SetActive(false);
  if (ObjectToEnable) ObjectToEnable->SetActive(true);
}

void LoadingIndicator::OnCallFailed(Shared<WWWRequest> failed) { CancelLoading(failed); }
void LoadingIndicator::CancelLoading(const Shared<WWWRequest>& failed) {
  if (failed->cmdId == -1 || failed->cmdId == mCallId) CancelLoading();
}
void LoadingIndicator::CancelLoading() {
  if (!isLoading_) return;
  Rest();
  const bool tells = !wait_.revert && !wait_.timeOutMessage.empty();
  if (tells) mMessageResult->SetText(wait_.timeOutMessage);
  mMessageResult->object().SetActive(tells);
  mIndicator->SetActive(tells);
  if (wait_.revert && ObjectToEnable) ObjectToEnable->SetActive(true);
}

/// Nothing turns and nothing is about to appear.
void LoadingIndicator::Rest() {
  isLoading_ = false;
  CancelCalls("message");
  mIcon->SetActive(false);
  mMessageLoading->object().SetActive(false);
  mMessageResult->object().SetActive(false);
}

void LoadingIndicator::OnFrame() {
  if (!isLoading_) return;
  if (mTimeOut > 0 && mTimeoutTimer >= mTimeOut) {
    CancelLoading();
    OnLoadingTimedOut();
  }
  mTimeoutTimer += World::Current().unscaledFrameTime();
}
