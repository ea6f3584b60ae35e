/*
 * Makes the game's packs from the content, doing again only those jobs whose result isn't kept
 * yet. `BuildAll` collects the jobs, and `Build` gives each a key made from its name, settings and
 * sources, reads what is kept under that key and runs the rest in parallel. Findings come from the
 * jobs themselves and from error lines in the log, which `running` leads to the job of the current
 * thread. They are placed, merged and reduced to their causes, and packs are written only when the
 * result is good. Builds can share a cache, with one lock for each job.
 */
#include "tools/builder/ContentBuilder.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <malloc.h>
#include <sys/file.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cstdlib>
#include <exception>
#include <map>
#include <mutex>
#include <set>

#include "engine/core/Bytes.h"
#include "engine/core/Digest.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "tools/builder/Kinds.h"
#include "tools/builder/Pack.h"
#include "tools/builder/Parallel.h"
#include "tools/builder/SourceSums.h"

namespace {

// Opens every kept file. When the layout changes, this has to change too, so that older files are
// refused and made again.
constexpr std::string_view KeptMark = "kept 1\n";

// Jobs draw one large picture after another. Memory that is given back to the system in between comes again page by
// page, which takes a sixth of the time.
void KeepFreedMemory() {
    // These are settings of the whole process, not just of the jobs. `Much` is 1 GiB and `Step` 64
    // MiB, by which the heap grows beyond what was asked for.
    constexpr int Much = 1 << 30, Step = 1 << 26;
    mallopt(M_MMAP_THRESHOLD, Much);
    mallopt(M_TRIM_THRESHOLD, Much);
    mallopt(M_TOP_PAD, Step);
}

// "[Json] content/data/shops.json, line 7, column 3: ..." tells where.
void FailAsLogged(JobOutput& output, std::string_view text) {
    constexpr std::string_view Line = ", line ";
    const size_t from = text.find("content/"), to = text.find(Line);
    // A message without a place is kept whole under "content", which `FindLine` takes as a file
    // that isn't known.
    if (from == text.npos || to == text.npos || to < from) return output.Fail("content", 0, std::string(text));
    const std::string_view rest = text.substr(to + Line.size());
    // If nothing follows the number, the text stays empty; the bounds keep `substr` from starting
    // past the end.
    const size_t end = std::min(rest.find(", "), rest.size());
    output.FailToRead(std::string(text.substr(from, to - from)), Numbers::IntOr(rest.substr(0, end)),
                      std::string(rest.substr(std::min(end + 2, rest.size()))));
}

// Where a file can't be read, that is all there is to say; and the line says it better than the file alone.
void KeepTheCause(std::vector<JobOutput::Finding>& findings) {
    if (std::ranges::none_of(findings, &JobOutput::Finding::isUnreadable)) return;
    std::erase_if(findings, [](const auto& finding) { return !finding.isUnreadable; });
    std::set<std::string> placed;
    for (const auto& finding : findings) {
        if (finding.line > 0) placed.insert(finding.file);
    }
    std::erase_if(findings, [&](const auto& finding) { return finding.line == 0 && placed.contains(finding.file); });
}

// A finding that names no line gets that on which the first name stands that it quotes. One that names no file either
// has to be the only place of that name.
void FindLine(const std::filesystem::path& root, JobOutput::Finding& finding) {
    // Without any quote, `from + 1` wraps around to 0, and the second search finds nothing either.
    // One check on `to` therefore covers both a missing and an unclosed quote.
    const size_t from = finding.text.find('"'), to = finding.text.find('"', from + 1);
    if (finding.line > 0 || to == finding.text.npos) return;
    const std::string name = finding.text.substr(from + 1, to - from - 1);
    const bool isAnywhere = finding.file == "content";
    std::vector<std::string> files{finding.file};
    std::error_code problem;
    // If the finding names a folder, all that lies in it is searched. If it names a file, the
    // iterator ends at once with an error, and just that file remains in the list.
    for (const auto& entry : std::filesystem::recursive_directory_iterator(root / finding.file, problem))
        files.push_back(std::filesystem::relative(entry.path(), root).generic_string());
    // Folders are listed in no fixed order; sorted, the same finding gets the same line each time.
    std::ranges::sort(files);
    JobOutput::Finding placed = finding;
    for (const std::string& file : files) {
        const std::string text = Files::Read(root / file).value_or("");
        const size_t at = text.find(name);
        if (at == text.npos) continue;
        // With the file unknown, a second occurrence, here or in an earlier file, makes the place
        // ambiguous, and the finding stays as it was. Where the file or folder is known, the first
        // occurrence will do.
        if (placed.line > 0 || (isAnywhere && text.find(name, at + 1) != text.npos)) return;
        placed.file = file;
        // Lines count from 1, so it is one more than the line breaks before the name.
        placed.line = 1 + static_cast<int>(std::count(text.begin(), text.begin() + static_cast<ptrdiff_t>(at), '\n'));
        if (!isAnywhere) break;
    }
    finding = std::move(placed);
}

// Error lines of a job count as its findings.
thread_local JobOutput* running = nullptr;

// Has to live as long as jobs run. There is one listener for the whole process, and the destructor
// removes it, so two of these must not overlap.
class ErrorsAsFindings {
  public:
    ErrorsAsFindings() {
        Log::SetListener([](Log::Level level, std::string_view text) {
            if (level != Log::Level::Error) return;
            // `running` belongs to the thread, so jobs side by side don't get each other's errors.
            // Outside a job it is null, and the line is printed at once.
            if (running)
                FailAsLogged(*running, text);
            else
                fmt::print(stderr, "error: {}\n", text);
        });
    }
    ~ErrorsAsFindings() { Log::SetListener({}); }

