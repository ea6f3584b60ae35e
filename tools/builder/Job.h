#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// What a job hands back: the finished files, and what is wrong with its sources.
class JobOutput {
  public:
    struct File {
        std::string name;
        std::string bytes;
    };
    struct Finding {
        std::string file;  // as the reader finds it: "content/items/items.json"
        int line = 0;      // counted from 1; 0 when no line is meant
        std::string text;
        bool isUnreadable = false;  // the whole file: what others then miss isn't worth telling
    };

    // `name` is the path under which the game asks for the file, with its extension: "migrated/icons-items/potion.png",
    // "headicons/quest.png". Names below "migrated/" land in the pack that the game searches, all others in the base
    // tree. Names are stored in lower case. Pictures are handed over in their quick form (QuickPicture::Pack).
    void Add(std::string name, std::string bytes) { files_.push_back({std::move(name), std::move(bytes)}); }

    // One finding makes the whole build fail, after every job has had its say.
    void Fail(std::string file, int line, std::string text) {
        findings_.push_back({std::move(file), line, std::move(text)});
    }
    void FailToRead(std::string file, int line, std::string text) {
        findings_.push_back({std::move(file), line, std::move(text), true});
    }

    std::vector<File>& Files() { return files_; }
    const std::vector<Finding>& Findings() const { return findings_; }

  private:
    std::vector<File> files_;
    std::vector<Finding> findings_;
};

// One piece of the content builder's work. It runs again only when one of its sources, its code or its name has
// changed since the last build; otherwise its earlier files are taken as they were.
struct Job {
    std::string name;  // unique among all jobs: "creature zirezu", "texts english"
    // Every file that `make` reads, absolute or below content/; a folder stands for all files in it. One that is
    // missing counts as empty.
    std::vector<std::filesystem::path> sources;
    // Anything else that decides what comes out, such as the part of a large table that this job turns into files.
    std::string settings;
    // Called on any thread, beside other jobs. The same sources must give the same bytes.
    std::function<void(JobOutput& output)> make;
};

// The work of one build. Every kind of content has one function that adds its jobs (see Kinds.cpp).
class JobList {
  public:
    JobList(std::filesystem::path content, std::filesystem::path build)
        : content_(std::move(content)), build_(std::move(build)) {}

    const std::filesystem::path& Content() const { return content_; }  // the folder content/
    const std::filesystem::path& Build() const { return build_; }      // where tools may keep what they fetch

    // The job's code is that of the calling file, with all that it includes (cmake/CodeHashes.cmake).
    void Add(Job job, const char* caller = __builtin_FILE()) {
        job.settings += HashOfCode(std::filesystem::path(caller).filename().string());
        jobs_.push_back(std::move(job));
    }
    const std::vector<Job>& Jobs() const { return jobs_; }

  private:
    static std::string_view HashOfCode(std::string_view file);

    std::filesystem::path content_;
    std::filesystem::path build_;
    std::vector<Job> jobs_;
};
