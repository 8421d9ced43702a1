#include "poker/view/poker_view_component.h"

#include "core/asset_bundle_controller.h"
#include "core/asset_cache_loader.h"
#include "core/localization_controller.h"
#include "core/q_config.h"
#include "core/teaser_data_config.h"
#include "engine/scene/camera.h"
#include "engine/scene/class_table.h"
#include "poker/lobby/saloon_info.h"
#include "poker/lobby/select_buyin_dialog_component.h"
#include "poker/lobby/sit_n_go_popup_component.h"
#include "poker/lobby/spin_and_play_popup_component.h"
#include "poker/lobby/spinning_wheel.h"
#include "poker/table/poker_controller.h"
#include "poker/table/poker_event_handler.h"
#include "poker/view/buttons_manager.h"
#include "poker/view/cards_manager.h"
#include "poker/view/characters_manager.h"
#include "poker/view/chips_manager.h"
#include "poker/view/general_ui_manager.h"
#include "poker/view/poker_background_component.h"
#include "poker/view/poker_gui_manager.h"
#include "world/region.h"

template class ClassTable<PokerViewComponent>;

void PokerViewComponent::Init(Ref<Location>, int viewId, const TemplateRef&) {
  PokerEventHandler::Instance().AddPokerEvents(object().id(), viewId);
  Object& hud = object().AddObject("HUD");
  hud.SetLayer(Layer::TableHud);
  hud.Add<UIRoot>();
  GUIManager = hud.Add<PokerGUIManager>();
  AddChild("parts/table_dialogues", hud);

  PokerController& table = *pokerController;
  const auto acknowledge = [&](auto&... events) {
    (events.Add(listener_.get(), [this](const auto&...) { pokerController->actionFinished(); }),
     ...);
  };
  acknowledge(table.OnInitRoom, table.OnNewHandStarted, table.OnDealerIndex, table.OnDealCards,
              table.OnTurnStart, table.OnMove, table.OnNewRound, table.OnShowOrHideCards,
              table.OnPlayerCardsRevealed, table.OnDevideWin, table.OnPlayerIsAway,
              table.OnRebuyActivated, table.OnBigWinEventFinished, table.OnMaintenanceMode);
}

void PokerViewComponent::OpenSelectBuyinPopup(const BuyInOffer& offer) {
  object().GetBelow<SelectBuyinDialogComponent>()->init(offer);
}
void PokerViewComponent::OpenSaloonInfoPopup(Ref<Location> location) {
  using enum Location::LocationType;
  const auto type = location->type();
  const auto open = [&](auto found) { found->Init(location); };
  if (type == BIG_WIN_SALOON) open(object().GetBelow<SaloonInfoBigWinPopup>());
  else if (type == ROYAL_POKER_SALOON) open(object().GetBelow<SaloonInfoRoyalPokerPopup>());
  else if (type == PUSH_OR_FOLD_SALOON) open(object().GetBelow<SaloonInfoPushAndFoldPopup>());
  else open(object().GetBelow<SaloonInfoDialogueComponent>());
}
void PokerViewComponent::OpenSitNGoPopup(const SitNGoResultData* result, Ref<Location> location) {
  object().GetBelow<SitNGoPopupComponent>()->Init(result, location);
}
void PokerViewComponent::OpenSpinAndPlayPopup(Ref<Location> location, int64_t prize, int place) {
  object().GetBelow<SpinAndPlayPopupComponent>()->Init(location, prize, place);
}
void PokerViewComponent::ShowSpinningWheel(const SpinAndPlaySpinData& prize) {
  const auto wheel = object().GetBelow<SpinningWheel>();
  wheel->object().SetActive(true);
  wheel->Init(prize);
}
void PokerViewComponent::ShowWinnerPrize(const SpinAndPlaySpinData& prize) {
  const auto wheel = object().GetBelow<SpinningWheel>();
  wheel->object().SetActive(true);
  wheel->ShowWinnerPrize(prize);
}
