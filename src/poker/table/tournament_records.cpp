#include "poker/table/tournament_records.h"

RaiseBlindsData::RaiseBlindsData(const Json& payload) {
  payload.Take("smallBlind", smallBlind);
  payload.Take("bigBlind", bigBlind);
  payload.Take("blindLevel", blindLevel);
}

SitNGoResultData::SitNGoResultData(const Json& payload) {
  payload.Take("place", place);
  payload.Take("prize", prize);
  payload.Take("badgeProgressionMade", badgeProgressionMade);
  payload.Take("tournamentDuration", tournamentDuration);
}

SpinAndPlaySpinData::SpinAndPlaySpinData(const Json& payload) {
  payload.Take("prize", prize);
  payload.Take("place", place);
  for (const Json& segment : payload["prizeConfig"].items())
    prizes.push_back(
        {segment.Get<int64_t>("prize"), segment.Get<int>("multi"), segment.Get<int>("chance")});
}
