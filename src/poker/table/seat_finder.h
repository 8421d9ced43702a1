#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/base/event.h"
#include "engine/base/subscriber.h"
#include "engine/data/json.h"
#include "world/table_start.h"

class PokerController;
class PokerEvents;
struct Outcome;

/// Finds the player a seat: shows the dialogues that the saloon requires, then asks the backend for
/// a table.
class SeatFinder {
 public:
  explicit SeatFinder(PokerController& table) : table_(table) {}

  void Start(const TableStart& start);
  void Stop();  // closes the open dialogue and cancels the request

  Event<Json> OnTableFound;  // the backend's answer
  Event<> OnGivenUp;         // by the player, or because there is no table

  // The player's choice.
  int64_t buyin() const { return buyin_; }
  bool autoTopoff() const { return autoTopoff_; }

 private:
  enum class Step {
    Terms,     // the saloon's first dialogue
    Cooldown,  // the pause before the player may return to a Big Win event
    BuyIn,
  };

  /// Takes this step, or the next one that is needed.
  void GoTo(Step step);
  void Listen();  // ends the previous step
  bool CanAsk();

  bool ShouldShowTerms() const;
  void ShowTerms();
  bool FindEvent();
  void CheckCooldown();
  void EnterBigWin();
  void ChooseHat();
  void BuyIn(bool hasPaid);
  void ShowNotEnoughChips();
  void ReturnFromShop();
  void RequestSeat(int64_t buyin, int privacyLevel, bool autoTopoff);
  void OnSaloonMaintenance(const Json& reply);
  void OnSeatAnswer(const Outcome& answer);

  PokerController& table_;
  Ref<PokerEvents> hub_;
  TableStart start_;
  Step step_ = Step::Terms;
  std::unique_ptr<Subscriber> listener_;  // to the answers of this step; owns its popup
  int callId_ = -1;                       // the pending request for a seat; -1: none
  int64_t buyin_ = 0;
  bool autoTopoff_ = false;
};
