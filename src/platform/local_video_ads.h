#pragma once

#include <deque>
#include <map>

#include "platform/local_service.h"
#include "platform/practice_dialogue.h"
#include "platform/video_ads.h"

class Widget;

/// Plays a film of our own instead of an ad: the valley from dusk to night.
class LocalVideoAds final : public VideoAds, public LocalService {
 public:
  LocalVideoAds();

  void Start(const std::string&) override { RecordCall("Start"); }
  bool IsAvailable(Kind kind) const override { return fetched_.contains(kind); }
  void Fetch(Kind kind, const std::string& tag) override;
  void Show(Kind kind, const std::string& tag) override;

 private:
  struct Fetched {
    Kind kind;
    std::string tag;
    double due;  // when it will be fetched, in game time
  };
  void ReportFetched();

  std::deque<Fetched> fetching_;
  std::map<Kind, std::string> fetched_;
};

/// The film itself. Its answer is true at the end, and false if the player closes it before.
class PracticeFilm : public PracticeDialogue {
 public:
  double seconds = 10;

 private:
  void OnFrame() override;

  Ref<Label> timeLabel;
  Ref<Widget> night;
  Ref<Object> sun, moon;
  std::vector<Ref<Object>> scenes;
  double time_ = 0;
};
