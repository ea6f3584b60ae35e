#include "FontAsset.h"

#include <algorithm>
#include <cstdlib>
#include <map>

#include "Files.h"
#include "FontFace.h"
#include "Log.h"

namespace {

namespace fs = std::filesystem;

// In the order in which letters look for a font. The folder is the distribution's; elsewhere the names are searched
// for.
struct SystemFont {
    const char* name;
    const char* folder;
};
constexpr SystemFont systemFonts[] = {
    {"NotoSans-Regular.ttf", "/usr/share/fonts/truetype/noto"},
    {"NotoSansThai-Regular.ttf", "/usr/share/fonts/truetype/noto"},
    {"NotoSansCJK-Regular.ttc", "/usr/share/fonts/opentype/noto"},
    {"NotoSansSymbols-Regular.ttf", "/usr/share/fonts/truetype/noto"},
    {"NotoSansSymbols2-Regular.ttf", "/usr/share/fonts/truetype/noto"},
    {"DejaVuSans.ttf", "/usr/share/fonts/truetype/dejavu"},
};

int changeNumber = 0;

// Every font file of the machine by name. Walking through the folders takes a while, so it is done only when a font is
// not where the distribution puts it.
const std::map<std::string, fs::path>& InstalledFonts() {
    static const std::map<std::string, fs::path> installed = [] {
        std::map<std::string, fs::path> found;
        const char* home = std::getenv("HOME");
        for (const fs::path& folder : {fs::path("/usr/share/fonts"), fs::path("/usr/local/share/fonts"),
                                       fs::path(home != nullptr ? home : "") / ".local/share/fonts"}) {
            std::error_code error;
            fs::recursive_directory_iterator entry(folder, fs::directory_options::skip_permission_denied, error);
            for (; !error && entry != fs::recursive_directory_iterator(); entry.increment(error)) {
                const std::string extension = entry->path().extension().string();
                if (extension == ".ttf" || extension == ".otf" || extension == ".ttc")
                    found.emplace(entry->path().filename().string(), entry->path());
            }
        }
        return found;
    }();
    return installed;
}

fs::path FindFont(std::string_view name, std::initializer_list<const char*> folders) {
    std::error_code error;
    for (const char* folder : folders) {
        const fs::path usual = fs::path(folder) / name;
        if (fs::exists(usual, error)) return usual;
    }
    const auto found = InstalledFonts().find(std::string(name));
    return found != InstalledFonts().end() ? found->second : fs::path();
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
    fs::path path = FindFont(fileName, {"/usr/share/fonts/truetype/noto", "/usr/share/fonts/opentype/noto"});
    if (path.empty()) {
        Log::Error("[FontAsset] The font {} isn't installed", fileName);
        return nullptr;
    }
    auto font = FromSystem(std::move(name), std::move(path));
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
    font->face_ = Face();
    return font;
}

const std::shared_ptr<FontAsset>& FontAsset::BuiltIn() {
    static const std::shared_ptr<FontAsset> builtIn = [] {
        std::shared_ptr<FontAsset> first;
        for (const SystemFont& known : systemFonts) {
            fs::path path = FindFont(known.name, {known.folder});
            if (path.empty()) continue;
            auto font = FromSystem(known.name, std::move(path));
            if (first == nullptr)
                first = font;
            else
                first->fallbacks_.push_back(font);
        }
        // On a machine with none of them any other font is better than nothing.
        if (first == nullptr && !InstalledFonts().empty())
            first = FromSystem(InstalledFonts().begin()->first, InstalledFonts().begin()->second);
        if (first == nullptr) {
            Log::Error("[FontAsset] No font is installed: no text can be shown");
            first = FromSystem("none", {});
        }
        return first;
    }();
    return builtIn;
}

FontAsset::~FontAsset() = default;

const std::shared_ptr<const FontFace>& FontAsset::Face() const {
    if (!unopened_.empty()) {
        std::string fault;
        face_ = FontFace::Open(Files::Map(unopened_), number_, fault);
        if (face_ == nullptr) Log::Error("[FontAsset] {} can't be used: {}", unopened_.string(), fault);
        unopened_.clear();
    }
    return face_;
}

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

const std::vector<const FontAsset*>& FontAsset::Chain() const {
    if (chainNumber_ == changeNumber) return chain_;
    chain_.clear();
    const auto add = [this](const FontAsset& font, const auto& addOthers) -> void {
        if (std::ranges::count(chain_, &font) > 0) return;
        chain_.push_back(&font);
        for (const auto& fallback : font.fallbacks_) addOthers(*fallback, addOthers);
    };
    add(*this, add);
    add(*BuiltIn(), add);
    chainNumber_ = changeNumber;
    return chain_;
}