  private:
    LogCapture silence_;  // findings are told at the end, and once
};

// Held while a job runs, so that builds which share a cache don't do the same work side by side.
class JobLock {
  public:
    // Waits until whoever holds the lock has finished. If the file can't be opened, the job runs
    // without a lock.
    explicit JobLock(const std::string& path) : file_(open(path.c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0644)) {
        if (file_ >= 0) flock(file_, LOCK_EX);
    }
    // Closing gives up the lock as well; the file itself stays.
    ~JobLock() {
        if (file_ >= 0) close(file_);
    }
    // A copy would close the same descriptor a second time.
    JobLock(const JobLock&) = delete;
    JobLock& operator=(const JobLock&) = delete;

  private:
    int file_;
};

}  // namespace

// What a job gave, now or in an earlier build. The files are places in `bytes`.
struct ContentBuilder::Made {
    struct File {
        std::string name;
        // Points into the blob below, so it is valid only while that blob, or another with the
        // same owner, is alive.
        std::string_view bytes;
        uint64_t sum = 0;
    };
    uint64_t key = 0;
    Blob bytes;
    std::vector<File> files;
    std::vector<JobOutput::Finding> findings;

    // Written as: mark, key, number of files; for each name size, size, sum, name; then all bytes.
    static std::string Write(uint64_t key, const std::vector<JobOutput::File>& files) {
        std::string text(KeptMark);
        text += fmt::format("{:x} {}\n", key, files.size());
        for (const auto& file : files) {
            // The name stands last on its line, so it may contain spaces, though no line break.
            text += fmt::format("{} {:x} {}\n", file.bytes.size(), Digest::Fast(file.bytes), file.name);
        }
        // In the order of the names, since `Read` cuts them apart by size alone.
        for (const auto& file : files) text += file.bytes;
        return text;
    }
    // False for anything that doesn't fit: an empty blob, another mark or key, a broken line or
    // too few bytes. Key and blob are set only on success, while `files` may be left half filled;
    // the next `Read` clears them.
    bool Read(Blob blob, uint64_t wanted) {
        std::string_view rest = blob.view;
        if (!rest.starts_with(KeptMark)) return false;
        rest.remove_prefix(KeptMark.size());
        // Takes the next line off `rest`, and gives an empty one at the end, on which the parsing
        // then fails.
        const auto line = [&] {
            const size_t end = std::min(rest.find('\n'), rest.size());
            const std::string text(rest.substr(0, end));
            rest.remove_prefix(std::min(end + 1, rest.size()));
            return text;
        };
        unsigned long long found = 0;
        unsigned long count = 0;
        if (std::sscanf(line().c_str(), "%llx %lu", &found, &count) != 2 || found != wanted) return false;
        std::vector<size_t> sizes;
        files.clear();
        for (unsigned long i = 0; i < count; i++) {
            const std::string text = line();
            unsigned long long sum = 0;
            unsigned long size = 0;
            int nameAt = 0;
            // `%n` stores where the name begins and isn't counted, hence 2 and not 3. For "12 a3
            // data/x" it is 6.
            if (std::sscanf(text.c_str(), "%lu %llx %n", &size, &sum, &nameAt) != 2) return false;
            sizes.push_back(size);
            files.push_back({text.substr(static_cast<size_t>(nameAt)), {}, sum});
        }
        for (size_t i = 0; i < files.size(); i++) {
            // A file that was cut short is refused, and its job runs again.
            if (rest.size() < sizes[i]) return false;
            files[i].bytes = rest.substr(0, sizes[i]);
            rest.remove_prefix(sizes[i]);
        }
        key = wanted;
        bytes = std::move(blob);
        return true;
    }
};

