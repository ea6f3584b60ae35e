#pragma once

class JobList;

// One job for each battle backdrop of content/backgrounds: its layers "sky", "ground" and "cover".
void AddBackdropJobs(JobList& jobs);
