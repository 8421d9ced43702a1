#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/scene/manager.h"
#include "engine/sound/sound.h"

/// The clips of one sound name. Each playback picks one of them at random.
struct AudioClipSettings {
  std::string name;
  std::vector<SoundClip> clipCollection;  // empty: the clip called `name`
  bool loop = false;                      // for music and ambience

  SoundClip GetAudioClip() const;
};

/// Plays all sounds of the client by name. Effects of the same name can overlap; each music track
/// and ambient loop plays only once at a time. Volumes are 0 to 1, delays in seconds.
class SoundEngine : public Manager<SoundEngine> {
 public:
  static void PlayAudioFromResource(const std::string& name, float volume = 1, float delay = 0);
  /// If the track is playing already, only its volume changes.
  static void PlayMusicFromResource(const std::string& name, float volume = 1, float delay = 0);
  static void PlayAmbientFromResource(const std::string& name, float volume = 1, float delay = 0);

  // If several effects have this name, these two affect the oldest one.
  /// Stops an effect or, if there is none of this name, a music track.
  static void StopAudio(const std::string& name);
  /// Sets the volume of an effect or, if there is none of this name, of a music track.
  static void SetVolume(const std::string& name, float volume, bool ease = false);
  static void StopMusic(const std::string& name);
  static bool IsMusicPlaying(const std::string& name);
  static void StopAmbient(const std::string& name);
  static void StopAllAmbient();

  // The player's options. Call SaveSoundData() to keep them for the next start.
  bool MuteSFX() const { return muteSFX_; }  // effects and ambience
  void SetMuteSFX(bool mute);
  bool MuteMusic() const { return muteMusic_; }
  void SetMuteMusic(bool mute);
  bool Vibrate() const { return vibrate_; }
  void SetVibrate(bool vibrate) { vibrate_ = vibrate; }
  void SaveSoundData();
  static void SendAnalyticsEvent();

  /// Silences the whole client if effects are muted.
  void SetVolumeForAllSound();
  /// Registers more sounds by their paths. A sound's name is the last part of its path.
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
