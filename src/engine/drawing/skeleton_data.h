#pragma once

#include <string>
#include <vector>

#include "engine/base/shared.h"
#include "engine/data/json.h"
#include "engine/scene/pose.h"
#include "engine/scene/tween.h"

/// A value that changes over the time of an animation.
template <class T>
struct Track {
  struct Key {
    double time;
    T value;
    Easing easing = Easing::Linear;  // towards it
  };
  std::vector<Key> keys;

  /// The first value holds before its time, the last one after it; without any there is no change.
  T At(double time, T rest) const {
    if (keys.empty()) return rest;
    size_t next = 0;
    while (next < keys.size() && keys[next].time <= time) ++next;
    if (next == 0 || next == keys.size()) return keys[next == 0 ? 0 : next - 1].value;
    const Key &from = keys[next - 1], &to = keys[next];
    return from.value + (to.value - from.value) *
                            Eased(to.easing, float((time - from.time) / (to.time - from.time)));
  }
};

/// What a file of assets/skeletons holds: bones, the pictures on them, and how both move.
///
///   {"bones": [{"name": "arm", "at": [0, 46], "degrees": 14}, {"name": "hand", "parent": "arm"}],
///    "slots": [{"name": "skin", "bone": "hand"}],
///    "skins": {"male": {"skin": {"open": {"picture": "figure/hand-open", "at": [2, 20]}}}},
///    "animations": {"wave": {"seconds": 0.6,
///        "bones": {"arm": {"degrees": [[0, 0], [0.3, -25, "OutQuad"], [0.6, 0]]}},
///        "slots": {"skin": {"show": [[0, "open"]]}}}}}
///
/// Lengths are UI pixels, y up, degrees anticlockwise. A key is a time, a value and the easing
/// towards it.
struct SkeletonData {
  explicit SkeletonData(const Json& file);  // throws and says what is wrong with it

  struct Bone {
    std::string name;
    int parent;  // stands before it; -1 for none
    Pose rest;   // in the parent
  };
  struct Piece {
    std::string name, picture;
    glm::vec2 at;  // where its middle lies on the bone
  };
  struct Slot {
    std::string name;
    size_t bone;
  };
  struct Skin {
    std::string name;
    std::vector<std::vector<Piece>> pieces;  // for each slot
  };
  /// What is added to the rest of a bone, and its scale.
  struct Motion {
    Track<glm::vec2> at, scale;
    Track<float> degrees;
  };
  struct Change {
    double time;
    std::string piece;  // is shown from then on
  };
  struct Animation {
    std::string name;
    double seconds;
    std::vector<Motion> bones;               // for each bone
    std::vector<std::vector<Change>> slots;  // for each slot
  };

  std::vector<Bone> bones;
  std::vector<Slot> slots;  // the first one lies lowest
  std::vector<Skin> skins;
  std::vector<Animation> animations;
};
/// Templates write the name of the file; each is read once.
void Parse(const std::string& name, Shared<const SkeletonData>& to);

/// The place of what has that name; -1 when nothing has.
template <class List>
int PlaceOf(const List& list, std::string_view name) {
  for (size_t i = 0; i < list.size(); ++i)
    if (list[i].name == name) return int(i);
  return -1;
}
