/*
 * Parses JSON into one flat array of nodes and answers questions about it. The reader works inside
 * a copy of the text and sends events to the builder, which holds values back until their parent
 * ends and then stores them side by side; the root comes last. A node refers to its text or
 * children by position, and an object's children alternate between key and value. The Json values
 * handed out share the document, so text views taken from them last only as long as it does.
 */
#include "engine/core/Json.h"

// The reader looks at sixteen letters at once where the machine can.
#ifdef __SSE2__
#define RAPIDJSON_SSE2
#endif
#include <rapidjson/error/en.h>
#include <rapidjson/reader.h>

#include <algorithm>
#include <bit>
#include <cstdlib>
#include <cstring>
#include <new>
#include <vector>

#include "engine/core/Digest.h"
#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/core/Text.h"

namespace {

constexpr size_t MostBytes = size_t{1} << 28;
// Deep enough for every sensible text, and shallow enough for those who walk a value by recursion.
constexpr int MostDepth = 500;
// Objects with more members than this get a table of their names.
constexpr uint32_t MostUnindexed = 16;
// The reader looks at whole blocks of sixteen bytes.
constexpr size_t Padding = 16;

// Strings are resolved in place, nesting takes no call stack, and numbers arrive as text, which
// `RawNumber` and the later conversions count on.
constexpr unsigned Flags = rapidjson::kParseInsituFlag | rapidjson::kParseIterativeFlag |
                           rapidjson::kParseCommentsFlag | rapidjson::kParseTrailingCommasFlag |
                           rapidjson::kParseNumbersAsStringsFlag;

void LogMistake(std::string_view text, size_t offset, std::string_view source, std::string_view what) {
    const std::string_view before = text.substr(0, offset);
    const auto line = std::ranges::count(before, '\n') + 1;
    const size_t lineBreak = before.rfind('\n');
    const auto column =
        Text::ToUtf32(before.substr(lineBreak == std::string_view::npos ? 0 : lineBreak + 1)).size() + 1;
    Log::Error("[Json] {}, line {}, column {}: {}", source, line, column, what);
}

}  // namespace

struct Json::Document {
    struct Free {
        // The nodes come from `realloc`, so `delete` would be wrong for them.
        void operator()(void* memory) const { std::free(memory); }
    };
    std::unique_ptr<char[]> text;  // a copy in which the reader has resolved the escapes
    std::unique_ptr<Node[], Free> nodes;
    uint32_t nodeCount = 0;
    std::vector<uint32_t> tables;

    std::string_view TextOf(const Node& node) const { return {text.get() + node.at, node.size}; }

    // Room for every value that so many bytes can hold: one needs two of them. Memory that stays unused is never
    // touched, and given back at the end.
    void Reserve(size_t bytes) { Resize(bytes / 2 + 2); }
    void Shrink() { Resize(nodeCount); }
    // Room isn't checked here: it relies on what `Reserve` has set aside.
    void Append(const Node* first, uint32_t count) {
        std::copy_n(first, count, nodes.get() + nodeCount);
        nodeCount += count;
    }

    // The table of an object's names: its size is a power of two, an entry holds a member's number + 1 or 0. Where it
    // stands is told by a node of its own, in front of the first member.
    Node MakeTable(const Node* members, uint32_t count);
    const Node* FindInTable(const Node& object, std::string_view key) const;

  private:
    // May move the nodes, so pointers to them don't outlast it. When it fails, `nodes` still owns
    // the old memory; when it succeeds, the old pointer has to be let go without being freed a
    // second time.
    void Resize(size_t count) {
        auto* memory = static_cast<Node*>(std::realloc(nodes.get(), count * sizeof(Node)));
        if (memory == nullptr) throw std::bad_alloc();
        (void)nodes.release();
        nodes.reset(memory);
    }
};

// Takes the reader's events and puts the nodes together. Values wait in `open_` until their parent ends.
class Json::Builder {
  public:
    Builder(Document& document, const rapidjson::InsituStringStream& stream, size_t size)
        : document_(document), stream_(stream), counted_(document.text.get()) {
        document_.Reserve(size);
    }

