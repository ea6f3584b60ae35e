#pragma once

class JobList;
class PeopleBook;

// The sheet from which the hero's body is chosen: every avatar, breathing.
struct AvatarSheet {
    static void AddJob(JobList& jobs, const PeopleBook& book);
};
