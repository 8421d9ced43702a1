#include "platform/local_video_ads.h"

#include <algorithm>
#include <cmath>

#include "engine/drawing/widget.h"
#include "engine/scene/class_table.h"
#include "engine/text/label.h"

template class ClassTable<PracticeFilm, Field<&PracticeFilm::timeLabel>,
                          Field<&PracticeFilm::night>, Field<&PracticeFilm::sun>,
                          Field<&PracticeFilm::moon>, Field<&PracticeFilm::scenes>>;

VideoAds& VideoAds::Instance() { return WorldSingleton<LocalVideoAds>(); }

LocalVideoAds::LocalVideoAds() {
  World::Current().OnAnswers.Add(static_cast<LocalService*>(this), [this] { ReportFetched(); });
}
void LocalVideoAds::Fetch(Kind kind, const std::string& tag) {
  constexpr double seconds = 0.5;
  RecordCall("Fetch", tag);
  fetching_.push_back({kind, tag, World::Current().time() + seconds});
}
void LocalVideoAds::ReportFetched() {
  while (!fetching_.empty() && fetching_.front().due <= World::Current().time()) {
    const Fetched film = fetching_.front();
    fetching_.pop_front();
    if (failure.empty()) fetched_[film.kind] = film.tag;
    OnState(film.kind, failure.empty() ? "available" : "fetch_failed", film.tag);
  }
}

void LocalVideoAds::Show(Kind kind, const std::string& tag) {
  RecordCall("Show", tag);
  const bool isThere = fetched_.erase(kind) > 0 && failure.empty();
  AnswerLater([=, this] {
    if (!isThere) return OnState(kind, "failed", tag);
    constexpr double plainSeconds = 5;
    const bool isRewarded = kind == Kind::Rewarded;
    PracticeDialogue& film = PracticeDialogue::Open(
        "practice/Film", {},
        {static_cast<LocalService*>(this), [=, this](bool isWatched) {
           if (isRewarded)
             OnState(kind,
                     isWatched ? "incentivized_result_complete" : "incentivized_result_incomplete",
                     tag);
         }});
    if (!isRewarded) dynamic_cast<PracticeFilm&>(film).seconds = plainSeconds;
    OnState(kind, "show", tag);
  });
}

void PracticeFilm::OnFrame() {
  time_ += World::Current().frameTime();
  if (time_ >= seconds) return Agree();
  const auto part = float(time_ / seconds);
  timeLabel->SetText(std::to_string(int(std::ceil(seconds - time_))));
  night->SetAlpha(part * 0.75f);
  sun->pose.position.y = 90 - 420 * part;
  moon->pose.position.y = -300 + 480 * part;
  const size_t now = std::min(size_t(part * float(scenes.size())), scenes.size() - 1);
  for (size_t i = 0; i < scenes.size(); ++i) scenes[i]->SetActive(i == now);
}