    bool Null() { return Add(Kind::Null, 0, 0); }
    // A Bool has no text, so its size holds the value, which `Text` reads back.
    bool Bool(bool value) { return Add(Kind::Bool, 0, value ? 1 : 0); }
    bool RawNumber(const char* text, rapidjson::SizeType length, bool) { return AddText(Kind::Number, text, length); }
    bool String(const char* text, rapidjson::SizeType length, bool) { return AddText(Kind::Text, text, length); }
    bool Key(const char* text, rapidjson::SizeType length, bool) { return AddText(Kind::Text, text, length); }
    bool StartObject() { return Start(Kind::Object); }
    bool StartArray() { return Start(Kind::Array); }
    bool EndObject(rapidjson::SizeType count) {
        if (count > MostUnindexed) {
            // Has to come before `End`: the table's node then lands right in front of the members,
            // and `End` records the position after it. With 20 members and 100 nodes stored so
            // far, the table is node 100 and the members start at 101.
            const Node table = document_.MakeTable(open_.data() + open_.size() - size_t{count} * 2, count);
            document_.Append(&table, 1);
        }
        End(count, count * 2);
        return true;
    }
    bool EndArray(rapidjson::SizeType count) {
        End(count, count);
        return true;
    }

    // Never called: numbers come as they were written.
    bool Int(int) { return false; }
    bool Uint(unsigned) { return false; }
    bool Int64(int64_t) { return false; }
    bool Uint64(uint64_t) { return false; }
    bool Double(double) { return false; }

    bool IsTooDeep() const { return depth_ > MostDepth; }

    // For a text that was read without error only: then the root alone is left in `open_`.
    void Finish() {
        document_.Append(&open_.front(), 1);
        document_.Shrink();
    }

  private:
    bool Add(Kind kind, uint32_t at, uint32_t size) {
        // Null, Bool and brackets bring no pointer to their text, so the reader's own position
        // serves to find the line.
        CountLines(stream_.src_);
        open_.push_back({at, size, static_cast<uint32_t>(kind), line_});
        return true;
    }

    bool AddText(Kind kind, const char* text, uint32_t length) {
        CountLines(text);
        counted_ = text + length;
        open_.push_back(
            {static_cast<uint32_t>(text - document_.text.get()), length, static_cast<uint32_t>(kind), line_});
        return true;
    }

    // Only what stands between the values is counted: resolved escapes may hold line breaks that the file has not.
    void CountLines(const char* to) {
        for (; counted_ < to; ++counted_) line_ += *counted_ == '\n';
    }

    bool Start(Kind kind) {
        ++depth_;
        // False stops the reader. The depth stays above the limit, by which `Parse` tells this
        // from a mistake in the text. 500 levels pass, the 501st doesn't.
        return !IsTooDeep() && Add(kind, 0, 0);
    }

    // `size` counts members or elements, `count` their nodes, which for an object is twice as
    // many. The parent waits right before its children. For [1,[2]] the inner end stores 2 as node
    // 0, the outer end stores 1 and the inner array as nodes 1 and 2, and `Finish` adds the outer
    // array as node 3.
    void End(uint32_t size, uint32_t count) {
        --depth_;
        const size_t first = open_.size() - count;
        open_[first - 1].at = document_.nodeCount;
        open_[first - 1].size = size;
        document_.Append(open_.data() + first, count);
        open_.resize(first);
    }

    Document& document_;
    const rapidjson::InsituStringStream& stream_;
    std::vector<Node> open_;
    const char* counted_;
    uint32_t line_ = 1;
    int depth_ = 0;
};

Json::Node Json::Document::MakeTable(const Node* members, uint32_t count) {
    // At least twice the count, so half of the slots or more stay empty and every search meets
    // one: 17 members get 64 slots.
    const uint32_t size = std::bit_ceil(count * 2);
    // All tables share one vector that may move as it grows, so a position is kept instead of a
    // pointer.
    const auto begin = static_cast<uint32_t>(tables.size());
    tables.resize(begin + size);

    for (uint32_t i = 0; i < count; ++i) {
        const std::string_view key = TextOf(members[i * 2]);
        uint32_t slot = static_cast<uint32_t>(Digest::Fast(key)) & (size - 1);
        while (tables[begin + slot] != 0 && TextOf(members[(tables[begin + slot] - 1) * 2]) != key) {
            slot = (slot + 1) & (size - 1);
        }
        // Of two members of one name the first counts, as in small objects.
        if (tables[begin + slot] == 0) tables[begin + slot] = i + 1;
    }
    return {begin, size, 0, 0};
}

const Json::Node* Json::Document::FindInTable(const Node& object, std::string_view key) const {
    const Node* members = nodes.get() + object.at;
    // Holds only for objects with more than `MostUnindexed` members; before smaller ones stands
    // some other node.
    const Node& table = members[-1];
    uint32_t slot = static_cast<uint32_t>(Digest::Fast(key)) & (table.size - 1);
    // Has to walk just as `MakeTable` does, with the same hash and the same steps, or names that
    // had to move on would be missed. The first empty slot means that there is no such name.
    for (; tables[table.at + slot] != 0; slot = (slot + 1) & (table.size - 1)) {
        const Node* member = members + size_t{tables[table.at + slot] - 1} * 2;
        if (TextOf(*member) == key) return member + 1;
    }
    return nullptr;
}

