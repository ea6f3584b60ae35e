#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Bytes.h"

// Files of the machine. Everything answers at once and never throws.
namespace Files {

using Path = std::filesystem::path;

// None when the file can't be read; whoever asks says what that means in one log line.
std::optional<std::string> Read(const Path& path);
// The file mapped into memory, for large ones that are read in places. Changing the file meanwhile is safe only when
// it is replaced as a whole.
Blob Map(const Path& path);
// Lets go of the memory that mapped files take. Whoever reads on gets it back from the system's own cache.
void ForgetMapped();

// Replaces the file as a whole: written beside it, synced, renamed over it, the folder synced. On failure the old file
// stays as it was and the reason is returned; an empty text means success. `isPrivate`: readable by its owner alone.
std::string ReplaceWith(const Path& path, std::string_view bytes, bool isPrivate = false);

// Removes the half-written files that processes left in the folder when they were killed inside `ReplaceWith`. For the
// start of the program, before it writes anything itself.
void RemoveLeftovers(const Path& folder);

// Only "no such file" counts as absent: a file that can't be reached for another reason is there.
bool Exists(const Path& path);
// False when the file is still there.
bool Remove(const Path& path);

// The folder that keeps saves and settings; made when missing. `--saves` and tests set another.
const Path& PersistentFolder();
void SetPersistentFolder(const Path& path);

// The folder that holds the program's packs and base files: found beside the program or above it, for an installed one
// in share/lumoran.
const Path& ContentFolder();
void SetContentFolder(const Path& path);

// The readable sources of the content, for a program that runs from a build inside its checkout: what is saved there
// shows without packing. Elsewhere it is the content folder.
const Path& SourceFolder();

}  // namespace Files
