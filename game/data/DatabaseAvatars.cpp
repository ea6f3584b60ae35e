/*
 * Loads the avatar ids from a JSON array into one table, which GetEntry and the public read-only
 * reference share.
 */
#include "game/data/DatabaseAvatars.h"

#include "engine/core/Text.h"
#include "game/core/TableFile.h"

namespace {

Table<std::string, DatabaseAvatars::Entry> avatars;

}  // namespace

const Table<std::string, DatabaseAvatars::Entry>& DatabaseAvatars::data = avatars;

void DatabaseAvatars::Initialize() {
    avatars = {};
    for (const Json& value : TableFile::ReadArray("avatars")) {
        const std::string_view id = Text::Trim(value.Text());
        // An id that is blank after trimming gets no record.
        if (!id.empty()) TableFile::AddRecord(avatars, "avatars", id);
    }
}

const DatabaseAvatars::Entry* DatabaseAvatars::GetEntry(std::string_view avatar) {
    return FindId(avatars, avatar);
}
