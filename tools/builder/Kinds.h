#pragma once

#include <vector>

class JobList;

// The kinds of content. Each names the function that adds its jobs to a build; a new kind is one line in Kinds.cpp.
struct Kind {
    const char* name;  // "creatures", "texts"
    void (*addJobs)(JobList& jobs);
};

const std::vector<Kind>& AllKinds();
