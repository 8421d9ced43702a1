#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/scene/manager.h"
#include "engine/sound/sound.h"

/// What the name of a sound stands for. Every play takes one of its clips.
struct AudioClipSettings {
  std::string name;
  std::vector<SoundClip> clipCollection;  // without any, the clip of its name
  bool loop = false;                      // music and ambience

  SoundClip GetAudioClip() const;
};

/// Plays every sound of the client by name. Effects of one name overlap; a music track or an
/// ambient loop is there once. Volumes are 0 to 1, delays are seconds.
class SoundEngine : public Manager<SoundEngine> {
 public:
  static void PlayAudioFromResource(const std::string& name, float volume = 1, float delay = 0);
  /// A track that is playing goes on, and only its volume changes.
  static void PlayMusicFromResource(const std::string& name, float volume = 1, float delay = 0);
  static void PlayAmbientFromResource(const std::string& name, float volume = 1, float delay = 0);

  // Of several effects of a name these take the one that was made first.
  static void StopAudio(const std::string& name);  // an effect, else music
  static void SetVolume(const std::string& name, float volume, bool ease = false);  // likewise
  static void StopMusic(const std::string& name);
  static bool IsMusicPlaying(const std::string& name);
  static void StopAmbient(const std::string& name);
  static void StopAllAmbient();

  // The player's options. SaveSoundData() keeps them for the next start.
  bool MuteSFX() const { return muteSFX_; }  // effects and ambience
  void SetMuteSFX(bool mute);
  bool MuteMusic() const { return muteMusic_; }
  void SetMuteMusic(bool mute);
  bool Vibrate() const { return vibrate_; }
  void SetVibrate(bool vibrate) { vibrate_ = vibrate; }
  void SaveSoundData();
  static void SendAnalyticsEvent();

  /// Silences the whole client while the effects are muted.
  void SetVolumeForAllSound();
  /// Makes more sounds playable, under the last parts of their paths.
  void LoadAudioResources(const std::vector<std::string>& paths);

 private:
  using Pool = std::vector<Ref<SoundSource>>;

  void OnCreate() override;
  const AudioClipSettings* Find(const std::string& name, const char* kind) const;
  void Start(SoundSource* source, const AudioClipSettings& settings, Pool& pool, bool muted,
             float volume, float delay);
  Routine Ease(Ref<SoundSource> source, float target);

  std::vector<AudioClipSettings> resources;
  std::map<std::string, AudioClipSettings> resourcesLoaded_;
  Pool audioObjects_, ambientObjects_, musicObjects_;
  bool muteSFX_ = false;
  bool muteMusic_ = false;
  bool vibrate_ = true;
};
