/*
 * Makes the fonts that labels use and settles in which order they are asked for a letter. A font
 * made from bytes is opened at once; one known by its file keeps the path or candidate names until
 * Face() is first called. Faces opened that way are shared through OpenOnce, since stroke and
 * fallbacks belong to the FontAsset. Chain() flattens a font, its fallbacks, the built-in and the
 * foreign fonts into one list, which holds until changeNumber moves on.
 */
#include "engine/text/FontAsset.h"

#include <algorithm>
#include <map>
#include <utility>

#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/text/FontFace.h"
#include "engine/text/FontFiles.h"

namespace {

namespace fs = std::filesystem;

// In the order in which letters look for a font.
constexpr const char* BuiltInFonts[] = {
    "NotoSans-Regular.ttf",        "NotoSansThai-Regular.ttf",     "NotoSansCJK-Regular.ttc",
    "NotoSansSymbols-Regular.ttf", "NotoSansSymbols2-Regular.ttf",
};
// Programs bring the letters of their own languages only. Others, such as those of a name in Chinese, come from here
// where a machine has them: the first file of each group that is found.
using Names = std::vector<const char*>;
const Names ForeignLetters[] = {
    {"DejaVuSans.ttf"},
    {"NotoSansCJK-Regular.ttc", "NotoSansCJKsc-Regular.otf", "NotoSansSC-Regular.otf", "NotoSansCJK-VF.ttc",
     "DroidSansFallbackFull.ttf", "DroidSansFallback.ttf", "wqy-microhei.ttc", "wqy-zenhei.ttc"}};
// Regular files close each group, so that a machine without the bold ones still shows the letter.
const Names BoldForeignLetters[] = {
    {"DejaVuSans-Bold.ttf", "DejaVuSans.ttf"},
    {"NotoSansCJK-Bold.ttc", "NotoSansCJKsc-Bold.otf", "NotoSansSC-Bold.otf", "NotoSansCJK-Regular.ttc",
     "NotoSansCJK-VF.ttc", "DroidSansFallbackFull.ttf", "DroidSansFallback.ttf", "wqy-microhei.ttc", "wqy-zenhei.ttc"}};

int changeNumber = 0;

// Several fonts may differ in nothing but their stroke.
std::shared_ptr<const FontFace> OpenOnce(const fs::path& name, int number, std::string& fault) {
    // Weak pointers let a face close once no font holds it; the next request opens it again. A
    // failed opening leaves an empty entry, which counts as unknown.
    static std::map<std::pair<fs::path, int>, std::weak_ptr<const FontFace>> faces;
    std::weak_ptr<const FontFace>& known = faces[{name, number}];
    std::shared_ptr<const FontFace> face = known.lock();
    if (face != nullptr) return face;
    // An absolute path is mapped as it stands. A bare name goes through FontFiles, which may
    // change the number: font 1 of a collection, brought by the program as a file of its own,
    // comes back as number 0.
    const FontFiles::Font font =
        name.is_absolute() ? FontFiles::Font{Files::Map(name), number} : FontFiles::Read(name.string(), number);
    face = FontFace::Open(font.file, font.number, fault);
    known = face;
    return face;
}

}  // namespace

std::shared_ptr<FontAsset> FontAsset::Create(Blob file, std::string name, float outline, Color outlineColor,
                                             int number) {
    std::string fault;
    auto face = FontFace::Open(std::move(file), number, fault);
    if (face == nullptr) {
        Log::Error("[FontAsset] {} can't be used: {}", name, fault);
        return nullptr;
    }
    std::shared_ptr<FontAsset> font(new FontAsset());
    font->name_ = std::move(name);
    font->outline_ = std::clamp(outline, 0.0f, 1.0f);
    font->outlineColor_ = outlineColor;
    font->face_ = std::move(face);
    return font;
}

std::shared_ptr<FontAsset> FontAsset::FromSystem(std::string name, fs::path path) {
    std::shared_ptr<FontAsset> font(new FontAsset());
    font->name_ = std::move(name);
    font->unopened_ = std::move(path);
    return font;
}

std::shared_ptr<FontAsset> FontAsset::Installed(std::string_view fileName, std::string name, float outline,
                                                Color outlineColor, int number) {
    if (!FontFiles::Has(fileName, number)) {
        Log::Error("[FontAsset] The font {} isn't installed", fileName);
        return nullptr;
    }
    auto font = FromSystem(std::move(name), fileName);
    font->outline_ = std::clamp(outline, 0.0f, 1.0f);
    font->outlineColor_ = outlineColor;
    font->number_ = number;
    return font;
}

