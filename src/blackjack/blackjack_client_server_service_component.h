#pragma once

#include <string>

#include "net/room_client.h"

/// The link to one blackjack room: raises the room's messages as events and sends the player's
/// requests.
class BlackjackClientServerServiceComponent : public RoomClient {
 public:
  static constexpr const char *objectName = "BlackjackClientConnection",
                              *zoneName = "Blackjackzone";

  // The room's commands with their payloads. BlackjackController::Commands() maps commands to
  // events.
  Event<Json> OnRoomJoined, OnInitRoom, OnPlayerAddedToSeat, OnPlayerLeaves, OnExitRoomRequest;
  Event<Json> OnAskBet, OnInitRound, OnNextAction, OnHit, OnDouble, OnSplit;
  Event<Json> OnDealerCards, OnEndRound;
  Event<Json> OnError, OnUpdateAchievement, OnMaintenanceMode;

  void SendReadyToSit(const std::string& deltaSessionID, const std::string& locationName,
                      const std::string& locationUid, const std::string& templateId, bool doubleXp,
                      int chosenBetsConfig);
  void ProcessAction(const std::string& action, int handId, int64_t betAmount);
  void ProcessChipsBought();
  void RequestExitBlackjack();  // asks what leaving would cost
  void RequestToLeave();        // leaves without asking

 private:
  void OnExtensionResponse(std::string command, Json parameters) override;
  void OnCommand(const std::string& command, const Json& parameters, Json payload) override;
  void OnDamagedCommand(const std::string& command) override;
};