Json Json::Parse(std::string_view text, std::string_view source) {
    text = Text::WithoutMark(text);
    if (text.size() > MostBytes) {
        Log::Error("[Json] {}: too large to be read, {} bytes", source, text.size());
        return {};
    }
    auto document = std::make_shared<Document>();
    document->text.reset(new char[text.size() + Padding]);
    std::ranges::copy(text, document->text.get());
    // The zeros end the text for the reader and give its block reads room behind the last byte.
    std::memset(document->text.get() + text.size(), 0, Padding);

    rapidjson::InsituStringStream stream(document->text.get());
    Builder builder(*document, stream, text.size());
    rapidjson::Reader reader;
    const rapidjson::ParseResult result = reader.Parse<Flags>(stream, builder);
    if (result.IsError()) {
        const char* what = builder.IsTooDeep() ? "Nested too deeply." : rapidjson::GetParseError_En(result.Code());
        LogMistake(text, result.Offset(), source, what);
        return {};
    }
    builder.Finish();
    // Only now, since `Finish` may have moved the nodes, and before `document` is given away
    // below.
    const Node* root = &document->nodes[document->nodeCount - 1];
    return Json(std::move(document), root);
}

// Numbers come out just as they were written. Null, arrays and objects give an empty text.
std::string_view Json::Text() const {
    switch (GetKind()) {
        case Kind::Number:
        case Kind::Text:
            return document_->TextOf(*node_);
        case Kind::Bool:
            return node_->size != 0 ? "true" : "false";
        default:
            return {};
    }
}

// `otherwise` stands in for null alone. Whatever else there is goes through its text, so 12 and
// "12" are read alike.
int32_t Json::Int(int32_t otherwise) const {
    return IsNull() ? otherwise : Numbers::IntOr(Text());
}

float Json::Float(float otherwise) const {
    return IsNull() ? otherwise : Numbers::FloatOr(Text());
}

double Json::Double(double otherwise) const {
    // A text that is no number gives 0 here, not `otherwise`.
    return IsNull() ? otherwise : Numbers::ParseDouble(Text()).value_or(0);
}

bool Json::Bool(bool otherwise) const {
    if (IsNull()) return otherwise;
    return Text::EqualsIgnoringCase(Text(), "true") || Numbers::FloatOr(Text()) != 0;
}

const Json::Node* Json::Children() const {
    return document_->nodes.get() + node_->at;
}

// Gives the value behind the key, and the first one where a name is repeated. Up to 16 members are
// compared one by one, from 17 on the table is asked.
const Json::Node* Json::Find(std::string_view key) const {
    if (!IsObject()) return nullptr;
    if (node_->size > MostUnindexed) return document_->FindInTable(*node_, key);
    const Node* member = Children();
    for (const Node* end = member + node_->size * 2; member != end; member += 2) {
        if (document_->TextOf(*member) == key) return member + 1;
    }
    return nullptr;
}

Json Json::operator[](size_t index) const {
    if (index >= Size()) return {};
    // In an object the index counts members, so number 2 has its value at child 5.
    return Json(document_, IsObject() ? Children() + index * 2 + 1 : Children() + index);
}

Json Json::operator[](std::string_view key) const {
    const Node* found = Find(key);
    return found == nullptr ? Json() : Json(document_, found);
}

std::string_view Json::KeyAt(size_t index) const {
    return IsObject() && index < Size() ? document_->TextOf(Children()[index * 2]) : std::string_view();
}

Json::Iterator Json::begin() const {
    if (Empty()) return {};
    // Objects start at the first value and go in steps of two, past the keys. With three members
    // the values are children 1, 3 and 5, and the end is 7.
    return IsObject() ? Iterator(Json(document_, Children() + 1), 2) : Iterator(Json(document_, Children()), 1);
}

Json::Iterator Json::end() const {
    if (Empty()) return {};
    return IsObject() ? Iterator(Json(nullptr, Children() + Size() * 2 + 1), 2)
                      : Iterator(Json(nullptr, Children() + Size()), 1);
}

// Past the last member this loads an empty key and an empty value, as both look-ups check the
// index.
void Json::MemberRange::Iterator::Load() {
    member_.key = object_.KeyAt(index_);
    member_.value = object_[index_];
}

std::string Json::Write() const {
    JsonWriter writer;
    writer.Value(*this);
    return writer.Text();
}
