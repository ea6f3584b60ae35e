/*
 * Knows where the package of drawings lies under the build folder and, when it isn't there yet,
 * runs the install script to get it.
 */
#include "tools/icons/IconSet.h"

#include <mutex>
#include <string>

#include "engine/core/Command.h"
#include "engine/core/Files.h"
#include "engine/core/Text.h"
#include "tools/builder/Job.h"

IconSet::IconSet(const JobList& jobs)
    : file_(jobs.Build() / "icons/icons.json"), script_(jobs.Content().parent_path() / "tools/install-icons") {}

bool IconSet::Fetch(JobOutput& output) const {
    // Shared by all copies of the set, as each job holds its own. Jobs that waited here while
    // another fetched the file find it and don't fetch again.
    static std::mutex fetching;
    const std::lock_guard lock(fetching);
    if (Files::Exists(file_)) return true;
    const auto fetched = Command::Run({script_, file_.parent_path()});
    if (!fetched.isGood) output.Fail("tools/install-icons", 0, std::string(Text::Trim(fetched.output)));
    return fetched.isGood;
}

void AddIconSetJob(JobList& jobs) {
    const IconSet set(jobs);
    jobs.Add({.name = "icon set", .sources = {set.Script()}, .make = [set](JobOutput& output) { set.Fetch(output); }});
}
