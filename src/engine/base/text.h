#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// Numbers, letters and addresses as text. All texts are UTF-8.

/// Rounds to the nearest integer, halves to the even one.
int64_t RoundToEven(double number);
/// Writes at most 15 significant digits, with a decimal point whatever the device's language.
std::string NumberText(double number);
inline const char* BoolText(bool value) { return value ? "True" : "False"; }

/// Returns the letters of a text. Each byte that isn't valid UTF-8 becomes U+FFFD.
std::u32string ToUtf32(std::string_view text);
bool IsUtf8(std::string_view text);
std::string ToUtf8(std::u32string_view letters);
bool IsLetterOrDigit(char32_t letter);  // of any script
std::string Upper(std::string_view text);
std::string Lower(std::string_view text);

std::string Md5(std::string_view bytes);  // 32 hexadecimal digits in upper case
std::string RandomHex(int digits);        // lower case; cryptographically secure
std::string NewGuid();                    // 36 characters

std::string UrlEncoded(std::string_view text);
/// Removes all backslashes, because servers escape more than JSON requires.
std::string WithoutBackslashes(std::string text);
/// Removes the backslashes of an address from a server; returns "" unless it is http or https.
std::string SanitizeUrl(std::string_view text);
/// Returns the text itself if it is a safe file name, otherwise its hash.
std::string PlainFileName(std::string_view text);
/// Returns the last part of an address as a safe file name.
std::string FileNameOfAddress(std::string_view address);
