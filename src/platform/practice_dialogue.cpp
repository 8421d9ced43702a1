#include "platform/practice_dialogue.h"

#include <utility>

#include "engine/scene/class_table.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "engine/text/label.h"

template class ClassTable<PracticeDialogue, Field<&PracticeDialogue::lines>,
                          Tap<&PracticeDialogue::Agree>, Tap<&PracticeDialogue::Close>>;

PracticeDialogue& PracticeDialogue::Open(std::string_view templateName,
                                         const std::vector<std::string>& texts,
                                         Callback<bool> answered) {
  Object& made = Instantiate(templateName, World::Current().root());
  PracticeDialogue& dialogue = made.Require<PracticeDialogue>();
  dialogue.answered_ = std::move(answered);
  for (size_t i = 0; i < texts.size(); ++i) dialogue.lines.at(i)->SetText(texts[i]);
  return dialogue;
}
void PracticeDialogue::Answer(bool agreed) {
  object().Destroy();
  std::exchange(answered_, {})(agreed);
}
void PracticeDialogue::OnDestroy() { std::exchange(answered_, {})(false); }
