/*
 * Sets up one job that cuts fonts down to the letters that are needed and adds them beside an
 * asset for each entry of the font list. FindFaces picks the font files, FindLetters gathers a
 * single set of letters for all of them, and Reduce applies that set to one face at a time. The
 * font list and the languages are read twice: first to name the font files among the job's
 * sources, then again in the job itself, whose output gets the findings.
 */
#include "tools/world/FontJobs.h"

#include <fmt/format.h>
#include <harfbuzz/hb-subset.h>
#include <unicode/ucnv.h>
#include <unicode/uset.h>

#include <algorithm>
#include <set>

#include "engine/core/Files.h"
#include "engine/core/Text.h"
#include "tools/builder/Job.h"
#include "tools/world/ContentSource.h"
#include "tools/world/LanguageList.h"

namespace {

namespace fs = std::filesystem;

constexpr std::string_view Fonts = "fonts/fonts.json";
constexpr std::string_view Licence = "fonts/OFL.txt";
// Also of languages that the game doesn't speak.
constexpr std::string_view NamesOfLanguages = "texts/ui-patch-1/screens.txt";
constexpr std::string_view AssetEnd = ".asset";

// One font of a file.
using Face = std::pair<std::string, int>;

// Owns a handle of a C library and releases it on every way out of a function. Destroy is part of
// the type, so handles with different destroy functions can't be mixed up. A null handle is not
// passed to Destroy.
template <class T, void (*Destroy)(T*)>
using Held = std::unique_ptr<T, decltype([](T* one) { Destroy(one); })>;
using Letters = Held<hb_set_t, hb_set_destroy>;

// Only the first folder is checked. When the font isn't there, the truetype path comes back
// whether it exists or not, so PackFonts tests it again before reading.
fs::path FindFont(const std::string& name) {
    const fs::path fonts = "/usr/share/fonts";
    const fs::path collection = fonts / "opentype/noto" / name;
    return Files::Exists(collection) ? collection : fonts / "truetype/noto" / name;
}

// All that the game can show: its languages' fonts and what they fall back to.
std::set<Face> FindFaces(const Json& fonts, const std::vector<Language>& languages) {
    // A set, because several entries may name the same face, which is then packed once.
    std::set<Face> faces;
    for (const Json& font : fonts) {
        // An entry without "language" counts for every language; one with it is skipped, together
        // with its fallbacks, unless that language is in the list.
        if (font.Has("language") && std::ranges::count(languages, font["language"].Text(), &Language::id) == 0)
            continue;
        faces.emplace(font["file"].String(), font["number"].Int());
        // Fallbacks carry no number of their own and are taken as face 0 of their file.
        for (const Json& other : font["others"]) faces.emplace(other.String(), 0);
    }
    return faces;
}

// Adds every character that the encoding can hold and give back unchanged. False means that ICU
// doesn't know the encoding or failed to list its characters.
bool AddEncoding(const std::string& encoding, hb_set_t* letters) {
    UErrorCode error = U_ZERO_ERROR;
    const Held<UConverter, ucnv_close> converter(ucnv_open(encoding.c_str(), &error));
    const Held<USet, uset_close> all(uset_openEmpty());
    if (U_SUCCESS(error)) ucnv_getUnicodeSet(converter.get(), all.get(), UCNV_ROUNDTRIP_SET, &error);
    if (U_FAILURE(error)) return false;
    for (int32_t i = 0; i < uset_getItemCount(all.get()); ++i) {
        UChar32 first = 0, last = 0;
        // ICU returns 0 for a range of characters and a length for a string of several, which has
        // no place in a set of single letters.
        if (uset_getItem(all.get(), i, &first, &last, nullptr, 0, &error) != 0) continue;
        hb_set_add_range(letters, static_cast<hb_codepoint_t>(first), static_cast<hb_codepoint_t>(last));
    }
    return true;
}

// Every alphabet and all signs, and the letters of languages that have thousands.
Letters FindLetters(const std::vector<Language>& languages, ContentSource& source) {
    // The first range stops below U+2E80, so Chinese characters, for example, come in only through
    // the encodings of a language or the text with the names of languages.
    constexpr hb_codepoint_t LastAlphabet = 0x2E7F, FirstPicture = 0x1F000, LastPicture = 0x1FBFF;
    Letters letters(hb_set_create());
    hb_set_add_range(letters.get(), 0, LastAlphabet);
    hb_set_add_range(letters.get(), FirstPicture, LastPicture);
    for (const char32_t letter : Text::ToUtf32(source.ReadText(NamesOfLanguages))) hb_set_add(letters.get(), letter);
    for (const Language& language : languages) {
        for (const std::string& encoding : Text::Split(language.letters, ' ')) {
            // Blanks in a row or an empty "letters" field leave empty pieces, which are no mistake
            // and are passed over.
            if (encoding.empty() || AddEncoding(encoding, letters.get())) continue;
            source.Fail("data/languages.json", 0, fmt::format("{} is no encoding of letters", encoding));
        }
    }
    return letters;
}

// The font with these letters only. Texts run from left to right and never say in which language they are; hints for
// coarse screens aren't used.
std::string Reduce(const Face& face, const hb_set_t* letters) {
    const Held<hb_blob_t, hb_blob_destroy> file(hb_blob_create_from_file(FindFont(face.first).c_str()));
    const Held<hb_face_t, hb_face_destroy> whole(hb_face_create(file.get(), static_cast<unsigned>(face.second)));
    const Held<hb_subset_input_t, hb_subset_input_destroy> wish(hb_subset_input_create_or_fail());
    // The letters are merged into the set that belongs to the input, so the caller's set stays
    // unchanged for the next face.
    hb_set_union(hb_subset_input_unicode_set(wish.get()), letters);
    hb_subset_input_set_flags(wish.get(), HB_SUBSET_FLAGS_NO_HINTING | HB_SUBSET_FLAGS_NOTDEF_OUTLINE);
    // HarfBuzz fills this set with the features it keeps by default, so unwanted ones have to be
    // taken out. The tables below work the other way round: what is added there gets dropped.
    hb_set_t* features = hb_subset_input_set(wish.get(), HB_SUBSET_SETS_LAYOUT_FEATURE_TAG);
    for (const char* unused : {"locl", "valt", "vert", "vhal", "vkrn", "vpal", "vrt2"})
        hb_set_del(features, hb_tag_from_string(unused, -1));
    hb_set_t* tables = hb_subset_input_set(wish.get(), HB_SUBSET_SETS_DROP_TABLE_TAG);
    for (const char* unused : {"BASE", "VORG", "vhea", "vmtx"}) hb_set_add(tables, hb_tag_from_string(unused, -1));
    // Whose font it is, and the licence.
    hb_set_add_range(hb_subset_input_set(wish.get(), HB_SUBSET_SETS_NAME_ID), 0, 14);

    const Held<hb_face_t, hb_face_destroy> reduced(hb_subset_or_fail(whole.get(), wish.get()));
    // An empty string stands for failure; PackFonts turns it into a finding.
    if (reduced == nullptr) return {};
    const Held<hb_blob_t, hb_blob_destroy> bytes(hb_face_reference_blob(reduced.get()));
    unsigned size = 0;
    const char* data = hb_blob_get_data(bytes.get(), &size);
    // The string copies the bytes before the blob that owns them is released.
    return {data, size};
}

void PackFonts(ContentSource& source) {
    const Json fonts = source.ReadJson(Fonts);
    for (const auto& [path, font] : fonts.Members()) {
        source.Output().Add(std::string(path) + std::string(AssetEnd), font.Write());
    }
    const std::vector<Language> languages = ReadLanguages(source);
    const Letters letters = FindLetters(languages, source);
    for (const Face& face : FindFaces(fonts, languages)) {
        const auto& [name, number] = face;
        // A font that isn't installed and one that can't be reduced both end as empty bytes and
        // share the finding below. The loop then goes on, so one run names all such fonts.
        std::string bytes = Files::Exists(FindFont(name)) ? Reduce(face, letters.get()) : "";
        if (bytes.empty()) {
            source.Fail(Fonts, 0, fmt::format("the font {} is missing: tools/install-packages brings it", name));
            continue;
        }
        // Two faces of one file would otherwise get the same name: face 2 of "a.ttc" becomes
        // "fonts/2-a.ttc", while face 0 stays "fonts/a.ttc".
        const std::string prefix = number == 0 ? "" : fmt::format("{}-", number);
        source.Output().Add(fmt::format("fonts/{}{}", prefix, name), std::move(bytes));
    }
    source.Output().Add(std::string(Licence), source.ReadText(Licence));
}

}  // namespace

void AddFontJobs(JobList& jobs) {
    // Findings of this first reading are dropped, since the job reads the same files again and
    // reports them itself.
    JobOutput unheard;
    ContentSource source(jobs.Content(), unheard);
    Job job{.name = "fonts", .sources = {"fonts", "data/languages.json", std::string(NamesOfLanguages)}};
    for (const Face& face : FindFaces(source.ReadJson(Fonts), ReadLanguages(source)))
        job.sources.push_back(FindFont(face.first));
    // The folder is captured by value, because the source and output above end with this function,
    // before the job may run.
    job.make = [content = jobs.Content()](JobOutput& output) {
        ContentSource source(content, output);
        PackFonts(source);
    };
    jobs.Add(std::move(job));
}
