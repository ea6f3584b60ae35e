/*
 * Scans the sources word by word, without a compiler, and fails where one uses a name whose header
 * it doesn't reach through its includes. Read turns a file into a Source and hands the words to
 * ReadWord; the fixture reads the whole checkout before the test begins. The test then gathers
 * what each file sees and compares that with its uses: standard and fmt names by the table, own
 * classes by the rule that Name stands in Name.h.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "tests/tools/SourceContent.h"

namespace {

struct Header {
    std::string_view name;
    std::vector<std::string_view> brings;
};
// The headers that the build reads once for many files: it doesn't notice when one of them is missing.
const Header Common[] = {
    {"algorithm",
     {"std::all_of", "std::any_of", "std::clamp", "std::copy", "std::count", "std::fill", "std::find", "std::max",
      "std::min", "std::max_element", "std::ranges", "std::rotate", "std::sort", "std::unique", "std::find_if",
      "std::stable_partition", "std::stable_sort"}},
    {"filesystem", {"std::filesystem"}},
    {"fmt/format.h", {"fmt::format", "fmt::format_to", "fmt::runtime"}},
    {"functional", {"std::function", "std::hash", "std::not_fn", "std::reference_wrapper"}},
    {"map", {"std::map", "std::multimap"}},
    {"memory", {"std::make_shared", "std::make_unique", "std::shared_ptr", "std::unique_ptr", "std::weak_ptr"}},
    {"optional", {"std::nullopt", "std::optional"}},
    {"span", {"std::span"}},
    {"string", {"std::string", "std::to_string"}},
    {"string_view", {"std::string_view"}},
    {"unordered_map", {"std::unordered_map"}},
    {"utility", {"std::exchange"}},
    {"vector", {"std::vector"}},
};

struct Source {
    std::set<std::string, std::less<>> includes;
    std::set<std::string, std::less<>> declares;
    std::set<std::string, std::less<>> uses;  // "std::vector"; of our own classes those that must be whole
};

// Sorts one word by the word before it. "class Foo {" declares Foo and "class Foo;" declares
// nothing; "Foo::Bar" and "public Foo" use Foo. A name that merely stands alone isn't counted,
// since a forward declaration may be enough for it.
void ReadWord(const std::string& word, std::string_view before, bool isForward, Source& source) {
    static const std::set<std::string_view> Declaring = {"class", "enum", "namespace", "struct", "union", "using"};
    const size_t scope = word.find("::");
    const std::string first = word.substr(0, scope);
    if (Declaring.contains(before)) {
        if (!isForward) source.declares.insert(first);
    } else if (first == "std" || first == "fmt") {
        // Cuts at the second "::", so "std::filesystem::path" counts as "std::filesystem"; without
        // a second one the word stays whole.
        source.uses.insert(word.substr(0, word.find(':', scope + 2)));
    } else if (word.ends_with("::")) {
        return;  // a pointer to a member: its class needn't be whole
    } else if (scope != std::string::npos || before == "public") {
        source.uses.insert(first);
    }
}

Source Read(const std::filesystem::path& path) {
    constexpr std::string_view Letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz_";
    static const std::string Inner = std::string(Letters) + "0123456789:";
    Source source;
    std::ifstream file(path);
    for (std::string line; std::getline(file, line);) {
        if (line.starts_with("#include")) {
            const size_t begin = line.find_first_of("<\"") + 1;
            const std::string name = line.substr(begin, line.find_first_of(">\"", begin) - begin);
            // Own headers are kept by file name alone, the key they have in sources_; names in
            // angle brackets stay as written, as the table has them.
            source.includes.insert(line[begin - 1] == '<' ? name : std::filesystem::path(name).filename().string());
            continue;
        }
        // find gives npos on a line without a comment, and min keeps that within the line.
        line.resize(std::min(line.find("//"), line.size()));
        std::string before;
        for (size_t begin = line.find_first_of(Letters); begin != std::string::npos;) {
            const size_t end = std::min(line.find_first_not_of(Inner, begin), line.size());
            std::string word = line.substr(begin, end - begin);
            const bool isText = begin > 0 && line[begin - 1] == '"';
            // A word right behind a quote mark is text and no use, yet it still becomes the word
            // before the next one. Only a bare ";" behind a word makes it a forward declaration.
            if (!isText) ReadWord(word, before, line.substr(end) == ";", source);
            before = std::move(word);
            begin = line.find_first_of(Letters, end);
        }
    }
    return source;
}

// The checkout's headers by their names, and its other sources by their paths.
class IncludesTest : public testing::Test {
  protected:
    IncludesTest() {
        for (const char* folder : {"bench", "engine", "game", "tests", "tools"}) {
            const std::filesystem::path root = Content.parent_path() / folder;
            for (const auto& entry : std::filesystem::recursive_directory_iterator(root)) {
                const std::filesystem::path& path = entry.path();
                // Two headers of one file name would share this key, and the later would replace
                // the earlier.
                if (path.extension() == ".h") sources_[path.filename().string()] = Read(path);
                if (path.extension() == ".cpp") sources_[path.string()] = Read(path);
            }
        }
    }

    // All that a source sees, itself included.
    void Gather(const std::string& name, std::set<std::string, std::less<>>& seen) const {
        // A name already seen ends the walk, which also stops headers that include each other.
        // Standard headers are entered here too, though they have no Source, and the table is
        // checked against them.
        if (!seen.insert(name).second) return;
        const auto found = sources_.find(name);
        if (found == sources_.end()) return;
        for (const std::string& include : found->second.includes) Gather(include, seen);
    }

    bool IsDeclared(const std::string& name, const std::set<std::string, std::less<>>& seen) const {
        return std::ranges::any_of(seen, [&](const std::string& one) {
            const auto found = sources_.find(one);
            return found != sources_.end() && found->second.declares.contains(name);
        });
    }

    std::map<std::string, Source> sources_;
};

}  // namespace

TEST_F(IncludesTest, EverySourceStandsAlone) {
    // With nothing read the loops would pass without checking anything.
    ASSERT_FALSE(sources_.empty());
    for (const auto& [path, source] : sources_) {
        std::set<std::string, std::less<>> seen;
        Gather(path, seen);
        for (const Header& header : Common) {
            if (seen.contains(header.name)) continue;
            for (const std::string_view name : header.brings) {
                EXPECT_FALSE(source.uses.contains(name))
                    << path << " needs #include <" << header.name << "> for " << name;
            }
        }
        for (const std::string& name : source.uses) {
            const std::string header = name + ".h";
            // Names without a header of their own are passed over. One whose header isn't seen may
            // still be declared in another file that is.
            if (!sources_.contains(header) || seen.contains(header)) continue;
            EXPECT_TRUE(IsDeclared(name, seen)) << path << " needs #include \"" << header << '"';
        }
    }
}
