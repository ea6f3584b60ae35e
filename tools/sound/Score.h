#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

// A piece of music, as content/music/README.md explains how to write it: who plays, what stands in each section, and in
// which order the sections follow.
class Score {
  public:
    static constexpr int Drums = -1;

    struct Part {
        std::string name;
        int program = 0;  // of the sound font, or Drums
        int volume = 90;  // 0..127
        int pan = 64;
        int around = 60;      // where chords and their steps lie: the lowest key
        float length = 0.9f;  // how much of its time a note sounds
        float strum = 0;      // seconds between the notes of a chord
        float late = 0;       // seconds by which a hand comes late at the most
    };
    struct Note {
        size_t part = 0;
        double start = 0;  // seconds
        double length = 0;
        int key = 60;
        int strength = 80;  // 1..127
    };
    using Complain = std::function<void(int line, const std::string& reason)>;

    Score(std::string_view text, const Complain& complain);

    const std::vector<Part>& Parts() const { return parts_; }
    bool Loops() const { return loops_; }
    float Room() const { return room_; }

    // All notes of the introduction or of the body, and how long that takes.
    struct Passage {
        std::vector<Note> notes;
        double seconds = 0;
    };
    Passage Intro() const { return Play(intro_); }
    Passage Body() const { return Play(form_); }

  private:
    struct Chord {
        int root = 0;  // 0..11
        int bass = 0;
        std::vector<int> steps;  // above the root: 0, 4, 7
    };
    // One sounding thing in a bar. Its place and length are parts of the bar.
    struct Event {
        double start = 0;
        double length = 0;
        std::string text;
    };
    using Bar = std::vector<Event>;
    struct Section {
        double strength = 84;  // of its first notes and of its last, 1..127
        double endStrength = 84;
        std::vector<Bar> chords;
        std::map<size_t, std::vector<Bar>> bars;  // by part
    };

    void ReadLine(std::string_view line, std::string& reason);
    void ReadPart(const std::vector<std::string>& words, std::string& reason);
    void ReadStrength(std::string_view text, std::string& reason);
    void ReadBars(const std::string& part, std::string_view text, std::string& reason);
    static std::vector<Bar> SplitBars(std::string_view text, const std::vector<Bar>& before);
    static void SplitSteps(std::string_view text, double start, double length, Bar& bar);
    static Chord ReadChord(std::string_view text, std::string& reason);
    void Check(const Section& section, std::string& reason) const;

    Passage Play(const std::vector<std::string>& order) const;
    void PlayBar(const Section& section, size_t number, double start, std::vector<Note>& notes) const;
    void PlayEvent(size_t part, const Event& event, const Chord& chord, double start, double strength,
                   std::vector<Note>& notes) const;
    void HoldOn(size_t part, double bar, double seconds, std::vector<Note>& notes) const;
    static std::vector<int> KeysOf(const Part& part, std::string_view text, const Chord& chord, std::string& reason);
    double Swing(double beats) const;

    std::vector<Part> parts_;
    std::map<std::string, Section, std::less<>> sections_;
    std::vector<std::string> intro_, form_;
    Section* section_ = nullptr;  // that is being read
    double tempo_ = 120;
    int beats_ = 4;
    double swing_ = 0.5;
    float room_ = 0.25f;
    bool loops_ = true;
};