ContentBuilder::Folders ContentBuilder::Folders::Find() {
    std::error_code problem;
    std::filesystem::path root = std::filesystem::current_path(problem);
    // Climbs from the current folder until the content is found, so the tool can be started
    // anywhere within the project. Without success it ends at the root of the file system.
    while (!std::filesystem::is_directory(root / "content/species", problem) && root.has_relative_path()) {
        root = root.parent_path();
    }
    // When this isn't set, the path is empty, which means everywhere below that nothing is shared.
    const char* shared = std::getenv("LUMORAN_CONTENT_CACHE");
    return {root / "content", root / "build/content-parts", root / "build/content", shared ? shared : ""};
}

std::filesystem::path ContentBuilder::KeptFile(uint64_t key) const {
    // Always 16 digits: the key 0xab gives "00000000000000ab".
    return (folders_.shared.empty() ? folders_.build / "jobs" : folders_.shared) / fmt::format("{:016x}", key);
}

void ContentBuilder::Run(const Job& job, Made& made) const {
    JobOutput output;
    // Set for this thread just while the job runs. It has to be cleared before `output` goes, or a
    // later error line would reach a dead object.
    running = &output;
    try {
        job.make(output);
    } catch (const std::exception& problem) {
        output.Fail("content", 0, fmt::format("the job \"{}\" broke off: {}", job.name, problem.what()));
    }
    running = nullptr;
    made.findings = output.Findings();
    // A new result is written and read back in the same form as a kept one, so `files` points into
    // a blob in either case.
    std::string text = Made::Write(made.key, output.Files());
    // What has findings is made again the next time, so that they are told again.
    if (made.findings.empty()) Files::ReplaceWith(KeptFile(made.key), text);
    const uint64_t key = made.key;
    made.Read(Blob::Of(std::move(text)), key);
}

// What many jobs read, all of them complain about; it is told once.
void ContentBuilder::AddFindings(const std::vector<JobOutput::Finding>& findings, Result& result) const {
    const auto isSame = [](const JobOutput::Finding& one, const JobOutput::Finding& other) {
        return one.file == other.file && one.line == other.line && one.text == other.text;
    };
    for (JobOutput::Finding finding : findings) {
        // Findings name their files from "content/" on, so the search starts one folder above.
        // Placing comes before comparing, since two findings may turn out to be the same only
        // then.
        if (!finding.isUnreadable) FindLine(folders_.content.parent_path(), finding);
        const auto isTold = [&](const JobOutput::Finding& known) { return isSame(known, finding); };
        if (std::ranges::none_of(result.findings, isTold)) result.findings.push_back(std::move(finding));
    }
}

