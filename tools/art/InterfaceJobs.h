#pragma once

class JobList;

// The jobs that draw the pictures of the interface from the small SVG files in content/interface/.
void AddInterfaceJobs(JobList& jobs);
