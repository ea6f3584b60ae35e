#pragma once

class JobList;

// Adds the jobs that draw the icons of items, skills and effects.
void AddIconJobs(JobList& jobs);
