#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <typeindex>

// Assets that workers decode before anybody asks for them. Whoever asks later, through the cache or the depot as
// always, gets them without the wait; who asks too early reads them himself. They are held as long as this object
// lives.
//
//     upcoming_.FetchSkeletons("backgrounds/snow");
//
// Paths are those inside the packs, without ending. What isn't there is passed over without a word.
class ReadAhead {
  public:
    ReadAhead();

    // All of a folder.
    void FetchFrames(std::string_view folder);
    void FetchSkeletons(std::string_view folder);
    void FetchPicture(std::string_view path);
    void FetchSound(std::string_view path);
    void FetchSkeleton(std::string_view path);
    // The pictures of the interface whose names begin so.
    void FetchInterface(std::string_view beginning);

    // None unless somebody holds it ready. From any thread.
    template <class T>
    static std::shared_ptr<T> Find(std::string_view path) {
        return std::const_pointer_cast<T>(std::static_pointer_cast<const T>(Find(path, typeid(T))));
    }

  private:
    struct Held;
    template <class T, class Filter>
    void Fetch(std::string_view path, Filter isWanted);
    static std::shared_ptr<const void> Find(std::string_view path, std::type_index kind);

    std::shared_ptr<Held> held_;
};
