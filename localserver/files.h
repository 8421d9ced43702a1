#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/json.h"

/// Returns the content of a file in the server's folder; none if it doesn't exist.
std::optional<std::string> ReadServerFile(const std::string& name);
/// Returns such a file as JSON; throws if it is missing or invalid.
Json ReadServerJson(const std::string& name);
/// Returns the names of the JSON files in a subfolder, in the same order on every machine.
std::vector<std::string> ServerFilesIn(const std::string& folder);
/// Returns a picture by its path on the server, such as "/ex_assets/Hats/110.png".
std::optional<std::string> ReadPicture(const std::string& path);

/// Returns the HTTP content type of a file.
std::string ContentType(std::string_view name);

/// Returns the text that client and server append to a request before they hash it.
std::string ChecksumSalt();
/// Returns the members that clients add to every room request, besides their user id.
Json RoomSigns();

/// Returns the client's texts: all language files, joined into one table.
std::string LanguageFile();
/// Increases when the texts change, so that clients download them again.
int LanguageVersion();

/// Returns the templates in "downloads" as a bundle, which clients load besides their own assets.
std::string Downloads();
int DownloadsVersion();  // increases when they change