ContentBuilder::Result ContentBuilder::Build(const JobList& jobs, bool fresh) {
    std::error_code problem;
    std::filesystem::create_directories(folders_.build, problem);
    // The key doesn't matter here; this just asks for the folder of kept files, shared or not.
    std::filesystem::create_directories(KeptFile(0).parent_path(), problem);
    std::filesystem::create_directories(folders_.packs, problem);
    SourceSums sums(folders_.build / "sums");
    std::vector<Made> all(jobs.Jobs().size());
    std::vector<size_t> changed;
    for (size_t i = 0; i < all.size(); i++) {
        const Job& job = jobs.Jobs()[i];
        // Each sum is folded into the key so far, so the order of the sources counts too. Whatever
        // else influences a job has to show in its name, settings or sources, or an outdated
        // result is taken for a good one.
        uint64_t key = Digest::Fast(fmt::format("{}\n{}", job.name, job.settings));
        for (const auto& source : job.sources) {
            key = Digest::Fast(fmt::format("{:x}", sums.Of(source.is_absolute() ? source : jobs.Content() / source)),
                               key);
        }
        all[i].key = key;
        // With `fresh`, kept results aren't even looked at.
        if (fresh || !all[i].Read(Files::Map(KeptFile(key)), key)) changed.push_back(i);
    }
    // Saved before the long work, so that a build that is stopped midway doesn't lose them.
    sums.Save();
    Result result;
    if (!changed.empty()) {
        KeepFreedMemory();
        const ErrorsAsFindings errors;
        std::mutex mutex;
        size_t done = 0;
        // Atomic, because threads read it without holding the mutex.
        std::atomic<bool> isGood = true;
        const auto make = [&](size_t i) {
            const size_t job = changed[i];
            Made& made = all[job];
            // The order matters: another build may have made the result while this one waited for
            // the lock, so it is looked for again once the lock is held.
            const JobLock lock(KeptFile(made.key).string() + ".lock");
            if (fresh || !made.Read(Files::Map(KeptFile(made.key)), made.key)) Run(jobs.Jobs()[job], made);
            if (!made.findings.empty()) isGood = false;
            // Covers the call as well, so `progress_` isn't entered by two threads at once and
            // sees the count rise one by one.
            const std::lock_guard turn(mutex);
            ++done;
            if (progress_) progress_(done, changed.size());
        };
        // Texts take seconds and pictures minutes: who has made a mistake hears it first, and without what follows.
        const auto readsTexts = [&jobs](size_t job) {
            const std::string& name = jobs.Jobs()[job].name;
            // Decided by the end of the name: a new kind of text job needs one of these endings to
            // run in the first round.
            return name.ends_with(" check") || name.ends_with(" table");
        };
        // Puts the texts in front and keeps the order within both groups; `texts` is then where
        // the others begin.
        const auto others = std::stable_partition(changed.begin(), changed.end(), readsTexts);
        const auto texts = static_cast<size_t>(others - changed.begin());
        Parallel::ForEach(texts, make);
        Parallel::ForEach(changed.size() - texts, [&](size_t i) {
            // Jobs skipped here have neither files nor findings. That does no harm, because
            // `isGood` is false only when some other job has a finding, which also stops the
            // packs.
            if (isGood) make(texts + i);
        });
        result.made = static_cast<int>(done);
    }

    result.jobs = static_cast<int>(all.size());
    // In the order of the jobs, not in that in which threads finished, so the report reads the
    // same each time. The causes are sorted out afterwards, as they may come from different jobs.
    for (const Made& made : all) AddFindings(made.findings, result);
    KeepTheCause(result.findings);
    if (result.IsGood()) WritePacks(all, result);
    // A shared cache also holds what other builds need, so just the own one is cleared.
    if (folders_.shared.empty()) Forget(all);
    return result;
}

ContentBuilder::Result ContentBuilder::BuildAll(bool fresh) {
    JobList jobs(folders_.content, folders_.build);
    JobOutput output;
    {
        // Some kinds look into their sources to know what there is to do.
        const ErrorsAsFindings errors;
        // The kinds run on this thread, so their error lines land in `output`. The block ends
        // before `Build` starts, which sets up a listener of its own.
        running = &output;
        for (const Kind& kind : AllKinds()) kind.addJobs(jobs);
        running = nullptr;
    }
    // After a finding the list of jobs may be incomplete, so none of them is run.
    if (output.Findings().empty()) return Build(jobs, fresh);
    Result result;
    AddFindings(output.Findings(), result);
    KeepTheCause(result.findings);
    return result;
}

