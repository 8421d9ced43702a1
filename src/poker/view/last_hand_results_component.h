#pragma once

#include <string>
#include <vector>

#include "engine/scene/rows.h"
#include "poker/table/pot_records.h"

class CardGUIComponent;
class Label;
class PersonPicture;

/// Returns the type of a player's hand, or "" if the hand wasn't shown.
std::string ShownHand(const WinningPlayerData& player);

/// One player's result in the last hand.
class ResultInfoComponent : public Component {
 public:
  void SetInfo(int newPlace, const WinningPlayerData& data);

 private:
  void SetColors(bool mine);

  Ref<Label> place, name, handType, amount;
  Ref<PersonPicture> avatar;
  Ref<Object> bgOverlay, bgOverlayYou;
  std::vector<Ref<CardGUIComponent>> handCardList, cardList;  // the two own cards; the best five
};

/// The popup with the board and all players' results of a table's last hand.
class LastHandResultsComponent : public Component {
 public:
  void SetData(PokerDevideWinningsData data) { data_ = std::move(data); }
  void OpenPopup();  // new data is shown at the next opening

 private:
  void ClosePressed();

  Rows<ResultInfoComponent> resultInfo;
  std::vector<Ref<CardGUIComponent>> tableCards;

  PokerDevideWinningsData data_;
};
