#pragma once

class JobList;

// The signs of the elements: plain, with a stroke around them, on a disc, and in white alone.
void AddElementJobs(JobList& jobs);