void ContentBuilder::WritePacks(const std::vector<Made>& all, Result& result) const {
    struct Contents {
        // Sorted by name, so neither a pack nor its sum depends on the order of the jobs.
        std::map<std::string, std::pair<Blob, uint64_t>> files;
    };
    std::vector<Contents> packs(Pack::Count);
    for (const Made& made : all) {
        for (const auto& file : made.files) {
            const Pack::Place place = Pack::Find(file.name);
            // Files without a pack and files made twice are all gathered before anything is
            // written. `try_emplace` keeps the first of two and reports the second. The blob takes
            // over the owner, which keeps the bytes alive.
            if (place.pack < 0) {
                result.findings.push_back({file.name, 0, "the game looks in no pack for files of this folder"});
            } else if (!packs[place.pack]
                            .files.try_emplace(place.name, Blob{file.bytes, made.bytes.owner}, file.sum)
                            .second) {
                result.findings.push_back({file.name, 0, "two jobs make this file"});
            }
        }
    }
    if (!result.IsGood()) return;
    // `lumoran-service` looks for the codes here when the game has been copied elsewhere.
    constexpr const char* Codes = "vouchers.txt";
    if (const auto codes = Files::Read(folders_.content / Codes)) Files::ReplaceWith(folders_.packs / Codes, *codes);
    // One slot for each pack: every thread writes to its own, so no lock is needed.
    std::vector<uint64_t> sizes(packs.size());
    std::vector<std::string> reasons(packs.size());
    Parallel::ForEach(packs.size(), [&](size_t i) {
        const std::string name = Pack::NameOf(static_cast<int>(i));
        // Starts from the version, so that a new one makes all packs be written again even when no
        // file has changed.
        uint64_t sum = Pack::Version;
        for (const auto& [file, bytes] : packs[i].files)
            sum = Digest::Fast(fmt::format("{} {:x}", file, bytes.second), sum);
        const std::string wanted = fmt::format("{:x}", sum);
        const auto path = folders_.packs / (name + ".zip");
        const auto seal = folders_.build / (name + ".sum");
        std::error_code problem;
        // The seal holds the sum of the names and contents that went into the pack. If it matches
        // and the pack is there, nothing is written.
        if (Files::Read(seal) != wanted || !Files::Exists(path)) {
            Pack pack;
            for (const auto& [file, bytes] : packs[i].files) pack.Add(file, bytes.first);
            // The old seal goes first and the new one comes only after success. If the build
            // breaks off in between, no seal is left, and the pack is written again next time.
            Files::Remove(seal);
            reasons[i] = Files::ReplaceWith(path, pack.Write());
            if (reasons[i].empty()) Files::ReplaceWith(seal, wanted);
        }
        sizes[i] = std::filesystem::file_size(path, problem);
    });
    // Back on one thread, since `result` isn't guarded against several.
    for (size_t i = 0; i < packs.size(); i++) {
        result.bytes += sizes[i];
        if (!reasons[i].empty())
            result.findings.push_back(
                {Pack::NameOf(static_cast<int>(i)) + ".zip", 0, "can't be written: " + reasons[i]});
    }
}

// Drops what jobs of the past have left.
void ContentBuilder::Forget(const std::vector<Made>& all) const {
    std::set<std::filesystem::path> used;
    // Paths are compared as they are spelled; this works because without a shared cache `KeptFile`
    // builds them from the same folder that is listed below.
    for (const Made& made : all) used.insert(KeptFile(made.key));
    std::error_code problem;
    // Collected first and removed afterwards, so the folder doesn't change while it is being
    // listed.
    std::vector<std::filesystem::path> old;
    for (const auto& entry : std::filesystem::directory_iterator(folders_.build / "jobs", problem)) {
        if (!used.contains(entry.path())) old.push_back(entry.path());
    }
    for (const auto& file : old) std::filesystem::remove(file, problem);
}
