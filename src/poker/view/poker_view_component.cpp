#include "poker/view/poker_view_component.h"

#include "engine/drawing/widget.h"
#include "engine/scene/class_table.h"
#include "poker/table/poker_controller.h"
#include "poker/table/poker_event_handler.h"
#include "poker/view/poker_gui_manager.h"

template class ClassTable<PokerViewComponent>;

void PokerViewComponent::Init(Ref<Location>, int viewId, const TemplateRef&) {
  PokerEventHandler::Instance().AddPokerEvents(object().id(), viewId);
  Object& hud = object().AddObject("HUD");
  hud.SetLayer(Layer::TableHud);
  hud.Add<UIRoot>();
  GUIManager = hud.Add<PokerGUIManager>();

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
