#include "promo/rate_game_component.h"

#include <utility>

#include "analytics/analytics_handler.h"
#include "core/q_config.h"
#include "core/ui_tools.h"
#include "engine/drawing/skeleton.h"
#include "engine/input/button.h"
#include "engine/scene/class_table.h"
#include "engine/text/label.h"
#include "platform/support_desk.h"
#include "ui/application_manager.h"

template class ClassTable<RateIcon, Field<&RateIcon::Emoticon>>;
template class ClassTable<
    RateGameComponent, Field<&RateGameComponent::HolderMain>, Field<&RateGameComponent::HolderGood>,
    Field<&RateGameComponent::HolderBad>, Field<&RateGameComponent::ConfirmButton>,
    Field<&RateGameComponent::ConfirmButtonLabel>, Field<&RateGameComponent::RateIcons>,
    Tap<&RateGameComponent::RateIconPressed>, Tap<&RateGameComponent::RateUsPressed>,
    Tap<&RateGameComponent::RateGood>, Tap<&RateGameComponent::RateBad>>;

namespace {
struct Rating {
  const char* text;
  Color edge;
};
constexpr Color badEdge{201, 55, 55}, okEdge{76, 151, 218}, goodEdge{138, 153, 44};
constexpr Rating ratings[] = {
    {"ratepopup_button_hateit", badEdge},  {"ratepopup_button_bad", badEdge},
    {"ratepopup_button_ok", okEdge},       {"ratepopup_button_good", goodEdge},
    {"ratepopup_button_loveit", goodEdge},
};
constexpr int lowestGood = 4;
constexpr float faceScale = 1.25f, chosenScale = 1.5f;
}  // namespace

void RateIcon::Show(bool chosen) {
  const float scale = chosen ? chosenScale : faceScale;
  object().pose.scale = {scale, scale};
}
void RateIcon::Play() { Emoticon->SetAnimation("emoticon", false); }

bool RateGameComponent::CustomCheck(const Value&) {
  return !IsBuiltFor(Platform::Facebook, Platform::Standalone);
}
void RateGameComponent::CustomStart(const Value&) {
  isRated_ = false;
  HolderMain->SetActive(true);
  HolderGood->SetActive(false);
  HolderBad->SetActive(false);
  ConfirmButton->object().SetActive(false);
  for (const auto& face : RateIcons) face->Show(false);
}
void RateGameComponent::Closed() {
  if (!isRated_) ApplicationManager::Instance().AppRated(false);
}

void RateGameComponent::RateIconPressed(int rating) {
  chosenId_ = rating;
  for (size_t i = 0; i < RateIcons.size(); ++i) RateIcons[i]->Show(int(i) + 1 == rating);
  RateIcons.at(size_t(rating - 1))->Play();
  const Rating& one = ratings[rating - 1];
  ConfirmButton->object().SetActive(true);
  ConfirmButton->SetGlow(one.edge);
  ConfirmButtonLabel->SetKey(one.text);
}
void RateGameComponent::RateUsPressed() {
  AnalyticsHandler::Instance().DeltaRateGameEvent(chosenId_);
  HolderMain->SetActive(false);
  HolderGood->SetActive(chosenId_ >= lowestGood);
  HolderBad->SetActive(chosenId_ < lowestGood);
}
void RateGameComponent::RateGood() {
  if (std::exchange(isRated_, true)) return;
  ApplicationManager::Instance().AppRated(true);
  ApplicationManager::Instance().OpenUrl(QConfig::Config().appUrl);
  Close();
}
void RateGameComponent::RateBad() {
  if (std::exchange(isRated_, true)) return;
  ApplicationManager& application = ApplicationManager::Instance();
  application.AppRated(true);
  if (SupportDesk& desk = SupportDesk::Instance(); desk.available()) {
    Json facts = application.getMetaDataForSupport();
    facts["hs-tags"].Append("feedback");
    desk.ShowConversation(facts);
  } else {
    application.OpenContactForm();
  }
  Close();
}
