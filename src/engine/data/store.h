#pragma once

#include <string>
#include <string_view>

/// Values that the client keeps between its runs, by key. Texts may have any length. All values are
/// written together, at most once a frame and also when the system sleeps or the client ends. A
/// value that was written as another type reads as the fallback.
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
void Save();  // writes at the end of this frame

// For the engine.
void EndFrame();  // writes if Save() was called
void WriteNow();  // writes if anything has changed
void Reopen();    // the next access reads the data folder again
}  // namespace Store
