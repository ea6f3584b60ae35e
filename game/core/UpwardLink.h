#pragma once

#include <concepts>
#include <cstddef>
#include <string_view>
#include <utility>
#include <vector>

// A library calls only those below it. What it needs of a higher one it declares as a struct of calls with a link:
//     struct Doorbell {
//         UpwardCall<void(int times)> ring;
//         static UpwardLink<Doorbell> link;
//     };
//     inline UpwardLink<Doorbell> Doorbell::link{"Doorbell"};
// The higher library fills it at start-up, all calls at once: one that is left out doesn't compile. Where the higher
// library is missing, as in programs without a window, a call does nothing and answers nothing.

template <class Calls>
class UpwardLink;

template <class Signature>
class UpwardCall;

template <class Answer, class... Arguments>
class UpwardCall<Answer(Arguments...)> {
  public:
    using Function = Answer (*)(Arguments...);

    UpwardCall(Function function) : function_(function) {}
    template <std::convertible_to<Function> Lambda>
    UpwardCall(Lambda lambda) : function_(lambda) {}
    UpwardCall(std::nullptr_t) = delete;

    Answer operator()(Arguments... arguments) const { return function_(std::forward<Arguments>(arguments)...); }

  private:
    template <class Calls>
    friend class UpwardLink;
    UpwardCall() : function_([](Arguments...) { return Answer(); }) {}

    Function function_;
};

// Which links still wait for their higher library.
class UnfilledLinks {
  public:
    static const std::vector<std::string_view>& Names();
    static void Add(std::string_view name);
    static void Remove(std::string_view name);
};

template <class Calls>
class UpwardLink {
  public:
    explicit UpwardLink(std::string_view name) : name_(name) { UnfilledLinks::Add(name); }
    UpwardLink(const UpwardLink&) = delete;
    UpwardLink& operator=(const UpwardLink&) = delete;

    // Gives what was there before.
    Calls Fill(Calls calls) {
        UnfilledLinks::Remove(name_);
        return std::exchange(calls_, std::move(calls));
    }
    const Calls* operator->() const { return &calls_; }

  private:
    std::string_view name_;
    Calls calls_{};
};
