#pragma once

#include <string>
#include <string_view>

/// What the client keeps between its runs: small values by key, a text of any length each.
/// It is written at most once a frame, whole or not at all; also at pause and quit.
/// A key asked for as another type than it was written gives the fallback.
namespace Store {
bool Has(std::string_view key);
int GetInt(std::string_view key, int fallback = 0);
float GetFloat(std::string_view key, float fallback = 0);
std::string GetText(std::string_view key, std::string fallback = "");

void SetInt(std::string_view key, int value);
void SetFloat(std::string_view key, float value);
void SetText(std::string_view key, std::string value);
void Delete(std::string_view key);
void DeleteAll();
void Save();  // at the end of this frame

// For the engine.
void EndFrame();  // writes if Save() was called
void WriteNow();  // writes if anything has changed
void Reopen();    // reads anew what is in the data folder
}  // namespace Store
