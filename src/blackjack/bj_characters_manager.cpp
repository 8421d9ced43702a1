#include "blackjack/bj_characters_manager.h"

#include <algorithm>

#include "blackjack/blackjack_position_manager.h"
#include "engine/scene/class_table.h"
#include "profile/character_component.h"
#include "ui/sound_engine.h"

template class ClassTable<BjCharactersManager>;

namespace {
constexpr int bjDealersHat = 124, bjDealersShirt = 152;
}  // namespace

void BjCharactersManager::InitCharacters(int numPlayers) {
  for (int player = 0; player < numPlayers; ++player) AddCharacter();
  dealer_ = *AddCharacter().component;
  characters_.pop_back();
  dealer_->object().SetWorldPose(BlackjackPositionManager::Instance().GetDealerPose());
  dealer_->object().SetActive(true);
  dealer_->InitCharacter(-1, "male", bjDealersHat, bjDealersShirt, -1, true);
}
BjCharactersManager::Character& BjCharactersManager::AddCharacter() {
  Object& figure = Instantiate("pokerroom/objects/Character", object(), Start::Hidden);
  figure.EnsureCreated();
  return characters_.emplace_back(-1, figure.Require<CharacterComponent>());
}
Found<CharacterComponent> BjCharactersManager::GetCharacter(int playerIndex) const {
  const auto found = std::ranges::find(characters_, playerIndex, &Character::playerIndex);
  if (playerIndex >= 0 && found != characters_.end()) return found->component.Get();
  LogError("No character found on index " + std::to_string(playerIndex));
  return nullptr;
}

void BjCharactersManager::ShowCharacter(int playerIndex, const std::string& gender, int64_t hatId,
                                        int64_t shirtId, int64_t pinId) {
  const auto free = std::ranges::find_if(characters_, [](const Character& one) {
    return one.playerIndex < 0 && !one.component->isAnimating();
  });
  Character& character = free == characters_.end() ? AddCharacter() : *free;
  character.playerIndex = playerIndex;
  Object& figure = character.component->object();
  figure.SetActive(true);
  figure.SetWorldPose(BlackjackPositionManager::Instance().GetCharacterPose());
  character.component->InitCharacter(playerIndex, gender, hatId, shirtId, pinId);
}
void BjCharactersManager::UpdateCharacter(int playerIndex, int64_t hatId, int64_t shirtId,
                                          int64_t pinId) {
  Log(LogLevel::Info, "Update Characters");
  if (const auto character = GetCharacter(playerIndex))
    character->UpdateCharacter(hatId, shirtId, pinId);
}

void BjCharactersManager::PlayPlaceChips(int playerIndex) {
  SoundEngine::PlayAudioFromResource("bet");
  if (const auto character = GetCharacter(playerIndex)) character->PlayPlaceChips();
}
void BjCharactersManager::PlayHatWinAnimation(int playerIndex) {
  if (const auto character = GetCharacter(playerIndex)) character->PlayHatWinAnimation();
}
void BjCharactersManager::PlayDealerOpenCard() { dealer_->PlayDealerOpenCard(); }
void BjCharactersManager::PlayDealerBjGrab() { dealer_->PlayDealerBjGrab(); }
