#include "engine/drawing/skeleton_data.h"

#include <fmt/format.h>

#include <map>

#include "engine/base/enum.h"
#include "engine/data/assets.h"
#include "engine/drawing/picture_index.h"

namespace {
template <class List>
size_t RequireIndex(const List& list, const std::string& name, const char* kind) {
  const int place = IndexOf(list, name);
  if (place < 0) throw std::runtime_error(fmt::format("there is no {} {}", kind, name));
  return size_t(place);
}

void ReadValue(const Json& from, float& to) { to = from.As<float>(); }
void ReadValue(const Json& from, glm::vec2& to) {
  if (from) to = {from.at(0).As<float>(), from.at(1).As<float>()};
}

/// Throws unless the times of the keys rise, because the others would never be reached.
void CheckKeyOrder(double& last, double time) {
  if (time <= last) throw std::runtime_error(fmt::format("the key at {} is out of order", time));
  last = time;
}
template <class T>
void ReadTrack(const Json& from, Track<T>& to) {
  double last = -1;
  for (const Json& key : from.items()) {
    auto& [time, value, easing] = to.keys.emplace_back();
    CheckKeyOrder(last, time = key.at(0).As<double>());
    ReadValue(key.at(1), value);
    if (key.size() > 2) Parse(key.at(2).As<std::string>(), easing);
  }
}

SkeletonData::Piece ReadPiece(const std::string& name, const Json& from) {
  SkeletonData::Piece piece{name, from.Get("picture", ""), {0, 0}};
  ReadValue(from["at"], piece.at);
  if (!FindPictureInfo(piece.picture))
    throw std::runtime_error("there is no picture " + piece.picture);
  return piece;
}
}  // namespace

SkeletonData::SkeletonData(const Json& file) {
  for (const Json& from : file["bones"].items()) {
    const auto parent = from.Get<std::string>("parent");
    Bone bone{
        from.Get("name", ""), parent.empty() ? -1 : int(RequireIndex(bones, parent, "bone")), {}};
    glm::vec2 at{0, 0};
    ReadValue(from["at"], at);
    bone.rest = {{at, 0}, from.Get<float>("degrees")};
    bones.push_back(std::move(bone));
  }
  for (const Json& from : file["slots"].items())
    slots.push_back({from.Get("name", ""), RequireIndex(bones, from.Get("bone", ""), "bone")});
  for (const auto& [name, shown] : file["skins"].members()) {
    Skin& skin = skins.emplace_back(name, std::vector<std::vector<Piece>>(slots.size()));
    for (const auto& [slot, pieces] : shown.members())
      for (const auto& [piece, from] : pieces.members())
        skin.pieces[RequireIndex(slots, slot, "slot")].push_back(ReadPiece(piece, from));
  }
  if (skins.empty()) throw std::runtime_error("there is no skin");
  for (const auto& [name, from] : file["animations"].members()) {
    Animation& animation = animations.emplace_back(name, from.Get<double>("seconds"));
    if (animation.seconds <= 0) throw std::runtime_error(name + " has no duration");
    animation.bones.resize(bones.size());
    animation.slots.resize(slots.size());
    for (const auto& [bone, tracks] : from["bones"].members()) {
      Motion& motion = animation.bones[RequireIndex(bones, bone, "bone")];
      ReadTrack(tracks["at"], motion.at);
      ReadTrack(tracks["degrees"], motion.degrees);
      ReadTrack(tracks["scale"], motion.scale);
    }
    for (const auto& [slot, tracks] : from["slots"].members()) {
      double last = -1;
      for (const Json& key : tracks["show"].items()) {
        CheckKeyOrder(last, key.at(0).As<double>());
        animation.slots[RequireIndex(slots, slot, "slot")].push_back(
            {last, key.at(1).As<std::string>()});
      }
    }
  }
}

void Parse(const std::string& name, Shared<const SkeletonData>& to) {
  static std::map<std::string, Shared<const SkeletonData>> known;
  Shared<const SkeletonData>& data = known[name];
  if (!data) {
    const Json file = ReadJson("skeletons/" + name + ".json");
    try {
      data = MakeShared<const SkeletonData>(file);
    } catch (const std::exception& fault) {
      throw std::runtime_error("the skeleton " + name + ": " + fault.what());
    }
  }
  to = data;
}
