#pragma once

#include <cstdint>
#include <glm/vec3.hpp>
#include <map>
#include <string>

#include "engine/scene/pool.h"
#include "poker/view/table_context.h"

class GUIElementPlayerInfo;
struct PokerPlayer;

/// The boxes beside the players, at poker and at blackjack. Seats are those of the view; what is
/// said about one without a box changes nothing.
///
/// At a poker table each box stands where the layout has it. Who has no layout places it himself:
/// ShowInfo() with two points.
class PlayerInfoManager : public Component {
 public:
  void ShowInfo(int playerIndex, const PokerPlayer& player, bool thisPlayer);
  void ShowInfo(int playerIndex, const PokerPlayer& player, bool thisPlayer, glm::vec3 box,
                glm::vec3 figure);
  void HideInfo(int playerIndex);
  Found<GUIElementPlayerInfo> GetInfoBox(int playerIndex) const;

  // Chips on the table.
  void UpdateInfo(int playerIndex, int64_t chipsToAdd, int64_t chipsToSubtract);
  void UpdateChips(int playerIndex, int64_t newChips);

  void StartTimer(int playerIndex, int timeLeft, int turnTime);  // seconds
  void ResetTimer(int playerIndex);

  /// GUIElementPlayerInfo::SetStatus() names the types.
  void ShowStatus(int playerIndex, const std::string& type, bool on,
                  const std::string& extraInfo = "");
  void ShowWinner(int playerIndex, const std::string& handType);
  void EndRound();        // of all: the last actions go, who has folded stays dim
  void ResetExtraInfo();  // all play again
  void UpdateHandValueIndicator(int playerIndex, const std::string& hand);  // "" hides it
  void UpdatePicture(int playerIndex, int64_t hatId);

 private:
  Pool<GUIElementPlayerInfo> PlayerInfoBox;

  TableContext table_{*this};
  std::map<int, Ref<GUIElementPlayerInfo>> boxes_;  // that are shown, by seat
};
