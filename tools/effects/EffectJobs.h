#pragma once

class JobList;

// Adds the jobs that pack how visual effects play, and that draw their frames.
void AddEffectJobs(JobList& jobs);
