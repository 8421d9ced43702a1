#include "progress/unlocked_feature_view.h"

#include <utility>

#include "analytics/analytics_handler.h"
#include "core/external_image_loader.h"
#include "core/localization_controller.h"
#include "core/ui_tools.h"
#include "engine/base/text.h"
#include "engine/drawing/screen.h"
#include "engine/scene/class_table.h"
#include "engine/text/label.h"
#include "hints/hints_controller.h"
#include "ui/widgets/remote_picture.h"
#include "world/player_navigation_controller.h"
#include "world/region.h"

template class ClassTable<UnlockDefaultSaloonComponent,
                          Field<&UnlockDefaultSaloonComponent::txtTitle>,
                          Field<&UnlockDefaultSaloonComponent::txtName>,
                          Field<&UnlockDefaultSaloonComponent::txtDesciption>,
                          Field<&UnlockDefaultSaloonComponent::textureBanner>,
                          Tap<&UnlockDefaultSaloonComponent::ActionPressed>>;
template class ClassTable<UnlockAreaComponent>;
template class ClassTable<UnlockedFeatureView, Field<&UnlockedFeatureView::saloonWindow>,
                          Optional<&UnlockedFeatureView::areaWindow>,
                          Tap<&UnlockedFeatureView::CloseWindow>>;

namespace {
void ReportUnlocked(const std::string& action, const Location& location) {
  AnalyticsHandler::Instance().DeltaFeatureUnlocked(action, location.facts());
}
/// Returns the buy-in and, below it, a description of the game.
std::string Describe(const Location& location) {
  using enum Location::LocationType;
  const auto text = [](const char* key) { return LocalizationController::Text(key); };
  const auto amount = [](int64_t chips) { return UITools::ShortFormatNumber(chips, 1000); };
  const int64_t least = location.minBuyin(), most = location.maxBuyin();
  const std::string buyIn = text("unlockedsaloon_buyin") + ": " + amount(least);
  switch (location.type()) {
    case CASHGAME_SALOON:
      return buyIn + (least == most ? "" : " - " + amount(most)) + "\n" +
             text("unlockedsaloon_cashgamedesc");
    case BIG_WIN_SALOON:
      return buyIn + "\n" + text("unlockedsaloon_bigwindesc");
    case HEADS_UP_SALOON:
      return buyIn + "\n" + text("entersaloon_contenthu");
    case ROYAL_POKER_SALOON:
      return buyIn + "\n" + text("unlockedsaloon_royalpokerdesc");
    case PUSH_OR_FOLD_SALOON:
      return buyIn + "\n" + text("unlockedsaloon_pushfolddesc");
    case SIT_N_GO_TOURNAMENT_SALOON:
      return buyIn + "  -  " +
             LocalizationController::Text("sitngoenter_first", {amount(location.getPrize(0))}) +
             "\n" + text("unlockedsaloon_sitngodesc");
    default:
      return "";
  }
}
}  // namespace

void UnlockDefaultSaloonComponent::SetContent(Ref<Location> location) {
  ReportUnlocked("SHOWPOPUP", *location);
  currentLocation = location;
  const Shared<PokerTemplate>& rules = location->pokerTemplate;
  textureBanner->Show(rules ? rules->unlockImageUrl : "");
  txtName->SetText(Upper(LocalizationController::Text(location->languageKeyName())));
  txtTitle->SetText(rules ? LocalizationController::Text(rules->languageKeyDescription) : "");
  txtDesciption->SetText(Describe(*location));
}

void UnlockedFeatureView::OnCreate() {
  for (const Ref<UnlockDefaultSaloonComponent>& window : {saloonWindow, areaWindow})
    if (window)
      window->OnPopupEvent.Add(this,
                               [this, window](UnlockDefaultSaloonComponent::PopupActions action) {
                                 HandlePopupEvent(*window, action);
                               });
}
bool UnlockedFeatureView::CustomCheck(const Value& location) {
  const auto saloon = location.As<Ref<Location>>();
  return saloon && saloon->accessible();
}
void UnlockedFeatureView::CustomStart(const Value& location) {
  saloonWindow->SetContent(location.As<Ref<Location>>());
}
void UnlockedFeatureView::TriggeredAction(const Value& location) {
  HintsController& hints = HintsController::Instance();
  hints.IncrementHintConditionInt("CheckSaloonsUnlocked");
  if (hints.tutorialType == HintsController::TutorialTypes::REGULAR)
    for (const char* hint : {"UnlockedSaloon", "UnlockedSitandgo"}) hints.ShowHint(hint);
  const auto saloon = location.As<Ref<Location>>();
  if (saloon && saloon->pokerTemplate && !saloon->pokerTemplate->unlockImageUrl.empty())
    ExternalImageLoader::Instance().LoadImageFromWWWOrCache(saloon->pokerTemplate->unlockImageUrl,
                                                            {});
}
void UnlockedFeatureView::HandlePopupEvent(UnlockDefaultSaloonComponent& window,
                                           UnlockDefaultSaloonComponent::PopupActions action) {
  using Actions = UnlockDefaultSaloonComponent::PopupActions;
  const Ref<Location> location = std::exchange(window.currentLocation, {});
  Close();
  if (!location) return;  // tapped again while it closes
  ReportUnlocked(action == Actions::Close       ? "CLOSE"
                 : action == Actions::PlayPoker ? "PLAYPOKER"
                                                : "TRAVELTOAREA",
                 *location);
  PlayerNavigationController& navigation = PlayerNavigationController::Instance();
  if (action == Actions::PlayPoker) navigation.PreSelectGameAndLoadPoker(location->saloonId(), "");
  if (action == Actions::TravelToArea)
    if (const Ref<Area> area = navigation.data()->GetAreaByLocationuUid(location->uid()))
      navigation.HandleRegionAreaSelected(area);
  Screen::Current().ReleaseUnused();
}
