#pragma once

#include <cstdint>
#include <map>
#include <string>

#include "engine/scene/pool.h"
#include "poker/view/table_context.h"

class GUIElementPlayerInfo;
struct PokerPlayer;

/// The players' boxes at a poker table. Seats have the view's numbers; calls for a seat without a
/// box are ignored.
class PlayerInfoManager : public Component {
 public:
  void ShowInfo(int playerIndex, const PokerPlayer& player, bool thisPlayer);
  void HideInfo(int playerIndex);
  Found<GUIElementPlayerInfo> GetInfoBox(int playerIndex) const;

  // Chips on the table.
  void UpdateInfo(int playerIndex, int64_t chipsToAdd, int64_t chipsToSubtract);
  void UpdateChips(int playerIndex, int64_t newChips);

  void StartTimer(int playerIndex, int timeLeft, int turnTime);  // seconds
  void ResetTimer(int playerIndex);

  /// GUIElementPlayerInfo::SetStatus() lists the types.
  void ShowStatus(int playerIndex, const std::string& type, bool on,
                  const std::string& extraInfo = "");
  void ShowWinner(int playerIndex, const std::string& handType);
  void EndRound();        // hides the last actions; players who have folded stay dimmed
  void ResetExtraInfo();  // for a new hand: also ends the dimming
  void UpdateHandValueIndicator(int playerIndex, const std::string& hand);  // a key; "" hides it
  void UpdatePicture(int playerIndex, int64_t hatId);

 private:
  Pool<GUIElementPlayerInfo> PlayerInfoBox;

  TableContext table_{*this};
  std::map<int, Ref<GUIElementPlayerInfo>> boxes_;  // the shown ones, by seat
};
