#pragma once

class JobList;

// The two games that the developer's menu copies into slot 4.
void AddDebugSaveJobs(JobList& jobs);