std::shared_ptr<FontAsset> FontAsset::WithOutline(float outline, Color outlineColor) const {
    std::shared_ptr<FontAsset> font(new FontAsset());
    font->name_ = name_;
    font->outline_ = std::clamp(outline, 0.0f, 1.0f);
    font->outlineColor_ = outlineColor;
    font->fallbacks_ = fallbacks_;
    // Opened now, so the copy needs neither path nor number. It builds its own chain, because its
    // chainNumber_ of -1 can't match a counter that starts at 0.
    font->face_ = Face();
    return font;
}

const std::shared_ptr<FontAsset>& FontAsset::BuiltIn() {
    static const std::shared_ptr<FontAsset> builtIn = [] {
        std::shared_ptr<FontAsset> first;
        // The first font found leads and the others become its fallbacks: with only the Thai and
        // CJK files there, Thai leads and CJK follows.
        const auto add = [&first](std::string name, fs::path file) {
            auto font = FromSystem(std::move(name), std::move(file));
            if (first == nullptr)
                first = font;
            else
                first->fallbacks_.push_back(font);
        };
        for (const char* name : BuiltInFonts) {
            if (FontFiles::Has(name)) add(name, name);
        }
        // On a machine with none of them any other font is better than nothing.
        if (fs::path any = first == nullptr ? FontFiles::AnyInstalled() : fs::path(); !any.empty())
            add(any.filename().string(), any);
        if (first == nullptr) {
            Log::Error("[FontAsset] No font is installed: no text can be shown");
            first = FromSystem("none", {});
        }
        return first;
    }();
    return builtIn;
}

// They are looked for when a text has a letter that nothing else has: that may take a walk through all folders.
const std::vector<std::shared_ptr<FontAsset>>& FontAsset::Foreign(bool isBold) {
    const auto list = [](const auto& groups) {
        std::vector<std::shared_ptr<FontAsset>> fonts;
        for (const Names& names : groups) {
            fonts.push_back(FromSystem(names.front(), {}));
            fonts.back()->candidates_ = names;
        }
        return fonts;
    };
    static const std::vector<std::shared_ptr<FontAsset>> plain = list(ForeignLetters), bold = list(BoldForeignLetters);
    return isBold ? bold : plain;
}

FontAsset::~FontAsset() = default;

const std::shared_ptr<const FontFace>& FontAsset::Face() const {
    // Emptying candidates_ before the search makes it happen once, even when nothing is found. The
    // first name that is there fills unopened_ and the rest are passed over.
    for (const char* name : std::exchange(candidates_, {})) {
        if (unopened_.empty()) unopened_ = FontFiles::OnMachine(name);
    }
    if (!unopened_.empty()) {
        std::string fault;
        face_ = OpenOnce(unopened_, number_, fault);
        if (face_ == nullptr) Log::Error("[FontAsset] {} can't be used: {}", unopened_.string(), fault);
        // Cleared after a failure too, so that a damaged file is logged once and not tried again
        // for every letter.
        unopened_.clear();
    }
    return face_;
}

// A font leads to itself, so InsertFallback also refuses to add a font to itself. That refusal
// keeps the fallbacks free of circles, without which this recursion wouldn't end.
bool FontAsset::LeadsTo(const FontAsset& font) const {
    return this == &font || std::ranges::any_of(fallbacks_, [&](const auto& one) { return one->LeadsTo(font); });
}

void FontAsset::InsertFallback(int at, std::shared_ptr<FontAsset> font) {
    if (font == nullptr || font->LeadsTo(*this)) return;
    fallbacks_.insert(fallbacks_.begin() + std::clamp(at, 0, static_cast<int>(fallbacks_.size())), std::move(font));
    ++changeNumber;
}

void FontAsset::RemoveFallback(const std::shared_ptr<FontAsset>& font) {
    if (std::erase(fallbacks_, font) > 0) ++changeNumber;
}

bool FontAsset::HasLetter(char32_t letter) const {
    return Face() != nullptr && Face()->Has(letter);
}

int FontAsset::ChangeNumber() {
    return changeNumber;
}

// Plain pointers suffice: the fallback lists own the fonts, and taking one out raises
// changeNumber, so that the next call builds the chain anew.
const std::vector<const FontAsset*>& FontAsset::Chain() const {
    if (chainNumber_ == changeNumber) return chain_;
    chain_.clear();
    // Goes depth first: with fallbacks A and B, where A falls back on C, the order is this font,
    // A, C, B. A font met again keeps its first place.
    const auto add = [this](const FontAsset& font, const auto& addOthers) -> void {
        if (std::ranges::count(chain_, &font) > 0) return;
        chain_.push_back(&font);
        for (const auto& fallback : font.fallbacks_) addOthers(*fallback, addOthers);
    };
    add(*this, add);
    add(*BuiltIn(), add);
    for (const auto& font : Foreign(Face() != nullptr && Face()->IsBold())) add(*font, add);
    chainNumber_ = changeNumber;
    return chain_;
}
