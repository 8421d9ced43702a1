#include "poker/table/tournament_records.h"

RaiseBlindsData::RaiseBlindsData(const Json& payload) {
  payload.TryGet("smallBlind", smallBlind);
  payload.TryGet("bigBlind", bigBlind);
  payload.TryGet("blindLevel", blindLevel);
}

SitNGoResultData::SitNGoResultData(const Json& payload) {
  payload.TryGet("place", place);
  payload.TryGet("prize", prize);
  payload.TryGet("badgeProgressionMade", badgeProgressionMade);
  payload.TryGet("tournamentDuration", tournamentDuration);
}

SpinAndPlaySpinData::SpinAndPlaySpinData(const Json& payload) {
  payload.TryGet("prize", prize);
  payload.TryGet("place", place);
  for (const Json& segment : payload["prizeConfig"].items())
    prizes.push_back(
        {segment.Get<int64_t>("prize"), segment.Get<int>("multi"), segment.Get<int>("chance")});
}
