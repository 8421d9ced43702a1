#include "engine/drawing/skeleton.h"

#include <fmt/format.h>

#include "engine/drawing/canvas.h"
#include "engine/drawing/hue.h"
#include "engine/scene/class_table.h"
#include "engine/scene/world.h"

template class ClassTable<Skeleton, Field<&Skeleton::data>, Field<&Skeleton::skin>,
                          Field<&Skeleton::timeScale>>;
template class ClassTable<BoneFollower, Field<&BoneFollower::bone>>;

namespace {
/// Returns the index in one of the skeleton's lists; -1, and logs an error, if the name is unknown.
template <class List>
int IndexOrLogError(const Skeleton& skeleton, const List& list, const std::string& name,
                    const char* kind) {
  const int place = IndexOf(list, name);
  if (place < 0) LogError(fmt::format("{} has no {} {}", skeleton.Description(), kind, name));
  return place;
}
}  // namespace

void Skeleton::OnCreate() {
  if (!skin.empty()) IndexOrLogError(*this, data->skins, skin, "skin");
}

void Skeleton::SetAnimation(const std::string& name, bool loop) {
  const int place = IndexOrLogError(*this, data->animations, name, "animation");
  if (place < 0) return;
  playing_ = &data->animations[size_t(place)];
  loops_ = loop;
  time_ = 0;
  ++startCount_;
  OnAnimationStart(name);
}
void Skeleton::OnFrame() {
  if (!playing_ || (!loops_ && time_ >= playing_->seconds)) return;
  time_ += World::Current().frameTime() * timeScale;
  const long begun = startCount_;
  while (begun == startCount_ && time_ > playing_->seconds - 1e-6) {
    time_ = loops_ ? std::max(time_ - playing_->seconds, 0.0) : playing_->seconds;
    OnAnimationComplete(playing_->name);
    if (!loops_) return;
  }
}

const SkeletonData::Skin& Skeleton::SkinData() const {
  return data->skins[size_t(std::max(IndexOf(data->skins, skin), 0))];
}
void Skeleton::SetSkin(const std::string& name) {
  if (IndexOrLogError(*this, data->skins, name, "skin") >= 0) skin = name;
}

Skeleton::SlotOverride* Skeleton::OverrideFor(const std::string& slot) {
  const int place = IndexOrLogError(*this, data->slots, slot, "slot");
  overrides_.resize(data->slots.size());
  return place < 0 ? nullptr : &overrides_[size_t(place)];
}
void Skeleton::SetSlotColor(const std::string& slot, Color tint) {
  if (SlotOverride* look = OverrideFor(slot)) look->color = tint;
}
std::string Skeleton::SlotPicture(const std::string& slot) const {
  const int place = IndexOrLogError(*this, data->slots, slot, "slot");
  const auto* piece = place < 0 ? nullptr : PieceShownIn(size_t(place));
  return piece ? piece->name : "";
}
void Skeleton::SetSlotPicture(const std::string& slot, const std::string& name) {
  SlotOverride* look = OverrideFor(slot);
  if (!look) return;
  const auto& pieces = SkinData().pieces[size_t(look - overrides_.data())];
  if (IndexOrLogError(*this, pieces, name, "picture") >= 0) look->piece = name;
}
const SkeletonData::Piece* Skeleton::PieceShownIn(size_t slot) const {
  const auto& pieces = SkinData().pieces[slot];
  if (pieces.empty()) return nullptr;
  int place = -1;
  if (playing_)
    for (const SkeletonData::Change& change : playing_->slots[slot])
      if (change.time <= time_) place = IndexOf(pieces, change.piece);
  if (place < 0 && !overrides_.empty()) place = IndexOf(pieces, overrides_[slot].piece);
  return &pieces[size_t(std::max(place, 0))];
}

std::vector<Pose> Skeleton::Bones() const {
  std::vector<Pose> all;
  for (const SkeletonData::Bone& bone : data->bones) {
    Pose pose = bone.rest;
    if (playing_) {
      const SkeletonData::Motion& motion = playing_->bones[all.size()];
      pose.position += glm::vec3(motion.at.At(time_, {0, 0}), 0);
      pose.degrees += motion.degrees.At(time_, 0);
      pose.scale = motion.scale.At(time_, {1, 1});
    }
    all.push_back(bone.parent < 0 ? pose : all[size_t(bone.parent)] * pose);
  }
  return all;
}
Pose Skeleton::BonePose(const std::string& bone) const {
  const int place = IndexOf(data->bones, bone);
  if (place < 0) throw std::runtime_error("there is no bone " + bone);
  return Bones()[size_t(place)];
}

void Skeleton::Draw(Canvas& canvas, const Pose& world, Color tint) const {
  const std::vector<Pose> bones = Bones();
  for (size_t i = 0; i < data->slots.size(); ++i)
    if (const SkeletonData::Piece* piece = PieceShownIn(i)) {
      const Pose at = world * bones[data->slots[i].bone] * Pose{{piece->at, 0}};
      const Color color = overrides_.empty() ? tint : overrides_[i].color * tint;
      const Shared<Picture> turned =
          hue == 0 ? Shared<Picture>() : PictureInHue(piece->picture, hue);
      if (turned) canvas.DrawTexture(turned, at, turned->size(), color);
      else canvas.DrawPicture(piece->picture, at, {0, 0}, color);
    }
}

void BoneFollower::Follow() {
  const Skeleton& skeleton = *object().GetAbove<Skeleton>();
  const Pose before = object().pose;
  object().SetWorldPose(skeleton.object().WorldPose() * skeleton.BonePose(bone));
  object().pose.position.z = before.position.z;
  object().pose.scale = before.scale;
}
