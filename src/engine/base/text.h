#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// Numbers, letters and addresses as text. All texts are UTF-8.

/// The nearest whole number; a half goes to the even one.
int64_t RoundToEven(double number);
/// At most 15 significant digits and a point, whatever the device's language.
std::string NumberText(double number);
inline const char* BoolText(bool value) { return value ? "True" : "False"; }

/// The letters of a text; each byte that belongs to none reads as U+FFFD.
std::u32string Letters(std::string_view text);
bool IsUtf8(std::string_view text);
std::string FromLetters(std::u32string_view letters);
bool IsLetterOrDigit(char32_t letter);  // of any script
std::string Upper(std::string_view text);
std::string Lower(std::string_view text);

std::string Md5(std::string_view bytes);  // 32 digits, letters in upper case
std::string RandomHex(int digits);        // from the system's own source; lower case
std::string NewGuid();                    // 36 characters

/// A day (seconds since 1970 UTC) in local time, as the device's region writes it.
std::string ShortDate(double unixSeconds);

std::string UrlEncoded(std::string_view text);
/// Servers escape more than JSON asks them to.
std::string WithoutBackslashes(std::string text);
/// An address as a server names it, without its backslashes; "" unless it is http or https.
std::string ServerAddress(std::string_view text);
/// The text itself where it is a plain name of a file, else a hash of it.
std::string PlainFileName(std::string_view text);
/// The last part of an address, as a plain name of a file.
std::string FileNameOfAddress(std::string_view address);
