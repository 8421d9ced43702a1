#pragma once

#include <string>
#include <vector>

#include "engine/drawing/styles.h"
#include "engine/scene/manager.h"

/// What walkers may wear.
class AreaAnimationData : public Component {
 public:
  /// One hat, as it looks in each of the eight directions.
  struct HatSheet {
    std::string name;
    std::vector<std::string> hatSprites;
  };

  std::vector<HatSheet> maleHatSprites, femaleHatSprites;
  std::vector<Color> maleCharacterMaterials, femaleCharacterMaterials;  // of their clothes
};

/// Dresses the walkers of all areas.
class AreaAnimationController : public Manager<AreaAnimationController> {
 public:
  enum class Gender { Male, Female };

  void Init();
  std::vector<std::string> GetRandomHatSprites(Gender gender) const;
  Color GetRandomCharacterMaterial(Gender gender) const;

 private:
  Ref<AreaAnimationData> areaAnimationData_;
};
