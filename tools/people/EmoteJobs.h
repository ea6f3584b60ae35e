#pragma once

class JobList;

// What appears above people's heads: moving bubbles, and icons that stay.
void AddEmoteJobs(JobList& jobs);
