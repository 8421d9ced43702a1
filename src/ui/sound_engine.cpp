#include "ui/sound_engine.h"

#include <algorithm>

#include "analytics/analytics_handler.h"
#include "engine/base/random.h"
#include "engine/data/store.h"
#include "engine/scene/class_table.h"

template class RecordTable<AudioClipSettings, Field<&AudioClipSettings::name>,
                           Field<&AudioClipSettings::clipCollection>,
                           Field<&AudioClipSettings::loop>>;
template class ClassTable<SoundEngine, Field<&SoundEngine::resources>>;

namespace {
constexpr float easeStep = 0.025f;  // change of volume per frame

template <class Pool>
SoundSource* FindSource(const Pool& pool, const std::string& name, bool onlySilent = false) {
  const auto found = std::ranges::find_if(pool, [&](const auto& source) {
    return source->object().name == name && !(onlySilent && source->Playing());
  });
  return found == pool.end() ? nullptr : found->Get();
}
std::string Warning(const std::string& name, const char* what) {
  return "<color=magenta>### WARNING!: " + name + " " + what +
         " : Reason: Not loaded in to memory #### </color>";
}
void Stop(SoundSource* source, const std::string& name) {
  if (source) source->Stop();
  else LogError(Warning(name, "sound can not be stopped"));
}
}  // namespace

SoundClip AudioClipSettings::GetAudioClip() const {
  return clipCollection.empty() ? SoundClip{name} : Random::OneOf(clipCollection);
}

void SoundEngine::OnCreate() {
  for (const AudioClipSettings& one : resources) resourcesLoaded_[one.name] = one;
  if (Store::Has("SettingsSet")) {
    muteSFX_ = Store::GetInt("MuteSound") == 1;
    muteMusic_ = Store::GetInt("MuteMusic") == 1;
    vibrate_ = Store::GetInt("Vibrate") == 1;
  }
  Sound::SetInterfaceVolume(muteSFX_ ? 0 : 1);
}

const AudioClipSettings* SoundEngine::Find(const std::string& name, const char* kind) const {
  const auto found = resourcesLoaded_.find(name);
  if (found != resourcesLoaded_.end()) return &found->second;
  Log(LogLevel::Warning, Warning(name, kind));
  return nullptr;
}
void SoundEngine::Start(SoundSource* source, const AudioClipSettings& settings, Pool& pool,
                        bool muted, float volume, float delay) {
  if (!source) {
    source = &object().AddObject(settings.name).Add<SoundSource>();
    source->loop = settings.loop;
    pool.push_back(*source);
  }
  source->clip = settings.GetAudioClip();
  source->SetVolume(volume);
  source->SetMuted(muted);
  source->Play(delay);
}

void SoundEngine::PlayAudioFromResource(const std::string& name, float volume, float delay) {
  SoundEngine& engine = Instance();
  Pool& pool = engine.audioObjects_;
  if (const auto* settings = engine.Find(name, "sound can not be played"))
    engine.Start(FindSource(pool, name, true), *settings, pool, engine.muteSFX_, volume, delay);
}
void SoundEngine::PlayMusicFromResource(const std::string& name, float volume, float delay) {
  SoundEngine& engine = Instance();
  Pool& pool = engine.musicObjects_;
  const auto* settings = engine.Find(name, "music can not be played");
  if (!settings) return;
  SoundSource* track = FindSource(pool, name);
  if (track && track->Playing()) track->SetVolume(volume);
  else engine.Start(track, *settings, pool, engine.muteMusic_, volume, delay);
}
void SoundEngine::PlayAmbientFromResource(const std::string& name, float volume, float delay) {
  SoundEngine& engine = Instance();
  Pool& pool = engine.ambientObjects_;
  if (const auto* settings = engine.Find(name, "sound can not be played"))
    engine.Start(FindSource(pool, name), *settings, pool, engine.muteSFX_, volume, delay);
}

void SoundEngine::StopAudio(const std::string& name) {
  SoundSource* effect = FindSource(Instance().audioObjects_, name);
  Stop(effect ? effect : FindSource(Instance().musicObjects_, name), name);
}
void SoundEngine::StopMusic(const std::string& name) {
  Stop(FindSource(Instance().musicObjects_, name), name);
}
bool SoundEngine::IsMusicPlaying(const std::string& name) {
  const SoundSource* track = FindSource(Instance().musicObjects_, name);
  return track && track->Playing();
}
void SoundEngine::StopAmbient(const std::string& name) {
  Stop(FindSource(Instance().ambientObjects_, name), name);
}
void SoundEngine::StopAllAmbient() {
  for (const auto& source : Instance().ambientObjects_) source->Stop();
}

void SoundEngine::SetVolume(const std::string& name, float volume, bool ease) {
  SoundSource* effect = FindSource(Instance().audioObjects_, name);
  SoundSource* source = effect ? effect : FindSource(Instance().musicObjects_, name);
  if (!source) return;
  if (ease) Instance().Ease(*source, volume);
  else source->SetVolume(volume);
}
Routine SoundEngine::Ease(Ref<SoundSource> source, float target) {
  float volume = source->Volume();
  const bool rises = volume < target;
  while (rises ? volume < target : volume > target) {
    volume += rises ? easeStep : -easeStep;
    source->SetVolume(volume);
    co_await NextFrame();
  }
}

void SoundEngine::SetMuteSFX(bool mute) {
  muteSFX_ = mute;
  for (const auto& source : audioObjects_) source->SetMuted(mute);
  for (const auto& source : ambientObjects_) source->SetMuted(mute);
  Sound::SetInterfaceVolume(mute ? 0 : 1);
}
void SoundEngine::SetMuteMusic(bool mute) {
  muteMusic_ = mute;
  for (const auto& source : musicObjects_) source->SetMuted(mute);
}
void SoundEngine::SaveSoundData() {
  Store::SetInt("SettingsSet", 1);
  Store::SetInt("MuteSound", muteSFX_);
  Store::SetInt("MuteMusic", muteMusic_);
  Store::SetInt("Vibrate", vibrate_);
  Store::Save();
}
void SoundEngine::SendAnalyticsEvent() {
  const auto status = [](bool mute) { return mute ? "OFF" : "ON"; };
  AnalyticsHandler::Instance().DeltaOptionsEvent(status(Instance().muteMusic_),
                                                 status(Instance().muteSFX_));
}

void SoundEngine::SetVolumeForAllSound() { Sound::SetVolume(muteSFX_ ? 0 : 1); }
void SoundEngine::LoadAudioResources(const std::vector<std::string>& paths) {
  for (const std::string& path : paths) {
    AudioClipSettings settings;
    settings.name = path.substr(path.rfind('/') + 1);
    SoundClip clip;
    Parse(settings.name, clip);  // throws if the sound doesn't exist
    resourcesLoaded_.emplace(settings.name, settings);
  }
}
