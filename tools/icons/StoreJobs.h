#pragma once

#include <string>

class JobList;

// Adds the job that draws what content/store/pictures.txt lists: products, rewards, and the boxes with their burst.
// `set` is the file of the fetched drawings.
void AddStoreJobs(JobList& jobs, const std::string& set);
