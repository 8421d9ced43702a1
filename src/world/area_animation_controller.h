#pragma once

#include <string>
#include <vector>

#include "engine/drawing/styles.h"
#include "engine/scene/manager.h"

/// The hats and the colours of clothes that pedestrians on area maps can wear.
class AreaAnimationData : public Component {
 public:
  /// The sprites of one hat, one for each of the eight directions.
  struct HatSheet {
    std::string name;
    std::vector<std::string> hatSprites;
  };

  std::vector<HatSheet> maleHatSprites, femaleHatSprites;
  std::vector<Color> maleCharacterMaterials, femaleCharacterMaterials;  // colours of the clothes
};

/// The source of random hats and clothes for the pedestrians of all areas.
class AreaAnimationController : public Manager<AreaAnimationController> {
 public:
  enum class Gender { Male, Female };

  void Init();
  std::vector<std::string> GetRandomHatSprites(Gender gender) const;
  Color GetRandomCharacterMaterial(Gender gender) const;

 private:
  Ref<AreaAnimationData> areaAnimationData_;
};
