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
    Easing easing = Easing::Linear;  // of the change towards this value
  };
  std::vector<Key> keys;

  /// Returns the value at a time: the first one before the first key, the last one after the last
  /// key, `rest` if there are no keys.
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

/// The content of a file in assets/skeletons: bones, the pictures on them, and how both move.
///
///   {"bones": [{"name": "arm", "at": [0, 46], "degrees": 14}, {"name": "hand", "parent": "arm"}],
///    "slots": [{"name": "skin", "bone": "hand"}],
///    "skins": {"male": {"skin": {"open": {"picture": "figure/hand-open", "at": [2, 20]}}}},
///    "animations": {"wave": {"seconds": 0.6,
///        "bones": {"arm": {"degrees": [[0, 0], [0.3, -25, "OutQuad"], [0.6, 0]]}},
///        "slots": {"skin": {"show": [[0, "open"]]}}}}}
///
/// Lengths are UI pixels, y points up, degrees are anticlockwise. A key consists of a time, a value
/// and, if it isn't linear, the easing towards the value.
struct SkeletonData {
  explicit SkeletonData(const Json& file);  // throws, and says why, if the file isn't valid

  struct Bone {
    std::string name;
    int parent;  // index of an earlier bone; -1 for none
    Pose rest;   // relative to the parent
  };
  struct Piece {
    std::string name, picture;
    glm::vec2 at;  // the picture's centre, relative to the bone
  };
  struct Slot {
    std::string name;
    size_t bone;
  };
  struct Skin {
    std::string name;
    std::vector<std::vector<Piece>> pieces;  // for each slot
  };
  /// How a bone moves: offset and degrees are added to its rest pose, the scale is replaced.
  struct Motion {
    Track<glm::vec2> at, scale;
    Track<float> degrees;
  };
  struct Change {
    double time;
    std::string piece;  // shown from this time on
  };
  struct Animation {
    std::string name;
    double seconds;
    std::vector<Motion> bones;               // for each bone
    std::vector<std::vector<Change>> slots;  // for each slot
  };

  std::vector<Bone> bones;
  std::vector<Slot> slots;  // in drawing order, the lowest first
  std::vector<Skin> skins;
  std::vector<Animation> animations;
};
/// Reads the name of a file from a template. Each file is read only once.
void Parse(const std::string& name, Shared<const SkeletonData>& to);

/// Returns the index of the entry with that name; -1 if there is none.
template <class List>
int IndexOf(const List& list, std::string_view name) {
  for (size_t i = 0; i < list.size(); ++i)
    if (list[i].name == name) return int(i);
  return -1;
}
