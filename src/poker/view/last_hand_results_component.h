#pragma once

#include <string>
#include <vector>

#include "engine/scene/rows.h"
#include "poker/table/pot_records.h"

class CardGUIComponent;
class Label;
class PersonPicture;

/// The type of a hand that all have seen; "" for who won without a showdown.
std::string ShownHand(const WinningPlayerData& player);

/// How the last hand has ended for one player.
class ResultInfoComponent : public Component {
 public:
  void SetInfo(int newPlace, const WinningPlayerData& data);

 private:
  void ShowAs(bool mine);

  Ref<Label> place, name, handType, amount;
  Ref<PersonPicture> avatar;
  Ref<Object> bgOverlay, bgOverlayYou;
  std::vector<Ref<CardGUIComponent>> handCardList, cardList;  // his own, and those that count
};

/// The last hand of a table: the board, and who had what.
class LastHandResultsComponent : public Component {
 public:
  void SetData(PokerDevideWinningsData data) { data_ = std::move(data); }
  void OpenPopup();  // what it shows stays until it is opened again

 private:
  void ClosePressed();

  Rows<ResultInfoComponent> resultInfo;
  std::vector<Ref<CardGUIComponent>> tableCards;

  PokerDevideWinningsData data_;
};
