#pragma once

#include <string>

#include "net/room_client.h"

/// The link to one blackjack room: what the room says as events, what the player wants as requests.
class BlackjackClientServerServiceComponent : public RoomClient {
 public:
  static constexpr const char *objectName = "BlackjackClientConnection",
                              *zoneName = "Blackjackzone";

  // Each with its command's payload. blackjack_commands.h tells which command raises which.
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
  void RequestToLeave();        // leaves

 private:
  void OnExtensionResponse(std::string command, Json parameters) override;
  void OnCommand(const std::string& command, const Json& parameters, Json payload) override;
  void OnDamagedCommand(const std::string& command) override;
};
