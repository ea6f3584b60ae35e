#pragma once

class IconSet;
class JobList;

// Adds the job that draws what content/store/pictures.txt lists: products, rewards, and the boxes with their burst.
void AddStoreJobs(JobList& jobs, const IconSet& set);
