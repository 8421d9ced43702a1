#include "poker/view/poker_particles.h"

#include "engine/drawing/particle_emitter.h"
#include "engine/scene/class_table.h"
#include "poker/view/poker_positions.h"

template class ClassTable<PokerParticles, Field<&PokerParticles::OnFireParticles>>;

void PokerParticles::ShowOnFire(int index) {
  HideOnFire(index);
  const PokerPositions& layout = table_.layout();
  if (!layout.HasSeat(index)) return;
  Object& flames = OnFireParticles.Next();
  flames.name = "Particles - Fire : " + std::to_string(index);
  flames.SetWorldPosition(layout.GetInfoBoxPosition(index) + glm::vec3(0, 0.2, 0));
  flames.SetActive(true);
  flames.Require<ParticleEmitter>().Play();
  burning_[index] = flames;
}
void PokerParticles::HideOnFire(int index) {
  const auto flames = burning_.extract(index);
  if (!flames) return;
  ParticleEmitter& emitter = flames.mapped()->Require<ParticleEmitter>();
  emitter.Stop();
  emitter.Clear();
  flames.mapped()->SetActive(false);
}
